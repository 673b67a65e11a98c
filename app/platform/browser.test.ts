// @vitest-environment happy-dom
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { effectScope, nextTick } from 'vue'
import { setBadge } from './badge'
import { openDocument, printDocument } from './documents'
import { keepIcons } from './icons'
import { closeKeyboardAfterSearch, useVisiblePlace } from './keyboard'
import { offerSettings } from './permissions'
import { pickFiles } from './pickFiles'
import { pickImages } from './pickImages'
import { pushAddress, renewAddress } from './push'
import { scaledDown } from './scaledDown'
import { catchSecondTaps } from './secondTaps'
import { shareLink } from './share'
import { upload } from './upload'

let said: string[] = []
// The modules are imported at the top, so this factory runs before `said` exists. `say` is
// therefore made in here, and touches `said` only when it is called.
vi.mock('./feedback', () => {
  const say = (reason: unknown) => void said.push(String(reason))
  return {
    ...{ toast: say, error: say, success: say, tell: say },
    ask: async (text: string) => (say(text), true),
    masked: (_: string, work: () => unknown) => work(),
    endMask() {},
  }
})
beforeEach(() => void (said = []))
// Runs after a failed test too, so that its clock and stubs do not reach the next one.
afterEach(() => {
  vi.useRealTimers()
  vi.unstubAllGlobals()
})

// --- The browser's own services -------------------------------------------------------------

test('a browser has an address of its own, which stays, and nothing to tell', async () => {
  const address = await pushAddress()
  expect(address).toMatch(/^web-[\da-f]{32}$/)
  expect(await pushAddress()).toBe(address)
  // An entry under this key does not count in a browser, which keeps to an address of its own
  // kind.
  localStorage.setItem('pushAddress', 'of a phone app')
  expect(await pushAddress()).toMatch(/^web-/)
  await renewAddress(async () => expect.unreachable('nobody has to hear of it'))
})

const link = { title: '安全月', url: 'https://mine.example/a' }
/**
 * Makes a step that runs in the test's body, so a row changes the browser just before its own link
 * is shared.
 */
const copies = (isDone: boolean) => () => Object.assign(document, { execCommand: () => isDone })
/**
 * Without an argument `share` is undefined, and the link is copied instead.
 */
const shares = (share?: () => Promise<void>) => () => Object.assign(navigator, { share })
test.each<[string, (() => unknown)[], string[]]>([
  ['handed to another app', [shares(async () => undefined)], ['分享成功']],
  ['taken back', [shares(() => Promise.reject(new DOMException('no', 'AbortError')))], []],
  ['not possible', [shares(() => Promise.reject(new Error('no')))], ['分享失败']],
  ['copied', [shares(), copies(true)], ['链接已复制']],
  ['not even copied', [shares(), copies(false)], ['分享失败']],
])('a link is %s', async (_, prepare, told) => {
  prepare.forEach(step => step())
  await shareLink(link)
  expect(said).toEqual(told)
  // The field from which the link is copied is gone again, also when copying has failed.
  expect(document.querySelector('textarea')).toBe(null)
})

test('a document opens beside the app, also to be printed, and a setting is described', async () => {
  const open = vi.spyOn(window, 'open').mockReturnValue(null)
  await openDocument('https://mine.example/a.pdf')
  await printDocument('https://mine.example/b.pdf', 'b')
  expect(open.mock.calls.map(([address]) => address)).toEqual([
    'https://mine.example/a.pdf',
    'https://mine.example/b.pdf',
  ])
  await offerSettings('需要麦克风权限')
  // He is asked before printing and before the settings. Having agreed to the latter, he reads
  // where to find them.
  expect(said).toEqual(['请在打开的文件中选择打印', '需要麦克风权限', '请在浏览器的网站设置中允许使用'])
  const setAppBadge = vi.fn(async () => undefined)
  // Outside the shell `setBadge` turns to navigator, and does so at once, so the check needs no
  // waiting.
  Object.assign(navigator, { setAppBadge })
  setBadge(3)
  expect(setAppBadge).toHaveBeenCalledWith(3)
})

// --- Pictures -----------------------------------------------------------------------------------

