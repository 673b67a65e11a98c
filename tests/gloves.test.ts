/*
 * Taps on real pages with touch events sent straight to the browser, and checks which of several
 * quick taps count. Two kinds of time are at play: the timestamps handed to the taps, and, in the
 * tests that log in with playClock, the page's own clock, which stands still until the test passes
 * time on. A place is usually measured before the taps, so that both halves hit the same point
 * even if something else has moved there. Results are read from the screen, from the requests sent
 * or straight from the database, so each test leans on the data its account finds.
 */
import type { Locator, Page } from 'playwright-core'
import { expect, test } from 'vitest'
import { db } from '../server/core/database'
import { addDays, today } from '../server/core/dates'
import { attendances } from '../server/features/attendance/tables'
import { chooseDay, logIn, tap, top, visit } from './browser'
import { gloveOn, passOn, playClock } from './glove'

/**
 * Playwright refuses to act on a locator that matches several elements, so the first match is
 * taken.
 */
const button = (page: Page, name: string | RegExp) => top(page).getByRole('button', { name }).first()

test('with every tap doubled, what is stored is what stood on the screen', async () => {
  // The last count below takes in the whole table, so rows from earlier would spoil it.
  db.delete(attendances).run()
  const { page, faults } = await logIn('C1001')
  const { tapTwice } = await gloveOn(page)

  await visit(page, '/pagesC/vpagesA/signIn/index')
  await tapTwice(button(page, '批量签到'))
  const ticked = top(page).getByRole('checkbox', { checked: true })
  await ticked.first().waitFor()
  // count() does not wait, hence the wait for the first tick before it.
  const all = await ticked.count()
  // The place is measured once, so both taps hit the same box although the locator would find the
  // next ticked one after the first tap. If both counted, the box would be ticked again.
  await tapTwice(ticked.first())
  // With 12 ticked at first, the button has to read 11 before it can be found, which proves that
  // one box was cleared and no more.
  await tapTwice(button(page, `保存为出勤状态(${all - 1})`))
  await page.getByText('签到成功').waitFor()
  expect(db.select().from(attendances).all()).toHaveLength(all - 1)

  await visit(page, '/pagesD/deviceManagement/deviceCheck/index')
  // Entries without text are passed over, since their buttons would not lead to a device.
  await top(page).getByRole('listitem').filter({ hasNotText: /^$/ }).first().getByRole('button').click()
  const faulty = top(page).getByRole('switch').first()
  await tapTwice(faulty)
  // Two switches would have ended at false again, so true means that the double tap counted once.
  expect(await faulty.getAttribute('aria-checked')).toBe('true')
  // Whoever thinks again takes it back.
  await page.waitForTimeout(300)
  await tapTwice(faulty)
  expect(await faulty.getAttribute('aria-checked')).toBe('false')
  expect(faults).toEqual([])
})

test('a double tap at the edge of a tick is one, whatever lies beside it', async () => {
  const { page } = await logIn('C1001')
  const { tapAt } = await gloveOn(page)
  await visit(page, '/pagesC/vpagesA/signIn/index')
  await tap(page, '列表模式')
  await tap(page, '批量签到')
  const tick = top(page).getByRole('checkbox', { checked: true }).first()
  // The name is kept because the locator asks for a checked box: once this one is cleared, it
  // would find another.
  const name = (await tick.getAttribute('aria-label'))!
  const { x, y, width, height } = (await tick.boundingBox())!
  await page.waitForTimeout(300)
  const now = Date.now() / 1000
  // For a box from x = 100 that is 40 wide, the taps land at 136 and 150: the first is 4 inside
  // the edge, the second 10 beyond it. They are 14 apart and 0.15 s apart, and the second must
  // neither undo the first nor reach the neighbour.
  await tapAt([x + width - 4, y + height / 2], now)
  await tapAt([x + width + 10, y + height / 2], now + 0.15)
  // The attribute is read once without retrying, so a second change gets time to show first.
  await page.waitForTimeout(100)
  expect(await top(page).getByRole('checkbox', { name }).getAttribute('aria-checked')).toBe('false')
})

