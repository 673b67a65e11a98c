/*
 * Follows library items from both ends: how opening them turns them into learned ones, how search
 * and comments behave, and how a stored article body is drawn. The tests act through the pages and
 * mostly read their results there, but the last two first write a body straight into the database.
 * Those two overwrite the same article, so each sets its own body before opening the page and
 * neither relies on what the other left.
 */
import { expect, test } from 'vitest'
import { client } from '../server/core/database'
import { address, logIn, tap, top, visit } from './browser'

test('a leader issues an accident case, a member reads it, and both see that it is learned', async () => {
  const leader = await logIn('C1001')
  await visit(leader.page, '/pagesC/vpage/info/center')
  await tap(leader.page, '学习')
  await top(leader.page).getByRole('tab', { name: '事故案例' }).click()
  const card = top(leader.page).getByRole('article').filter({ hasText: '“4·17”顶板事故' })
  await card.getByRole('button', { name: '下发' }).click()
  await top(leader.page).getByRole('checkbox', { name: 'A1001' }).click()
  await tap(leader.page, '确定')
  await card.waitFor()

  const member = await logIn('A1001')
  await visit(member.page, '/pagesA/vpage/info/center')
  await tap(member.page, '我的学习')
  const mine = top(member.page)
    .getByRole('button', { name: /事故案例/ })
    .first()
  await mine.getByText('未学习').waitFor()
  await mine.click()
  await tap(member.page, '“4·17”顶板事故')
  // Opening the case is enough to have learned it: nothing is pressed between the text showing
  // here and 已学习 appearing in the list.
  await top(member.page).getByText('严禁空顶作业').waitFor()
  await member.page.goBack()
  await top(member.page).getByText('已学习').waitFor()

  await visit(leader.page, '/pagesC/vpagesD/myStudy/index')
  const issued = top(leader.page)
    .getByRole('button', { name: /事故案例/ })
    .first()
  await issued.getByText('已完成').waitFor()
  await issued.click()
  await top(leader.page).getByText('已学习人数:1').waitFor()
  await tap(leader.page, '“4·17”顶板事故')
  await tap(leader.page, '学习记录')
  await top(leader.page).getByText('A1001').waitFor()
  expect([...leader.faults, ...member.faults]).toEqual([])
})

test('a video series is learned with its last published chapter, which takes it off the tab', async () => {
  const { page, faults } = await logIn('A1006')
  await visit(page, '/pagesA/vpageD/myStudy/index')
  await tap(page, /安全学习周/)
  const tab = top(page).getByRole('tab', { name: '专业技术' })
  await tab.click()
  // The tab carries the number of items still open after its name. It is polled because the number
  // may come later than the tab itself.
  await expect.poll(() => tab.textContent()).toBe('专业技术3')
  await tap(page, '井下行走安全系列')
  await tap(page, /领用矿灯与自救器/)
  await top(page).locator('video').waitFor()
  await page.goBack()
  await page.goBack()
  await top(page).getByText('压缩氧自救器佩戴全过程').waitFor()
  // One chapter of the series has now been opened, but the series as a whole still counts as open,
  // so the number stays at 3. After the chapter 走人行道 it falls to 3 - 1 = 2.
  await expect.poll(() => tab.textContent()).toBe('专业技术3')
  await tap(page, '井下行走安全系列')
  await top(page)
    .getByRole('button', { name: /领用矿灯与自救器/ })
    .getByText('已学习')
    .waitFor()
  await tap(page, /走人行道/)
  await top(page).locator('video').waitFor()
  // The first step back leaves the chapter, the second the series, and so the tabs are in view
  // again.
  await page.goBack()
  await page.goBack()
  await top(page)
    .getByRole('tab', { name: /专业技术\s*2/ })
    .waitFor()
  expect(faults).toEqual([])
})

test('the library is searched, and a comment is sent once', async () => {
  const { page, faults } = await logIn('A1002')
  await visit(page, '/pagesA/vpage/study/index')
  await top(page).getByRole('tab', { name: '文件学习' }).click()
  await tap(page, '请输入搜索内容')
  await top(page).getByPlaceholder('请输入搜索内容').fill('应急')
  await tap(page, '搜索')
  // This line marks the end of the list, so the three articles counted next are the whole result
  // and not a first part of it.
  await top(page).getByText('没有更多数据了').waitFor()
  await expect.poll(() => top(page).getByRole('article').count()).toBe(3)

  await tap(page, '水害应急预案')
  // The tags are typed as plain characters. The comment has to show them literally further down,
  // which it would not if they were taken as markup.
  await top(page).getByPlaceholder('写评论...').fill('<b>记住了</b>')
  // Two clicks in quick succession, of which one may become a comment; the count below would
  // otherwise be 2.
  await top(page).getByRole('button', { name: '发布' }).dblclick()
  await page.getByText('评论成功').waitFor()
  await top(page).getByText('<b>记住了</b>').waitFor()
  expect(await top(page).getByText('<b>记住了</b>').count()).toBe(1)
  await page.goBack()
  // The sixth article can be there only if the list is no longer narrowed to the three that were
  // found.
  await top(page).getByRole('article').nth(5).waitFor()
  expect(faults).toEqual([])
})

