// @vitest-environment happy-dom
import { afterEach, beforeAll, beforeEach, expect, test, vi } from 'vitest'
import { defineComponent, h, ref } from 'vue'
import { pageWith, settled, soon, startApp, top } from '../testing'
import { ask } from './feedback'
import { back, open, push, relaunch, staying } from './navigator'
import { showAgain, whilePicking } from './shown'
import { stack } from './stack'
import { onBackPress, onHide, onReachBottom, onReload, onShow, usePage, useStill, useTimers, whileShown } from './page'
import { storage } from './storage'

/**
 * What the pages have heard, in order. `beforeEach` empties it once the start page has settled, so
 * that the last test's pages leave no words in it.
 */
const told: string[] = []
const tell = (word: string) => () => void told.push(word)
/**
 * Each setup of `Busy` puts its own handles here, so they belong to the page opened last. A
 * changed `page` is also how a test sees that the page was built anew.
 */
let page!: ReturnType<typeof usePage>
let still!: ReturnType<typeof useStill>
let timers!: ReturnType<typeof useTimers>
let staysOnBack = false
const isLate = ref(false)

/** Starts something while it is seen, as a part of a page that comes later. */
const Part = defineComponent({
  setup() {
    // The function that is returned is called when the page is covered or closed.
    whileShown(() => (told.push('runs'), tell('rests')))
    return () => 'part'
  },
})
/**
 * The input is there to be locked and typed into, the `.bar` to stay usable while something is
 * sent, and the late part to join a page that is already seen.
 */
const Busy = defineComponent({
  setup() {
    page = usePage()
    still = useStill()
    timers = useTimers()
    onShow(tell('show'))
    onHide(tell('hide'))
    onReachBottom(tell('bottom'))
    onReload(async () => tell('reload')())
    onBackPress(() => staysOnBack)
    return () => [h('input'), h('div', { class: 'bar' }), isLate.value ? h(Part) : null]
  },
})

let loads = 0
let isThere = false
/**
 * Fails as a lost connection does until `isThere` is set, and counts how often it was asked for.
 */
const lost = {
  ...pageWith('/lost'),
  screen: async () => {
    loads++
    if (!isThere) throw new TypeError('lost')
    return pageWith(
      '',
      defineComponent(() => () => 'there'),
    ).screen()
  },
}
/**
 * Holds the screen of `/slow` back until a test calls it. A promise resolves once, so from then on
 * that page opens without delay.
 */
let arrive!: () => void
const slow = pageWith('/slow')
const arrived = new Promise<void>(resolve => (arrive = resolve))

beforeAll(() => {
  startApp([
    pageWith(
      '/home',
      defineComponent(() => () => 'home'),
    ),
    { ...pageWith('/busy', Busy), title: '忙', barColor: '#fff', barText: 'white' },
    lost,
    { ...slow, ownBar: true, screen: () => arrived.then(slow.screen) },
    { ...pageWith('/first'), backArrow: false },
  ])
  for (const way of ['error', 'warn'] as const) vi.spyOn(console, way).mockImplementation(() => undefined)
})
const go = async (path: string, query = {}) => {
  push(path, query)
  await settled()
}
beforeEach(async () => {
  // The app is started only once, so each test begins by putting the start page in place of
  // whatever the last one left open.
  relaunch('/home')
  await settled()
  told.length = 0
})
afterEach(() => {
  vi.useRealTimers()
  staysOnBack = isLate.value = false
})
const bar = () => top().querySelector<HTMLElement>('header')
const pressBack = () => top().querySelector<HTMLElement>('[aria-label=返回]')!.click()
const path = () => stack.at(-1)!.page.path

test('a page hears when it is seen and left, and what runs on it rests meanwhile', async () => {
  await go('/busy')
  expect(told).toEqual(['show'])
  // The part comes after the page was shown, and still has to start at once: `runs` stands in the
  // list without a second `show`.
  isLate.value = true
  await settled()
  // This opens a second start page above `/busy`, so three pages are open and only the topmost can
  // be reached.
  await go('/home')
  expect(told).toEqual(['show', 'runs', 'hide', 'rests'])
  // What lies beneath cannot be reached by keys either.
  const pages = [...document.querySelectorAll('.page')]
  expect(pages.map(page => page.hasAttribute('inert'))).toEqual([true, true, false])
  back()
  await settled()
  expect(told.slice(4)).toEqual(['show', 'runs'])
  told.length = 0
  // A page that is closed hears no `hide`, but what runs on it is still stopped.
  back()
  await settled()
  expect(told).toEqual(['rests'])
})

