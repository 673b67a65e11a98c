/*
 * Checks in two ways that the app runs in older web views. The built scripts in `dist/assets` are
 * parsed by the rules of ECMAScript 2021, so a build has to exist before. Then pages are used in a
 * browser from which `forget` has removed newer functions, and the collected faults must stay
 * empty. The last test feeds the document reader a PDF file made on the spot and reads pixels from
 * its canvases.
 */
import { readdirSync, readFileSync } from 'node:fs'
import { parse } from 'acorn'
import { expect, test } from 'vitest'
import { address, logIn, phone, sign, tap, top, visit } from './browser'

/** Takes away what web views of 2020 do not have. */
function forget(): void {
  // Methods of instances are listed with their prototype, static ones with the constructor itself.
  // Deleting a name that the owner lacks does nothing, so the list may name more than the browser
  // has.
  const missing: [object, string[]][] = [
    [Array.prototype, ['at', 'findLast', 'findLastIndex', 'toSorted', 'toReversed', 'toSpliced', 'with']],
    [String.prototype, ['at']],
    [Object, ['hasOwn', 'groupBy']],
    [Promise, ['withResolvers', 'any']],
    [AbortSignal, ['timeout', 'any']],
    [Crypto.prototype, ['randomUUID']],
    [HTMLElement.prototype, ['inert']],
    [Element.prototype, ['checkVisibility']],
    [URL, ['canParse', 'parse']],
    [window, ['structuredClone', 'scheduler', 'requestIdleCallback', 'createImageBitmap', 'OffscreenCanvas']],
    [window, ['BroadcastChannel', 'Iterator']],
  ]
  for (const [owner, names] of missing) for (const name of names) delete (owner as Record<string, unknown>)[name]
  // An iPhone of then runs no modules beside the page.
  const { Worker } = window
  // The option is looked at before `super`, so a module worker fails at once in the constructor,
  // while a classic one starts as usual.
  window.Worker = class extends Worker {
    constructor(address: string | URL, options?: WorkerOptions) {
      if (options?.type === 'module') throw new TypeError('no modules in workers')
      super(address, options)
    }
  }
}

test('every script is written in the language of 2020, those that run beside the page included', () => {
  const scripts = readdirSync('dist/assets').filter(file => file.endsWith('.js'))
  // Without this count the loop below would also pass if the worker had not been built as a file
  // of its own.
  expect(scripts.filter(file => file.includes('worker'))).toHaveLength(1)
  for (const file of scripts) {
    const lookBehind: string[] = []
    const code = readFileSync(`dist/assets/${file}`, 'utf8')
    // The parser throws at the first syntax that is newer than `ecmaVersion`, which fails the
    // test.
    parse(code, {
      ecmaVersion: 2021,
      sourceType: 'module',
      // Taken by the parser, but not by iPhones before 2023.
      onToken: token => {
        // Only tokens of regular expressions have a value with a `pattern`; `Object` lets the
        // others, even those with an undefined value, fall back to the empty string. `(?<=a)b` is
        // caught, but a named group such as `(?<year>` is not, since neither `=` nor `!` follows
        // the `<`.
        const { pattern = '' } = 'value' in token ? Object(token.value) : {}
        if (/\(\?<[=!]/.test(pattern)) lookBehind.push(pattern)
      },
    })
    expect(lookBehind, file).toEqual([])
  }
})

test('the app works in a web view of 2020', async () => {
  const { page, faults } = await logIn('A1004', forget)
  await visit(page, '/pagesA/vpageA/leave/leave')
  await top(page).getByPlaceholder('请输入').fill('家中有事')
  await tap(page, '确定')
  await page.getByText('添加成功').waitFor()
  await visit(page, '/pagesA/vpage/backlog/index')
  await top(page).getByRole('tab', { name: '审批待办' }).click()
  await top(page).getByText('请假申请').first().click()
  await top(page).getByText('家中有事').waitFor()
  expect(faults).toEqual([])
})

test('an exam, a course and a device check are done in a web view of 2020', async () => {
  const { page, faults } = await logIn('A1001', forget)
  await visit(page, '/pagesA/vpage/application/index')
  await top(page).getByText('考试专栏').click()
  await tap(page, '开始答题')
  await top(page).getByText('剩余时间').waitFor()
  await tap(page, /^A/)
  await tap(page, '答题卡')
  await page.getByRole('button', { name: '第1题，已答' }).waitFor()

  await visit(page, '/pagesD/qualityImprovement/person/videoDetail?id=course-district-1-7')
  await page.frameLocator('iframe:visible').locator('canvas').first().waitFor()

  await visit(page, '/pagesD/deviceManagement/deviceCheck/index')
  await top(page)
    .getByRole('listitem')
    .filter({ hasNotText: /^$/ })
    .filter({ hasNot: page.getByAltText('已点检') })
    .first()
    .getByRole('button')
    .click()
  await tap(page, '提交并确认')
  await tap(page, '重写')
  await sign(page)
  await tap(page, '确定')
  await page.getByText('点检任务提交成功！').waitFor()
  expect(faults).toEqual([])
})

test('a scan that all pages of a PDF file show is still there for whoever scrolls back', async () => {
  const { page } = await phone({ deviceScaleFactor: 1 })
  await page.evaluate(async () => {
    const canvas = Object.assign(document.createElement('canvas'), { width: 2400, height: 1600 })
    canvas.getContext('2d')!.fillRect(0, 0, 2400, 1600)
    const scan = `<img src="${canvas.toDataURL('image/jpeg')}" style="width: 100%; break-after: page">`
    document.body.innerHTML = scan.repeat(8)
    // Pictures that are not decoded yet could be missing from the printed file.
    await Promise.all([...document.images].map(image => image.decode()))
  })
  const body = await page.pdf()
  const file = `${address}/files/scan.pdf`
  await page.route(file, route => route.fulfill({ body, contentType: 'application/pdf' }))
  await page.addInitScript(() => delete (window as Partial<Window>).structuredClone)
  // The clock has to be in place before the page loads, so that the timers of the reader are under
  // its control when time is moved forward.
  await page.clock.install()
  await page.goto(`${address}/?_xdoc=${encodeURIComponent(file)}`)
  for (const number of [1, 2, 3, 4, 5, 6, 7, 8, 7, 6, 5, 4, 3, 2, 1]) {
    const sheet = page.locator(`canvas[data-page="${number}"]`)
    await sheet.scrollIntoViewIfNeeded()
    const middle = () =>
      sheet.evaluate((canvas: HTMLCanvasElement) => [
        ...canvas.getContext('2d')!.getImageData(canvas.width / 2, canvas.width / 4, 1, 1).data,
      ])
    // An untouched canvas reads 0, 0, 0, 0 and white paper 255 throughout, so only the drawn black
    // scan matches. The scan is two thirds as high as it is wide: on a canvas 600 wide it reaches
    // down to about 400, and the point read is 300, 150.
    await expect.poll(middle).toEqual([0, 0, 0, 255])
    // The reader gives up large pictures after some seconds.
    if (number === 8) await page.clock.fastForward(6000)
  }
})