/** What the browser makes of a picture: its size as a photo, and the bytes that it has when it is scaled down. */
function show({ width = 4000, small = 10, isBroken = false, hasMemory = true } = {}): string[] {
  // Keeps the order of drawing: a fill leaves its colour and a picture its place, so white has to
  // come before the picture.
  const drawn: string[] = []
  vi.stubGlobal(
    'Image',
    class {
      naturalWidth = width
      /**
       * At 4:3 a photo is 4000 by 3000, which becomes 1280 by 960 when its longer side is brought
       * to 1280.
       */
      naturalHeight = (width * 3) / 4
      src = ''
      decode = () => (isBroken ? Promise.reject(new Error('no picture')) : Promise.resolve())
    },
  )
  const context = {
    fillStyle: '',
    fillRect: () => drawn.push(context.fillStyle),
    drawImage: (_: unknown, ...place: number[]) => drawn.push(place.join()),
  }
  const canvas = HTMLCanvasElement.prototype
  vi.spyOn(canvas, 'getContext').mockReturnValue((hasMemory ? context : null) as never)
  // The result has `small` bytes whatever was drawn, to be compared with the 20 bytes of `photo`.
  vi.spyOn(canvas, 'toBlob').mockImplementation((done, type) => done(new Blob(['.'.repeat(small)], { type })))
  return drawn
}
const photo = (size = 20, name = 'IMG_1.PNG', type = 'image/png') => new File(['.'.repeat(size)], name, { type })

// The scaled picture is sent only where it saves something: 10 bytes win against 20, but with 30
// the file goes as it was. The ending follows the type, so IMG_1.PNG becomes .jpg or .png, and
// "scan" gets .webp. What cannot be decoded gives undefined.
test.each<[string, Parameters<typeof show>[0], File, string | undefined]>([
  ['a large photo', {}, photo(), 'IMG_1.jpg image/jpeg 10'],
  ['one that would only grow', { small: 30 }, photo(), 'IMG_1.png image/png 20'],
  ['one that is small enough', { width: 1280 }, photo(), 'IMG_1.png image/png 20'],
  ['one without an ending', { width: 1280 }, photo(20, 'scan', 'image/webp'), 'scan.webp image/webp 20'],
  ['one of a rare kind', { width: 1280 }, photo(20, 'a.heic', 'image/heic'), 'a.heic image/heic 20'],
  ['one that the phone has no memory for', { hasMemory: false }, photo(), 'IMG_1.png image/png 20'],
  ['what is no picture', { isBroken: true }, photo(), undefined],
])('%s is sent in the best way', async (_, look, file, expected) => {
  const drawn = show(look)
  const sent = await scaledDown(file, 1280)
  expect(sent && [sent.name, sent.type, sent.size].join(' ')).toBe(expected)
  // What is transparent gets white, and not black.
  if (expected?.includes('jpeg')) expect(drawn).toEqual(['white', '0,0,1280,960'])
})

/** What the user does once the browser's picker is open. */
function choose(act: (input: HTMLInputElement) => void): HTMLInputElement[] {
  const opened: HTMLInputElement[] = []
  // Nothing opens; `act` runs during the click, on the input that was clicked. It takes a
  // `function`, as an arrow has no `this` of its own.
  vi.spyOn(HTMLInputElement.prototype, 'click').mockImplementation(function (this: HTMLInputElement) {
    opened.push(this)
    act(this)
  })
  return opened
}
const chooseFiles = (...files: File[]) =>
  choose(input => {
    // The browser's own `files` does not accept a plain array, so a property on the element itself
    // hides it.
    Object.defineProperty(input, 'files', { value: files })
    input.dispatchEvent(new Event('change'))
  })

// Without a count one picture is taken. What is too much is dropped from the end and the user is
// told; the rest is still used.
test.each<[chosen: number, wanted: Parameters<typeof pickImages>[0], sent: number, told: string[]]>([
  [2, { count: 2 }, 2, []],
  [3, { count: 2 }, 2, ['最多选择2张图片，已使用前2张']],
  [2, {}, 1, ['只能选择一张图片，已使用第一张']],
  [0, {}, 0, []],
])('of %i chosen pictures, wanted %j, %i are taken', async (chosen, wanted, sent, told) => {
  show()
  chooseFiles(...Array.from({ length: chosen }, () => photo()))
  expect([(await pickImages(wanted)).length, said]).toEqual([sent, told])
})