test('the app that comes back to the foreground shows its page anew, a closed picker does not', async () => {
  await go('/busy')
  let isHidden = false
  vi.spyOn(document, 'hidden', 'get').mockImplementation(() => isHidden)
  // The app goes to the background and comes back.
  const cover = () => {
    for (const hidden of [true, false]) {
      isHidden = hidden
      document.dispatchEvent(new Event('visibilitychange'))
    }
  }
  told.length = 0
  cover()
  expect(told).toEqual(['hide', 'show'])
  vi.useFakeTimers()
  // A picker covers the app as well. Neither that, nor a change right after it has closed, counts
  // as leaving the page; 500 ms later one counts again.
  await whilePicking(async () => cover())
  cover()
  expect(told).toHaveLength(2)
  await vi.advanceTimersByTimeAsync(500)
  cover()
  expect(told).toHaveLength(4)
})

test('the bar says what the page is, and leads back unless the page has something to say', async () => {
  await go('/busy')
  // `light` belongs to the white text that this page asks for on its bar.
  expect([bar()!.textContent, bar()!.classList.contains('light')]).toEqual(['忙', true])
  page.setTitle('很忙')
  // A handler that returns true keeps the page open, so the first press changes nothing and the
  // second leads back.
  staysOnBack = true
  pressBack()
  await settled()
  expect([path(), bar()!.textContent]).toEqual(['/busy', '很忙'])
  staysOnBack = false
  pressBack()
  expect(path()).toBe('/home')
  await go('/first')
  expect(top().querySelector('[aria-label=返回]')).toBe(null)
})

test('a page knows what it was opened with, and only whoever opened it gets its answer', async () => {
  // Query values travel in the address: 7 becomes a string, and what is undefined or empty is left
  // out. The payload keeps its shape.
  const answer = open<string>('/busy', { id: 7, name: '一 &', none: undefined, empty: '' }, { rows: [1] })
  await settled()
  expect([page.query, page.payload, page.path]).toEqual([{ id: '7', name: '一 &' }, { rows: [1] }, '/busy'])
  expect(location.hash).toBe('#/busy?id=7&name=%E4%B8%80+%26')
  // One call both hands over the answer and closes the page.
  page.answer('chosen')
  expect([await answer, path()]).toEqual(['chosen', '/home'])
  // An unknown path opens nothing, and `open` must still resolve, or its caller would wait for
  // good.
  expect(await open('/nowhere')).toBe(undefined)
  push('/nowhere')
  expect(path()).toBe('/home')
})

test('the end of a page, how much of it is seen, and a pull at its top are told', async () => {
  await go('/busy')
  const body = top().querySelector('main')!
  const scrollTo = (scrollTop: number, scrollHeight = 1000) => {
    // Without a layout the sizes are all 0 and cannot simply be set, so they are defined on the
    // element itself.
    for (const [name, value] of Object.entries({ scrollTop, scrollHeight, clientHeight: 400 }))
      Object.defineProperty(body, name, { value, configurable: true, writable: true })
    told.length = 0
    body.dispatchEvent(new Event('scroll'))
    return told.join()
  }
  // The end is told from 50 pixels before it: 549 + 400 leaves 51 of 1000, 550 + 400 leaves 50. It
  // is told again on further scrolling there.
  expect([scrollTo(0), scrollTo(549), scrollTo(550), scrollTo(600)]).toEqual(['', '', 'bottom', 'bottom'])
  // The seen part runs from 500 / 1000 to 900 / 1000. With 100 pixels left no `bottom` is told, so
  // nothing stands before the numbers.
  expect(scrollTo(500) + page.seenPart().join()).toBe('0.5,0.9')
  expect(page.isShort()).toBe(false)
  scrollTo(0, 450)
  expect(page.isShort()).toBe(true)
  // At a height of 450 the scroll above is within 50 pixels of the end, so its word may stand
  // here.
  told.length = 0
  await page.reload()
  expect(told).toEqual(['reload'])
})

test('while something is sent nothing on the page can be changed, but its bar leads back', async () => {
  await go('/busy')
  const body = top().querySelector('main')!
  const inert = () => [...body.children].map(part => part.hasAttribute('inert'))
  const toast = () => document.querySelector('.van-toast')?.textContent
  const work = still(async () => {
    // The first child is the input, the second the `.bar`, which is left out of the lock.
    expect(inert()).toEqual([true, false])
    // A tap on something inert lands on what lies behind it, so the click goes to the body, which
    // answers it.
    body.dispatchEvent(new MouseEvent('click'))
    await settled()
    expect(toast()).toBe('请勿重复点击')
    throw new Error('lost')
  })
  await expect(work).rejects.toThrow('lost')
  expect(inert()).toEqual([false, false])
  // The failed work left the refusal unanswered. This one succeeds, and as no other message came
  // between, its success is told. That takes 50 ms, hence the waiting.
  await still(async () => undefined)
  await soon(() => expect(toast()).toBe('已提交'))
})

