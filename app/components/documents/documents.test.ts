// @vitest-environment happy-dom
import { beforeAll, beforeEach, expect, test, vi } from 'vitest'
import { ref } from 'vue'
import { openDocument, printDocument } from '../../platform/documents'
import { push } from '../../platform/navigator'
import { fire, stack } from '../../platform/stack'
import { openAddress } from '../../platform/openAddress'
import { lockLandscape, lockPortrait } from '../../platform/orientation'
import { shareLink } from '../../platform/share'
import { settled, soon, top } from '../../testing'
import { here, refused, said, seen, show, startPlaces, tap } from '../testing'
import PhotoGrid from './PhotoGrid.vue'
import ReportSheet from './ReportSheet.vue'
import RichText from './RichText.vue'
import Rushare from './Rushare.vue'
import SeenImage from './SeenImage.vue'
import { useZoom } from './useZoom'
import VideoPlayer from './VideoPlayer.vue'
import VideoPopup from './VideoPopup.vue'
import WebFrame from './WebFrame.vue'

// Mocked without a factory, so the functions of these modules become spies that return undefined:
// no document is opened and no screen is turned, and each call can be counted.
vi.mock('../../platform/documents')
vi.mock('../../platform/share')
vi.mock('../../platform/orientation')
// Just openAddress is replaced and the rest of the module stays real, since leadBeside takes
// isWebAddress from the same place and needs its true answer.
vi.mock('../../platform/openAddress', async load => ({ ...(await load<object>()), openAddress: vi.fn() }))

const viewer = '/pagesC/product/statistics/pdfview'
beforeAll(() => startPlaces(viewer))
// The module mocks are shared by all tests here, so calls have to be forgotten before each one, or
// the exact counts below would include those of earlier tests.
beforeEach(() => void vi.clearAllMocks())

const own = location.origin
test('the newest text is shown, with its signs or without', async () => {
  // The signs of the inner tag are escaped. Read as it is, the text shows them as letters and
  // makes no b element; with encoded set it is decoded first, and the tag becomes a real one.
  const { props } = await show(RichText, { html: '<p>&lt;b&gt;停机&lt;/b&gt;</p>' })
  expect(top().querySelector('.rich b')).toBeNull()
  props.encoded = true
  await settled()
  expect(top().querySelector('.rich b')!.textContent).toBe('停机')
  props.html = null
  await settled()
  expect(seen()).toBe('')
})

const files = ['1', '2', '3', '4'].map(name => ({ filePath: `/files/${name}.png` }))
/**
 * The src property gives a whole address, so everything up to the last slash is cut off and just
 * the file name is compared.
 */