test.each([
  [false, 1],
  [true, 0],
])('when one picture cannot be read, and they belong together: %s, %i are left', async (isWhole, left) => {
  show()
  // One mock serves both pictures: the first to be decoded fails, the second is fine.
  const decode = vi.fn().mockRejectedValueOnce(new Error('no picture')).mockResolvedValue(undefined)
  const Known = Image
  vi.stubGlobal(
    'Image',
    class extends Known {
      /**
       * A field of the subclass is set after those of `Known`, so this replaces its `decode` while
       * the sizes stay.
       */
      override decode = decode
    },
  )
  chooseFiles(photo(), photo())
  // With `isWhole` the good picture is dropped as well. The message is the same.
  expect([(await pickImages({ count: 2, isWhole })).length, said]).toEqual([left, ['图片无法识别，请重新选择']])
})

test('a picker asks for what is wanted, and one that is closed gives nothing', async () => {
  const [all, camera] = [{ count: 9 }, { album: false }]
  const opened = choose(input => input.dispatchEvent(new Event('cancel')))
  expect([await pickImages(all), await pickImages(camera), await pickFiles('.pdf')]).toEqual([[], [], []])
  expect(opened.map(({ accept, multiple }) => [accept, multiple])).toEqual([
    ['image/*', true],
    ['image/*', false],
    ['.pdf', false],
  ])
  // `capture` is set where the album is ruled out, and is missing otherwise.
  expect(opened.map(input => input.getAttribute('capture'))).toEqual([null, 'environment', null])
  expect(document.querySelector('input')).toBe(null)
})

// --- Uploads ------------------------------------------------------------------------------------

class Line extends EventTarget {
  /**
   * `upload` makes its own object, and this is how the test gets hold of the latest one.
   */
  static last: Line
  upload = new EventTarget()
  headers: string[] = []
  responseText = '{"code":0}'
  open = vi.fn()
  send = vi.fn()
  constructor() {
    super()
    Line.last = this
  }
  setRequestHeader = (name: string, value: string) => void this.headers.push(`${name}: ${value}`)
  end = (...events: string[]) => events.forEach(event => this.dispatchEvent(new Event(event)))
  abort = () => this.end('abort', 'loadend')
}

test('an upload goes on as long as something moves, and ends with its answer, a dead line or the user', async () => {
  vi.stubGlobal('XMLHttpRequest', Line)
  vi.useFakeTimers()
  const form = new FormData()
  const left = new AbortController()
  const send = () => upload('/upload', { token: 'a' }, form, left.signal).catch(({ message }: Error) => message)
  const slow = send()
  // These are 250 seconds in all, but never more than 50 without progress. Each progress starts
  // the wait of 60 seconds anew.
  for (let minute = 0; minute < 5; minute++) {
    await vi.advanceTimersByTimeAsync(50_000)
    Line.last.upload.dispatchEvent(new Event('progress'))
  }
  Line.last.end('load', 'loadend')
  expect(await slow).toBe('{"code":0}')
  expect([Line.last.headers, Line.last.open.mock.calls, Line.last.send.mock.calls]).toEqual([
    ['token: a'],
    [['POST', '/upload']],
    [[form]],
  ])
  const dead = send()
  await vi.advanceTimersByTimeAsync(60_000)
  expect(await dead).toBe('no answer')
  const cancelled = send()
  // Comes last, as the signal is shared and stays aborted. An upload that the user ends fails in
  // the same way as a dead line.
  left.abort()
  expect(await cancelled).toBe('no answer')
})

// --- Fingers and keys -----------------------------------------------------------------------------