test('a figure is what was typed last, in whatever signs, or is refused', async () => {
  const { page } = await logIn('C1001')
  const glove = await gloveOn(page)
  await visit(page, '/pagesC/vpagesA/task/index')
  await tap(page, '新建任务')
  await top(page).getByLabel('任务名称').fill('清理水仓')
  const field = top(page).getByLabel('数量')
  // Focus goes to another field first, so that the tap enters the figure anew and the text
  // replaces what was there. insertText sends input without key events, much as a screen keyboard
  // does.
  const type = async (text: string) => {
    await top(page).getByLabel('任务简介').focus()
    await glove.tap(field)
    await page.keyboard.insertText(text)
    return await field.inputValue()
  }
  expect(await type('95')).toBe('95')
  // The 95 is gone, and the Chinese full stop has become a decimal point. Had the text been added,
  // 95 would still stand in front.
  expect(await type('7。5')).toBe('7.5')
  // Whoever taps again where he types puts the cursor there.
  await page.waitForTimeout(300)
  await glove.tap(field)
  // Where the tap put the cursor depends on the width of the text, so End moves it behind the 5.
  await page.keyboard.press('End')
  await page.keyboard.insertText('2')
  expect(await field.inputValue()).toBe('7.52')
  // So does whoever comes back to the app.
  await page.evaluate(() => {
    window.dispatchEvent(new Event('blur'))
    document.activeElement!.dispatchEvent(new FocusEvent('focusin', { bubbles: true }))
  })
  // One character goes, from 7.52 to 7.5. Had coming back selected the whole figure again,
  // Backspace would have emptied the field.
  await page.keyboard.press('Backspace')
  expect(await field.inputValue()).toBe('7.5')

  // A comma could mean a decimal or a thousand, so it is left as typed and refused on confirming.
  expect(await type('2,5')).toBe('2,5')
  await tap(page, '确认')
  await top(page).getByText('数量必须为0.01~9999999999.99').waitFor()
  await type('１２．５')
  // The wait starts before the tap, or a quick request could be missed. What is sent has plain
  // digits and a plain point, though full-width ones were typed.
  const sent = page.waitForRequest('**/Task/selfBuidPlan')
  await tap(page, '确认')
  expect((await sent).postDataJSON()).toMatchObject({ taskNum: '12.5' })
})

test('a figure that is typed once more replaces the old one, and a tap in it corrects a digit', async () => {
  const { page } = await logIn('C1001')
  const glove = await gloveOn(page)
  await visit(page, '/pagesC/vpagesA/task/index')
  await tap(page, '新建任务')
  const field = top(page).getByLabel('数量')
  const type = async (text: string) => {
    await glove.tapTwice(field)
    await page.keyboard.insertText(text)
    return await field.inputValue()
  }
  const hasFocus = () => field.evaluate(field => field === document.activeElement)
  // Changes the height as a screen keyboard does when it opens, changes or closes. The resize
  // reaches the page later than the call returns, so the new height is awaited.
  const leaveRoom = async (height: number) => {
    await page.setViewportSize({ width: 390, height })
    await page.waitForFunction(height => visualViewport!.height === height, height)
    // The page is told in the next frame.
    await page.evaluate(() => new Promise(done => requestAnimationFrame(() => requestAnimationFrame(done))))
  }

  // From a name, whose keyboard is higher.
  await glove.tapTwice(top(page).getByLabel('任务名称'))
  await leaveRoom(450)
  await glove.tapTwice(field)
  // The room grows from 450 to 600 because one keyboard gives way to a lower one, not because it
  // was closed. The field must keep the focus, or the 59 would go nowhere.
  await leaveRoom(600)
  expect(await hasFocus()).toBe(true)
  await page.keyboard.insertText('59')
  expect(await field.inputValue()).toBe('59')
  await page.waitForTimeout(1000)
  // Growing to the full height a second later does mean that the keyboard was closed, and the
  // field gives up the focus.
  await leaveRoom(844)
  await expect.poll(hasFocus).toBe(false)
  // The 59 is replaced, not extended to 5995.
  expect(await type('95')).toBe('95')
  // Other apps come and go.
  await page.evaluate(() => {
    window.dispatchEvent(new Event('blur'))
    // An own property hides the getter that document inherits, so the page first hears that it is
    // hidden. Deleting the property brings the real value back for the second event.
    Object.defineProperty(document, 'hidden', { value: true, configurable: true })
    document.dispatchEvent(new Event('visibilitychange'))
    Reflect.deleteProperty(document, 'hidden')
    document.dispatchEvent(new Event('visibilitychange'))
  })
  // The field was not left by hand since 95 was typed, yet after the return the new figure
  // replaces it.
  expect(await type('2383.25')).toBe('2383.25')

  await page.waitForTimeout(600)
  await glove.tapTwice(field)
  await page.keyboard.insertText('1')
  // Now the double tap sets the cursor, and the 1 lands wherever that is. Only the length is
  // certain: the 7 characters of 2383.25 become 8, while a replaced figure would leave 1.
  expect(await field.inputValue()).toHaveLength('12383.25'.length)
})