const pictures = (place: Element = top()) =>
  [...place.querySelectorAll('img')].map(({ src }) => src.replace(/.*\//, ''))

test('two pictures are loaded at a time', async () => {
  // With complete held at false, a picture counts as finished by the events sent below and not by
  // its own state.
  vi.spyOn(HTMLImageElement.prototype, 'complete', 'get').mockReturnValue(false)
  await show(PhotoGrid, { files })
  expect(pictures()).toEqual(['1.png', '2.png'])
  top().querySelector('img')!.dispatchEvent(new Event('load'))
  await settled()
  expect(pictures()).toEqual(['1.png', '2.png', '3.png'])
  // This is 2.png, still under way beside 3.png. A failure has to free its place just as a load
  // does, or one broken picture would hold up those behind it.
  top().querySelectorAll('img')[1]!.dispatchEvent(new Event('error'))
  await settled()
  expect(pictures().at(-1)).toBe('4.png')
})

// The second of four pictures is tapped: with "all" the viewer stands at 2 of 4, with "one" it
// holds nothing but that picture.
test.each([
  ['all', '2 / 4'],
  ['one', '1 / 1'],
])('a tap on a picture shows %s large', async (preview, index) => {
  await show(PhotoGrid, { files, preview })
  await tap('图片2')
  // The large view is looked for in the whole document, not in the page on top, and the last one
  // found is the newest.
  const large = [...document.querySelectorAll<HTMLElement>('.van-image-preview')].at(-1)!
  expect(large.querySelector('.van-image-preview__index')!.textContent).toBe(index)
  large.querySelector<HTMLElement>('.van-image-preview__close-icon')!.click()
  await settled()
})

test('pictures that are only looked at in place do not open', async () => {
  await show(PhotoGrid, { files, preview: 'none' })
  expect(seen()).toContain('✗图片2')
})

const report = { title: '点检汇总', fileUrl: `${own}/files/r.pdf`, slist: [{ key: '班组', value: '一班' }] }

test('a report is shared, printed and looked at', async () => {
  await show(Rushare, report)
  expect(seen()).toBe(
    'PDF@2x 点检汇总 班组 一班 icon_print 打印 icon_weixin@2x 微信 icon_QQ@2x QQ ✗ icon_dingding@2x 钉钉 icon_preview 预览',
  )
  await tap('微信', 'QQ', '钉钉', '打印')
  // Three ways to share are tapped but two calls are expected: 钉钉 shares nothing here, while the
  // other two pass on the same title and address.
  expect(vi.mocked(shareLink).mock.calls).toEqual(
    Array(2).fill([{ title: report.title, text: '', url: report.fileUrl }]),
  )
  expect(printDocument).toHaveBeenCalledExactlyOnceWith(report.fileUrl, report.title)
  await tap('预览')
  expect(here()).toMatchObject({ path: viewer, query: { pdfurl: report.fileUrl } })
  await show(Rushare, { hasFile: false, hasPrint: false })
  expect(seen()).toBe('分享 icon_weixin@2x 微信 icon_QQ@2x QQ ✗ icon_dingding@2x 钉钉')
  await tap('微信')
  // The count of 2 is left from the first sheet, because mocks are cleared between tests and not
  // between two parts shown in one. Without a file the tap adds no call and just gives the
  // message.
  expect([said(), vi.mocked(shareLink).mock.calls.length]).toEqual(['文件为空', 2])
})

test('a report is written when the bar is tapped', async () => {
  const ask = vi.fn(async (): Promise<unknown> => ({ code: 0, msg: '', data: report.fileUrl }))
  await show(ReportSheet, { title: report.title, slist: report.slist, ask })
  // Both taps come before the answer can arrive, as nothing is awaited between them. The report
  // must still be asked for once.
  fire(stack.at(-1), 'titleButton')
  fire(stack.at(-1), 'titleButton')
  await settled()
  expect([ask.mock.calls.length, seen().includes('点检汇总 班组 一班')]).toEqual([1, true])
  // Two ways to get no report: a reply that refuses, and an ask that returns undefined instead of
  // a promise. Neither may leave a sheet open.
  for (const reply of [refused('没有数据').refusal, undefined]) {
    await show(ReportSheet, { title: report.title, ask: () => reply && Promise.resolve(reply) })
    fire(stack.at(-1), 'titleButton')
    await settled()
    expect(seen()).toBe('')
  }
})

test('a picture is loaded when it comes into sight', async () => {
  // Filled by the constructor below, so that the test itself decides when the picture comes into
  // sight. The stub has to be in place before the part is shown, which is when it makes its
  // observer.
  let tell!: (entries: object[]) => void
  const disconnect = vi.fn()
  class Watcher {
    constructor(listener: typeof tell) {
      tell = listener
    }
    observe = vi.fn()
    disconnect = disconnect
  }
  vi.stubGlobal('IntersectionObserver', Watcher)
  await show(SeenImage, { src: '/files/1.png' })
  tell([{ isIntersecting: false }])
  await settled()
  expect(pictures()).toEqual([])
  tell([{ isIntersecting: true }])
  await settled()
  // Once seen, the picture stays, so the watching ends after the first sight.
  expect([pictures(), disconnect.mock.calls.length]).toEqual([['1.png'], 1])
})

test('a video stops beneath another page, and lies on its side in full screen', async () => {
  await show(VideoPlayer, { src: '/files/v.mp4', poster: '' })
  const video = top().querySelector('video')!
  // An empty poster must leave the attribute out altogether, not set it to an empty address.
  expect(video.hasAttribute('poster')).toBe(false)
  const pause = vi.spyOn(video, 'pause')
  for (const isFull of [true, false]) {
    // Full screen is only pretended: the property is defined by hand, and has to be configurable
    // so that the second turn can define it again. The counts add up over both turns, from [1, 0]
    // to [1, 1].
    Object.defineProperty(document, 'fullscreenElement', { value: isFull ? video : null, configurable: true })
    video.dispatchEvent(new Event('fullscreenchange'))
    expect([lockLandscape, lockPortrait].map(lock => vi.mocked(lock).mock.calls.length)).toEqual(
      isFull ? [1, 0] : [1, 1],
    )
  }
  push(viewer)
  await settled()
  // Once in all, so neither change of full screen has paused the video; the page pushed on top
  // did.
  expect(pause).toHaveBeenCalledOnce()
})

test('a video that does not play closes and says so', async () => {
  const { props } = await show(VideoPopup, { modelValue: '/files/v.mp4' })
  top().querySelector('video')!.dispatchEvent(new Event('error'))
  await settled()
  expect([props.modelValue, said()]).toEqual([undefined, '请重新播放'])
})

test('a website stands in the page, or is opened outside', async () => {
  const { props } = await show(WebFrame, { src: 'https://mine.example/rules' })
  const frame = top().querySelector('iframe')!
  expect([frame.title, seen()]).toEqual(['网页', '在浏览器中打开'])
  // The frame gets a document made by hand, and the load event then lets the part put its object
  // element for the website into it.
  const inner = document.implementation.createHTMLDocument()
  Object.defineProperty(frame, 'contentDocument', { value: inner })
  frame.dispatchEvent(new Event('load'))
  const site = inner.querySelector('object')!
  expect([site.data, site.type]).toEqual(['https://mine.example/rules', 'text/html'])
  // The handler is called directly, as the failure of a website that refuses to be shown inside
  // another page. The explanation then takes the place of the frame.
  site.onerror!(new Event('error') as never)
  await settled()
  expect(seen()).toBe('empty-bg 该网页无法在应用内显示 在浏览器中打开')
  await tap('在浏览器中打开')
  expect(openAddress).toHaveBeenCalledWith('https://mine.example/rules')
  // A new address has to clear the failure of the one before, or the frame would never come back.
  props.src = 'https://mine.example/other'
  await settled()
  expect(top().querySelector('iframe')).toBeTruthy()
  // Neither an address of the app's own origin nor a script address gets a frame or a button.
  props.src = `${own}/rules`
  await settled()
  expect(seen()).toBe('')
  props.src = 'javascript:alert(1)'
  await settled()
  expect([seen(), top().querySelector('iframe')]).toEqual(['', null])
})

test('a document of ours is previewed, any other is opened', async () => {
  const src = `${own}/files/a.docx`
  const { props } = await show(WebFrame, { src, isDocument: true })
  const frame = top().querySelector('iframe')!
  // The whole address is encoded into one parameter, so that its own colons and slashes cannot be
  // read as part of the outer address.
  expect([frame.title, frame.getAttribute('src')]).toEqual(['文件预览', `${own}/?_xdoc=${encodeURIComponent(src)}`])
  // The pptx is a stored file too, but previewKind knows no viewer for its ending, so it is handed
  // to openDocument unchanged.
  props.src = `${own}/files/a.pptx`
  await settled()
  expect(seen()).toBe('empty-bg 该文件不支持预览 打开文件')
  await tap('打开文件')
  expect(openDocument).toHaveBeenCalledWith(props.src)
})

test('two fingers or a double tap enlarge a document', async () => {
  const [view, content] = [document.createElement('div'), document.createElement('div')]
  document.body.append(view)
  view.append(content)
  const settledAt = vi.fn()
  // Taken out of a setup function, because useZoom registers its clean-up with the scope of a
  // component.
  let made!: ReturnType<typeof useZoom>
  await show({
    setup: () => ((made = useZoom(ref(view), ref(content), { large: () => 2.5, settled: settledAt })), () => '文件'),
  })
  const { touchstart, touchmove, click } = made.gestures
  // A plain array serves as the list of touches: useZoom reads no more than its length and its
  // first two entries.
  const fingers = (...places: number[]) =>
    ({
      touches: places.map(clientX => ({ clientX, clientY: 0 })),
      preventDefault: () => undefined,
    }) as unknown as TouchEvent
  const widths: string[] = []
  // The width is noted after every step, so the list expected below follows the steps in order.
  // Scroll positions are not compared, since happy-dom lays nothing out.
  const then = (act: () => void) => {
    act()
    widths.push(content.style.width)
  }
  // Ignored, as no touchstart came before. The next three moves are measured against the 100
  // between the fingers at the start: 200 gives 200%, 900 would give 900% and stops at 500%, 10
  // would give 10% and stops at 100%.
  then(() => touchmove(fingers(0, 100)))
  then(() => touchstart(fingers(0, 100)))
  then(() => touchmove(fingers(0, 200)))
  then(() => touchmove(fingers(0, 900)))
  then(() => touchmove(fingers(0, 10)))
  // One finger ends the gesture, so the two-finger move after it changes nothing.
  then(() => touchstart(fingers(0)))
  then(() => touchmove(fingers(0, 300)))
  // The tap at 1200 is soon enough after 1000 but 80 away, over the limit of 40. The one at 1300
  // completes a pair and enlarges to 250%. A pair resets the time, so 1400 starts anew; 2000 comes
  // 600 later, too late, and 2100 pairs with it and goes back to 100%.
  const tapAt = (timeStamp: number, clientX = 0) => click({ timeStamp, clientX, clientY: 0 } as MouseEvent)
  then(() => tapAt(1000))
  then(() => tapAt(1200, 80))
  then(() => tapAt(1300, 80))
  then(() => tapAt(1400, 80))
  then(() => tapAt(2000, 80))
  then(() => tapAt(2100, 80))
  expect(widths).toEqual([
    '',
    '',
    '200%',
    '500%',
    '100%',
    '100%',
    '100%',
    '100%',
    '100%',
    '250%',
    '250%',
    '250%',
    '100%',
  ])
  // Five steps changed the zoom, and each restarted the wait of 150 ms. As they ran without a
  // pause, only the last wait ends in a call.
  await soon(() => expect(settledAt).toHaveBeenCalledOnce())
})