test('what comes under the finger after a tap does not get the second half of it', async () => {
  vi.useFakeTimers()
  document.body.innerHTML = '<button id="tapped"><i></i></button><button id="next"></button>'
  const [tapped, next] = ['tapped', 'next'].map(id => document.getElementById(id)!) as [HTMLElement, HTMLElement]
  // What lies at the place of the tap. It begins as a child of the button, and changing it is like
  // a page changing under the finger.
  let under: Element = tapped.firstElementChild!
  document.elementFromPoint = () => under
  const shield = () => document.querySelector<HTMLElement>('.shield')
  // `detail` counts the clicks of a finger or mouse; 0 is a click that came from a key or from
  // code.
  const tap = (detail = 1) =>
    under.dispatchEvent(new MouseEvent('click', { bubbles: true, detail, clientX: 30, clientY: 40 }))
  catchSecondTaps()

  tap()
  await vi.advanceTimersByTimeAsync(100)
  expect(shield()).toBe(null)
  under = next
  await vi.advanceTimersByTimeAsync(100)
  // Something else lies there now, so the shield covers the point of the tap. After another 400 ms
  // it is gone, and taps get through again.
  expect(shield()!.style.transform).toBe('translate(30px, 40px)')
  await vi.advanceTimersByTimeAsync(400)
  expect(shield()).toBe(null)

  // A click without a finger has no second half, so there is no shield although the element
  // changes.
  tap(0)
  under = tapped
  await vi.advanceTimersByTimeAsync(100)
  expect(shield()).toBe(null)
})

test('a page gives way to the keyboard, and to nothing smaller', async () => {
  // As high as the window at first. A keyboard makes this smaller while innerHeight stays.
  const view = Object.assign(new EventTarget(), { height: innerHeight, scale: 1, offsetTop: 0 })
  vi.stubGlobal('visualViewport', view)
  // Takes the part of a component, so that the test can end it with `stop`.
  const scope = effectScope()
  const place = scope.run(useVisiblePlace)!
  const field = document.body.appendChild(document.createElement('input'))
  field.focus()
  const scroll = vi.fn()
  field.scrollIntoView = scroll
  const after = async (change: object) => {
    Object.assign(view, change).dispatchEvent(new Event('resize'))
    await nextTick()
    return place.value
  }
  expect(await after({ height: innerHeight - 60 })).toBe(undefined)
  // Half the height at double scale is a page that was zoomed, not a keyboard.
  expect(await after({ height: innerHeight / 2, scale: 2 })).toBe(undefined)
  expect(scroll).not.toHaveBeenCalled()
  const open = { height: `${innerHeight - 300}px`, top: '20px', bottom: 'auto' }
  expect(await after({ height: innerHeight - 300, scale: 1, offsetTop: 20 })).toEqual(open)
  // The same size once more does not scroll to the field again.
  await after({})
  expect(scroll).toHaveBeenCalledOnce()
  scope.stop()
  // After the end the full height is no longer noticed, so the place stays as it was.
  expect(await after({ height: innerHeight })).toEqual(open)
})

test('the keyboard goes with its search key', () => {
  closeKeyboardAfterSearch()
  const after = (type: string, key: string) => {
    const field = document.body.appendChild(Object.assign(document.createElement('input'), { type }))
    field.focus()
    field.dispatchEvent(new KeyboardEvent('keypress', { key, bubbles: true }))
    return document.activeElement === field
  }
  expect([after('search', 'Enter'), after('search', 'a'), after('text', 'Enter')]).toEqual([false, true, true])
})

test('icons are asked for until they are there', async () => {
  vi.useFakeTimers()
  const fonts = Object.assign(new EventTarget(), { add: vi.fn() })
  Object.defineProperty(document, 'fonts', { value: fonts, configurable: true })
  const load = vi.fn().mockRejectedValueOnce(new Error('lost')).mockResolvedValue('icons')
  vi.stubGlobal(
    'FontFace',
    class {
      load = load
    },
  )
  keepIcons()
  // Nothing is loaded until the browser reports a font that has failed.
  expect(load).not.toHaveBeenCalled()
  fonts.dispatchEvent(new Event('loadingerror'))
  // The first try fails, and the second comes 5000 ms later: nothing yet at 4000, the icons at
  // 5000.
  await vi.advanceTimersByTimeAsync(4000)
  expect(fonts.add).not.toHaveBeenCalled()
  await vi.advanceTimersByTimeAsync(1000)
  expect(fonts.add).toHaveBeenCalledWith('icons')
})