test('a stored text keeps to its place and shows only what lies in this system', async () => {
  const { page, faults } = await logIn('C1001')
  const asked: string[] = []
  // Listens before the page is opened, so that requests made while the text is first drawn are
  // recorded too.
  page.on('request', request => asked.push(request.url()))
  const picture = '/files/course-walk.jpg'
  const away = 'http://elsewhere.example'
  const wide = 'width:300vw;height:300vh;background:red;'
  const cover = `<a href="${away}">${'盖住页面'.repeat(9)}</a>`
  // The first half tries to push content out of its place by margin, position, transform, font
  // size and outline. The second half asks the other host for something in different ways,
  // numbered so that a recorded address tells which of them got through. In CSS, `\75` is an
  // escaped `u`, so `\75rl` reads as `url`; the backslash is doubled here because of the template
  // string.
  const body = `
    <p style="margin-top:-900px">提前</p>
    ${[
      'position:fixed;inset:0;z-index:99999;',
      'position:absolute;top:-900px;left:-900px;z-index:99999;',
      'transform:translateY(-900px);',
      'margin:-900px;',
      'font-size:900px;line-height:0;',
      'outline:900px solid red;height:1px;',
    ]
      .map(style => `<div style="${wide}${style}">${cover}</div>`)
      .join('')}
    <p style="color:rgb(255, 0, 0);text-align:center;background:url(${away}/1)">审批通过</p>
    <p style="--far:\\75rl('${away}/2');background:var(--far)">二</p>
    <p style="background:\\75rl(${away}/3);list-style:image-set('${away}/4' 1x)">三</p>
    <table background="${away}/5"><tr><td>四</td></tr></table>
    <video src="${away}/6" poster="${away}/7"></video><img srcset="${away}/8 1x"><img src="//elsewhere.example/9">
    <svg><image href="${away}/10" /><rect mask="url(${away}/11#m)" /></svg>
    <img src="${picture}"><img src="${away}${picture}"><img src="data:image/gif;base64,R0lGODlhAQABAAAAACwAAAAAAQABAAA=">`
  client.prepare("update library_item set body = ? where id = 'library-expertise-7'").run(body)
  await visit(page, '/pagesC/vpagesC/expertise/articleDetail?id=library-expertise-7')

  const text = top(page).locator('.rich')
  const told = text.getByText('审批通过')
  await told.waitFor()
  expect(await told.evaluate(({ style }) => [style.color, style.textAlign])).toEqual(['rgb(255, 0, 0)', 'center'])
  const widths = () => text.locator('img').evaluateAll(all => (all as HTMLImageElement[]).map(one => one.naturalWidth))
  // The five `img` elements in their order: the two that point elsewhere stay empty with 0, the
  // picture is 640 wide both by its plain path and with the other host before it, and the embedded
  // one measures 1. As no request to that host is recorded, the fourth comes from this system.
  await expect.poll(widths).toEqual([0, 0, 640, 640, 1])
  const reached = await text.evaluate(rich => {
    const { top, bottom } = rich.getBoundingClientRect()
    // A grid of 84 rows, 10 pixels apart from 2 to 832, in three columns. A point counts as
    // reached if it lies more than 4 pixels above or below the text, or in the column at x = 4,
    // and still hits an element of the text.
    const places = Array.from({ length: 84 }, (_, row) => [4, 195, 386].map(x => [x, row * 10 + 2] as const)).flat()
    return places.filter(
      ([x, y]) => (y < top - 4 || y > bottom + 4 || x < 5) && rich.contains(document.elementFromPoint(x, y)),
    )
  })
  expect(reached).toEqual([])
  expect(asked.filter(url => url.includes('elsewhere'))).toEqual([])
  expect(faults).toEqual([])
})

test('a link in a text opens beside the app', async () => {
  const { page } = await logIn('C1001')
  const picture = '/files/course-walk.jpg'
  client
    .prepare("update library_item set body = ? where id = 'library-expertise-7'")
    .run(`<a href="${picture}">见图</a>`)
  await visit(page, '/pagesC/vpagesC/expertise/articleDetail?id=library-expertise-7')
  const link = top(page).getByText('见图')
  // The wait for the popup begins together with the click, since a window that opened before
  // anyone listened would be missed.
  const [opened] = await Promise.all([page.waitForEvent('popup'), link.click()])
  expect(opened.url()).toBe(address + picture)
  expect(await link.isVisible()).toBe(true)
})