test('nobody goes back from what is being sent by mistake, but he can if he means it', async () => {
  await go('/busy')
  let finish!: () => void
  const sending = () => staying(() => new Promise<void>(resolve => (finish = resolve)))
  // The kit keeps closed dialogs in the document, so only one that is not hidden counts.
  const dialog = () =>
    [...document.querySelectorAll<HTMLElement>('.van-dialog')].find(({ style }) => style.display !== 'none')
  const first = sending()
  // The first press is taken for a slip: nothing moves and nothing is asked. Only the second
  // brings the question.
  pressBack()
  await settled()
  expect([path(), dialog()]).toEqual(['/busy', undefined])
  pressBack()
  await soon(() => expect(dialog()!.textContent).toContain('提交尚未完成'))
  // Once the work is done the question has lost its sense. It closes by itself, and the page
  // stays.
  finish()
  await first
  await soon(() => expect(dialog()).toBe(undefined))
  expect(path()).toBe('/busy')

  void sending()
  pressBack()
  await settled()
  expect(dialog()).toBe(undefined)
  pressBack()
  await soon(() => dialog()!.querySelector<HTMLElement>('.van-dialog__confirm')!.click())
  await soon(() => expect(path()).toBe('/home'))
  // The page was left before the work ended. It is ended here so that no later test finds
  // something still being sent.
  finish()
})

test('a question closes with the pages that it lies over', async () => {
  await go('/busy')
  const answered = ask('确定删除吗？')
  await settled()
  // Without an answer the caller would wait for ever on a page that is gone, so closing counts as
  // a no.
  relaunch('/home')
  expect(await answered).toBe(false)
})

test('timers end with their page', async () => {
  await go('/busy')
  vi.useFakeTimers()
  timers.after(100, tell('once'))
  const stop = timers.every(100, tell('each'))
  void timers.pause(150).then(tell('read'))
  timers.after(1000, tell('late'))
  told.length = 0
  // At 100 `once` and the first `each`, at 150 `read`, at 200 the second `each`. An interval does
  // not fire at its start.
  await vi.advanceTimersByTimeAsync(250)
  expect(told).toEqual(['once', 'each', 'read', 'each'])
  stop()
  await vi.advanceTimersByTimeAsync(250)
  // Both this interval and the single timer set for 1000 are still pending when the page closes,
  // and neither may fire.
  timers.every(100, tell('late'))
  back()
  await vi.advanceTimersByTimeAsync(5000)
  expect(told).not.toContain('late')
})

test('a page that takes long says so, with a bar of its own in place of the missing one', async () => {
  vi.useFakeTimers()
  push('/slow')
  // A short wait shows nothing, so that a page that comes quickly does not flicker. The notice
  // comes between 300 and 500 ms.
  await vi.advanceTimersByTimeAsync(300)
  expect(bar()).toBe(null)
  await vi.advanceTimersByTimeAsync(200)
  vi.useRealTimers()
  await soon(() => expect(top().querySelector('main')!.textContent).toContain('加载中'))
  expect(bar()!.querySelector('[aria-label=返回]')).not.toBe(null)
  // The page brings its own bar, so the borrowed one has to go with the notice.
  arrive()
  await soon(() => expect(top().textContent).not.toContain('加载中'))
  expect(bar()).toBe(null)
})

test('a page that cannot be had says so after three tries, and opens once it is there', async () => {
  vi.useFakeTimers()
  push('/lost')
  // The failure is told only after the last try: not yet at 1400 ms, but by 2000.
  await vi.advanceTimersByTimeAsync(1400)
  expect(top().textContent).not.toContain('页面加载失败')
  await vi.advanceTimersByTimeAsync(600)
  expect(loads).toBe(3)
  expect(top().textContent).toContain('页面加载失败，请检查网络')
  isThere = true
  // The button tries again in place, without the page being opened a second time.
  top().querySelector<HTMLElement>('main button')!.click()
  await vi.advanceTimersByTimeAsync(100)
  expect(top().querySelector('main')!.textContent).toBe('there')
})

test('a page on which nothing was done opens anew on another day or in another team', async () => {
  // Only the date is faked. The timers stay real, since `settled` has to go on working.
  vi.useFakeTimers({ toFake: ['Date'] })
  await go('/busy')
  const opened = () => {
    const before = page
    showAgain()
    return settled().then(() => page !== before)
  }
  expect(await opened()).toBe(false)
  vi.setSystemTime(Date.now() + 86_400_000)
  expect(await opened()).toBe(true)
  storage.set('orgIDs', 'another team')
  // The team is compared with the one at the last opening, so the change counts once and the next
  // look finds nothing new.
  expect(await opened()).toBe(true)
  expect(await opened()).toBe(false)
  // The event has to bubble, as it is heard further up. What was typed would be lost, so from here
  // on even a new day leaves the page as it is.
  top()
    .querySelector('input')!
    .dispatchEvent(new Event('input', { bubbles: true }))
  vi.setSystemTime(Date.now() + 86_400_000)
  expect(await opened()).toBe(false)
})