test('a part is booked as often as the finger tapped, and never more than there is', async () => {
  const { page } = await logIn('A1001')
  const glove = await gloveOn(page)
  await visit(page, '/pagesD/deviceManagement/deviceReplace/newSelectMaterials')
  await top(page).getByRole('checkbox').first().click()
  const more = button(page, /^增加/)
  const quantity = top(page).getByRole('textbox', { name: /数量$/ }).first()
  await glove.tapTwice(more)
  // Unlike the tests above, both halves count here: a quantity of 1 goes to 3.
  await expect.poll(() => quantity.inputValue()).toBe('3')
  for (const [typed, reason] of [
    ['99999999', /可用数量为/],
    ['', /换件数量不能为空/],
  ] as const) {
    await quantity.fill(typed)
    await tap(page, '选好了')
    await page.getByText(reason).waitFor()
    // What was refused stays in the field as typed and is not cut down to the stock or filled in.
    expect(await quantity.inputValue()).toBe(typed)
  }
})

test('a signature has every stroke from where the finger came down', async () => {
  const { page } = await logIn('A1001')
  await visit(page, '/pagesD/deviceManagement/deviceCheck/index')
  await top(page).getByRole('listitem').filter({ hasNotText: /^$/ }).first().getByRole('button').click()
  await tap(page, '提交并确认')
  await tap(page, '重写')
  const glove = await gloveOn(page)
  const pad = top(page).locator('canvas')
  // A trial click waits until the canvas stands still, so the box is not measured while the page
  // slides in.
  await pad.click({ trial: true })
  const { x, y } = (await pad.boundingBox())!
  await glove.draw([x + 40, y + 40], [x + 43, y + 44], [x + 46, y + 48])
  // A touch without any move must still leave a dot.
  await glove.draw([x + 80, y + 40])
  const isInked = ([left, upper]: [number, number]) =>
    pad.evaluate(
      (canvas: HTMLCanvasElement, [left, upper]) => {
        // Canvas pixels per CSS pixel: with 600 pixels shown 300 wide, the place 40 is read at
        // pixel 80. The fourth byte is the alpha value, which is 0 where nothing was drawn.
        const dots = canvas.width / canvas.clientWidth
        return canvas.getContext('2d')!.getImageData(left * dots, upper * dots, 1, 1).data[3]! > 0
      },
      [left, upper] as const,
    )
  // The start of the first stroke, a point close to its last piece, the dot, and a gap that would
  // be inked if the two strokes were joined.
  const places: [number, number][] = [
    [40, 40],
    [45, 47],
    [80, 40],
    [60, 40],
  ]
  expect(await Promise.all(places.map(isInked))).toEqual([true, true, true, false])
  // Setting the size of a canvas clears it, so after turning the phone and back the strokes have
  // to be there again.
  await page.setViewportSize({ width: 844, height: 390 })
  await page.setViewportSize({ width: 390, height: 844 })
  await expect.poll(() => Promise.all(places.map(isInked))).toEqual([true, true, true, false])
})

test('whoever loses patience on a slow line issues no more than he has seen', async () => {
  const { page, settled } = await logIn('C1001', playClock)
  const [glove, pass] = [await gloveOn(page), passOn(page)]
  await visit(page, '/pagesC/vpagesA/task/wait/index')
  const cards = top(page).getByRole('article')
  const issue = button(page, '下发任务')
  await issue.waitFor()
  await settled()
  const before = await cards.count()
  let issued = 0
  let answer!: () => void
  // The executor runs at once, so answer is set before anything can call it.
  const line = new Promise<void>(resolve => (answer = resolve))
  await page.route('**/DailyTask/add', async route => {
    // Counted on arrival, before the request is held back, so a second one would show even while
    // the first waits.
    issued++
    await line
    await route.continue()
  })
  // Kept for the later taps: once the issued card has gone, the same point can lie on another
  // card's button.
  const place = await glove.middleOf(issue)
  await glove.tapAt(place)
  await page.getByText('下发中...').waitFor()
  await glove.tapAt(place)
  answer()
  await expect.poll(() => cards.count()).toBe(before - 1)
  await settled()
  // The page's clock has moved 550 ms since the list changed, which is still too soon: the tap
  // sends nothing and the count stays at 1.
  await pass(550)
  await glove.tapAt(place)
  await settled()
  expect(issued).toBe(1)
  // After 1150 ms in all the tap is taken as meant. The button is measured anew, and the second
  // request follows.
  await pass(600)
  await glove.tapAt(await glove.middleOf(issue))
  await expect.poll(() => issued).toBe(2)
})

test('fast taps that mean different things all count', async () => {
  const { page, settled } = await logIn('C1001', playClock)
  const [glove, pass] = [await gloveOn(page), passOn(page)]
  const tapSoon = async (target: Locator) => {
    // Puts 200 ms of the page's clock between taps, however long the lookup in settled really
    // takes.
    await pass(200)
    await glove.tap(target)
    await settled()
  }

  // The first day of a range has the others looked up behind a mask.
  await visit(page, '/pagesC/vpagesA/personSchedu/index')
  await tap(page, '新建排班')
  await settled()
  await tap(page, '下个月')
  await pass(1000)
  const days = top(page).locator('.week button:enabled')
  await tapSoon(days.nth(10))
  await tapSoon(days.nth(12))
  await expect.poll(() => top(page).locator('.week [aria-pressed=true]').count()).toBe(2)

  await visit(page, '/pagesC/vpagesA/task/records')
  await tap(page, '选择日期')
  const month = page.locator('.van-calendar__header-subtitle-text')
  const before = await month.innerText()
  const next = await glove.middleOf(page.locator('.van-calendar .van-icon-arrow'))
  const now = Date.now() / 1000
  // Three taps at one point within 0.4 s have to turn three pages, so they are not taken for
  // halves of a double tap.
  for (const later of [0, 0.2, 0.4]) await glove.tapAt(next, now + later)
  // Turns year and month into one number, so that a new year does not matter: 2024 and 12 give
  // 24300, 2025 and 3 give 24303, and the difference is 3.
  const monthsIn = (text: string) => text.match(/\d+/g)!.reduce((year, month) => year * 12 + Number(month), 0)
  await expect.poll(async () => monthsIn(await month.innerText()) - monthsIn(before)).toBe(3)
})

test('five days of one person, tapped quickly, are five days', async () => {
  const { page, settled } = await logIn('C1001')
  const glove = await gloveOn(page)
  await visit(page, '/pagesC/vpagesA/personSchedu/editSchedule')
  await top(page).getByText('选择日期').waitFor()
  for (const later of [1, 5]) {
    await chooseDay(page, addDays(today(), later))
    await settled()
  }
  await top(page).getByText('A1001').waitFor()
  await tap(page, '去修改')
  await page.locator('.page.turned').waitFor()
  const cells = top(page).locator('.rows tr').first().locator('td')
  const places: [number, number][] = []
  // All places are measured beforehand, so nothing but the timestamps decides how quickly the taps
  // follow each other.
  for (let day = 0; day < 5; day++) places.push(await glove.middleOf(cells.nth(day)))
  const now = Date.now() / 1000
  // The taps come at 0, 0.23, 0.46, 0.69 and 0.92 s, each on the next day's cell.
  for (const [day, place] of places.entries()) await glove.tapAt(place, now + day * 0.23)
  await expect.poll(() => cells.and(page.locator('.chosen')).count()).toBe(5)
})

test('a tap is not meant for what has come under the finger just before', async () => {
  const { page, settled } = await logIn('C1001', playClock)
  const [glove, pass] = [await gloveOn(page), passOn(page)]
  let hasGone = false
  // Passes the server's reply through, and drops its first entry once hasGone is set, as if
  // somebody else had dealt with that task.
  await page.route('**/SubTask/otherWaitDailyIssuedSubTask*', async route => {
    const response = await route.fetch()
    const reply = (await response.json()) as { data: object[] }
    if (hasGone) reply.data.shift()
    await route.fulfill({ response, json: reply })
  })

  await visit(page, '/pagesC/vpagesA/task/wait/index')
  await top(page).getByText('其他未下发').click()
  const cards = top(page).getByRole('article')
  await cards.nth(1).waitFor()
  await settled()
  const before = await cards.count()
  const place = await glove.middleOf(cards.first().locator('h2'))
  // Lets the time since the first loading run out, so that the change below alone can hold up the
  // tap.
  await pass(1000)
  hasGone = true
  // The page looks its list up again on this event, and the second card moves up to where the
  // first was.
  await page.evaluate(() => void document.dispatchEvent(new Event('visibilitychange')))
  await expect.poll(() => cards.count()).toBe(before - 1)
  await glove.tapAt(place)
  await settled()
  // The tap came with no time passed since the cards moved, so it must not open the card that is
  // there now.
  expect(page.url()).toContain('/wait/index')
  await pass(400)
  await glove.tapAt(place)
  await page.waitForURL(/wait\/detail/)
})
