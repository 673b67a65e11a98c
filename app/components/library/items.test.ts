// @vitest-environment happy-dom
import { beforeAll, expect, test, vi } from 'vitest'
import type { LibraryKind } from '../../../contract/library/kinds'
import { push } from '../../platform/navigator'
import { settled, top } from '../../testing'
import { answers, asked, here, refused, said, seen, show, startPlaces, tap } from '../testing'
import { collect } from './collect'
import CollectedItems from '../unused/CollectedItems.vue'
import ExpertiseSheet from './ExpertiseSheet.vue'
import ItemActions from './ItemActions.vue'
import ItemCard from './ItemCard.vue'
import LearnedTag from './LearnedTag.vue'
import LearningCaseItem from '../unused/LearningCaseItem.vue'
import TechnicalSamples from '../unused/TechnicalSamples.vue'
import { useItems, type Placed } from './useItems'
import { useOneVideo } from './useOneVideo'
import VideoItem from '../unused/VideoItem.vue'

/**
 * The form that issues an item exists under two roots. Which one opens depends on the part, its
 * place and the role.
 */
const issuing = ['/pagesB/vpageC/deliveryPerson', '/pagesC/vpagesC/deliveryPerson']
/**
 * The mode decides on the folder, and the item on the page in it. For expertise `type` 1 leads to
 * the list of a series; for a case `caseForm` 1 leads to the video and 0 to the article. The other
 * two kinds have a single page.
 */
const opened: [
  mode: 'library' | 'issuedForMe' | 'myIssued',
  kind: LibraryKind,
  item: Omit<Placed, 'id'>,
  page: string,
][] = [
  ['library', 'expertise', { fileType: 0, type: 0 }, 'vpagesC/expertise/videoDetail'],
  ['library', 'expertise', { fileType: 1, type: 1 }, 'vpagesC/expertise/articleClassList'],
  ['issuedForMe', 'accidentCases', { caseForm: 1 }, 'vpagesD/myStudy/issuedForMe/accidentCases/videoDetail'],
  ['myIssued', 'accidentCases', { caseForm: 0 }, 'vpagesD/myStudy/myIssued/accidentCases/articleDetail'],
  ['issuedForMe', 'skillDisclose', {}, 'vpagesD/myStudy/issuedForMe/skillDisclose/detail'],
  ['library', 'docLearning', {}, 'vpagesC/docLearning/detail'],
]
// Every page that a case expects has to be known before it can be opened, so the paths are taken
// from the table itself.
beforeAll(() =>
  startPlaces(
    '/pagesB/vpageC/accidentCases/videoDetail',
    ...issuing,
    ...opened.map(([, , , page]) => `/pagesC/${page}`),
  ),
)

test.each(opened)('%s: an item of %s (%o) opens on its page, as what was issued', async (mode, kind, item, page) => {
  let open!: ReturnType<typeof useItems>
  // `useItems` is called within `setup`, as a component would do it, and its function is kept for
  // use outside.
  await show({ setup: () => ((open = useItems(mode)), () => '列表') })
  open(kind, { id: 'i1', distributionId: 'd1', distributionResourceId: 'r1', ...item })
  // Only a skill takes the id of the issued resource along. For the other kinds this is `false`,
  // and spreading `false` adds nothing to the expected query.
  const resource = kind === 'skillDisclose' && { distributionResourceId: 'r1' }
  expect(here()).toMatchObject({ path: `/pagesC/${page}`, query: { id: 'i1', distributionId: 'd1', ...resource } })
  // `toMatchObject` overlooks fields that it was not told of, so the absence of this one needs a
  // check of its own.
  expect('distributionResourceId' in here().query).toBe(!!resource)
})

/**
 * What the cards of all kinds have in common. The time of day in `publishTime` is there to show
 * that only the date is displayed.
 */
const row = {
  ...{ id: 'i1', name: '顶板事故', orgName: '综采一队', publishTime: '2024-03-02 08:00:00' },
  ...{ collect: false, collectNum: 4, commentNum: 2, issuednum: 3 },
}
/**
 * A single article by default; the cases below change `type` or `fileType` to get a series or a
 * video. The 6 chapters are seen only in the series, as 6课时.
 */
const expertise = { ...row, author: '王建国', cover: '/files/c.png', type: 0, fileType: 1, chapterNumNotPub: 6 }

// Pictures appear in the expected text by their file names. A case in words has a `videoImage`
// too, but its card leaves it out, while the sample card shows it in either form.
test.each<[string, object, object, string]>([
  ['a single article', ItemCard, { item: expertise, hasMore: true }, 'c.png 顶板事故 王建国 更多操作'],
  [
    'a single article that was issued',
    ItemCard,
    { item: expertise, namesSpeaker: true },
    'c.png 顶板事故 主讲人: 王建国',
  ],
  [
    'a single video',
    ItemCard,
    { item: { ...expertise, fileType: 0, duration: '01:29' } },
    'c.png 01:29 顶板事故 主讲人: 王建国',
  ],
  ['a series', ItemCard, { item: { ...expertise, type: 1 } }, 'c.png 顶板事故 系列课程 6课时'],
  [
    'a case with a picture',
    ItemCard,
    { item: { ...row, caseForm: 1, source: 1, videoImage: '/files/v.png' } },
    '顶板事故 v.png',
  ],
  ['a case in words', ItemCard, { item: { ...row, caseForm: 0, videoImage: '/files/v.png' } }, '顶板事故'],
  ['what was learned', LearnedTag, { num: 1 }, 'grey 已学习'],
  ['what was not learned', LearnedTag, { num: 0 }, 'green 未学习'],
  [
    'the actions of an item',
    ItemActions,
    { kind: 'accidentCases', item: row, issuing: issuing[0] },
    '综采一队 2024-03-02 收藏 4 评论 2 下发 3',
  ],
  [
    'a sample of a series',
    VideoItem,
    { item: { lessonType: 0, lessonName: '支护', lessonPersonNum: 9 } },
    'video-demo.svg 支护 系列课程 6课时 9人正在学习 更多操作',
  ],
  [
    'a sample of a video',
    VideoItem,
    { item: { lessonType: 1, lessonName: '支护', lessonAutho: '王建国' }, place: 'issued' },
    'video-demo.svg 01:29 支护 主讲人: 王建国 2021-11-12 下发人数： 3',
  ],
  [
    'a sample of an article',
    VideoItem,
    { item: { lessonName: '支护', lessonAutho: '李强', orgName: '一队' }, isArticle: true, place: 'collection' },
    'video-demo.svg 01:29 支护 主讲人: 李强 一队 取消置顶 取消收藏',
  ],
  [
    'sample cases',
    LearningCaseItem,
    { slist: [{ id: 'c1', caseForm: 1, source: 1, videoImage: '/files/v.png' }] },
    '综采工作面顶板事故案例 v.png 综采一队生产一班 2021-11-12 收藏 12 评论 6 下发 3',
  ],
  [
    'a sample case in words',
    LearningCaseItem,
    { slist: [{ id: 'c1', caseForm: 0, source: 0, videoImage: '/files/v.png' }] },
    '综采工作面顶板事故案例 v.png 综采一队生产一班 2021-11-12 收藏 12 评论 6 下发 3',
  ],
  ['one sample case', LearningCaseItem, { src: '/files/v.mp4' }, '综采一队生产一班 2021-11-12 下发人数： 3'],
  [
    'sample skills that were issued',
    TechnicalSamples,
    { place: 'myStudy' },
    '综采工作面过断层期间顶板支护安全技术交底 综采一队生产一班 2021-11-12 下发人数： 6 综采工作面过断层期间顶板支护安全技术交底 ',
  ],
])('%s', async (_, part, props, expected) => {
  await show(part, props)
  // The texts are compared up to 70 characters, which matters for the samples that repeat the same
  // item. `soft` reports a difference without ending the test there.
  expect.soft(seen().slice(0, 70)).toBe(expected)
})

test('a case with a video of ours plays it', async () => {
  // The same case with `source` 1 shows only its picture, as in the table above. With 0 the
  // address of the video is used, and the picture becomes its poster.
  const { told } = await show(ItemCard, {
    item: { ...row, caseForm: 1, source: 0, videoImage: '/files/v.png', videoLocalUrl: '/files/v.mp4' },
  })
  const video = top().querySelector('video')!
  expect([video.getAttribute('src'), video.getAttribute('poster')]).toEqual(['/files/v.mp4', '/files/v.png'])
  // Events of a media element do not bubble, so the card has to tell its parent of them itself.
  video.dispatchEvent(new Event('play'))
  video.dispatchEvent(new Event('pause'))
  expect(told).toEqual([['play'], ['pause']])
})

test('an item is kept, written about and issued at its foot', async () => {
  // A copy, so that nothing done to this item can reach the other tests that use `row`.
  const { told } = await show(ItemActions, { kind: 'accidentCases', item: { ...row }, issuing: issuing[0] })
  asked.length = 0
  answers['/AccidentCases/collect'] = true
  // Taken by their order at the foot: keep, comment, issue. The tests below rely on that order.
  const [star, comments, issue] = top().querySelectorAll<HTMLElement>('footer button')
  comments!.click()
  expect(told).toEqual([['open']])
  star!.click()
  await settled()
  // The count goes from 4 to 5 and the tick appears without the item being loaded again. Taking it
  // back leads to 4, not to 3, because the change is counted from what the server said first.
  expect([asked, said(), seen()]).toEqual([
    ['/AccidentCases/collect?id=i1&isOn=true'],
    '收藏成功',
    '综采一队 2024-03-02 ✓ 收藏 5 评论 2 下发 3',
  ])
  star!.click()
  await settled()
  expect([asked.at(-1), said(), seen()]).toEqual([
    '/AccidentCases/collect?id=i1&isOn=false',
    '取消收藏',
    '综采一队 2024-03-02 收藏 4 评论 2 下发 3',
  ])
  issue!.click()
  // The type tells the form what is issued: 2 for a case, 4 for expertise in the tests below. It
  // is text, as everything in a query.
  expect(here()).toMatchObject({ path: issuing[0], query: { id: 'i1', type: '2' } })
})

test('expertise is kept and issued from its menu, by those who may', async () => {
  // From here on the server turns down each change to the collection of expertise.
  answers['/Expertise/collect'] = refused('已下架')
  const { props } = await show(ExpertiseSheet, {
    modelValue: { ...expertise, id: 'e1', collect: true },
    issuing: issuing[1],
  })
  expect(seen()).toBe('更多操作 关闭 更多操作 取消收藏 学习下发')
  await tap('取消收藏')
  // The sheet closes even though the change was refused. Only the message tells the user that the
  // item is still kept.
  expect([asked, said(), props.modelValue]).toEqual([['/Expertise/collect?id=e1&isOn=false'], '已下架', undefined])
  // Called directly, a refusal comes back as `false` and does not reject, so callers need no
  // `catch`.
  expect(await collect('expertise', { id: 'e1', collect: true, collectNum: 1 }, false)).toBe(false)
  // Giving an item opens the sheet again, since it had cleared its model when it closed.
  props.modelValue = { ...expertise, id: 'e2' }
  await settled()
  await tap('学习下发')
  expect(here()).toMatchObject({ path: issuing[1], query: { id: 'e2', type: '4' } })
  // Without a form to issue with, the sheet offers only the collection, so a page decides by
  // `issuing` who may issue.
  await show(ExpertiseSheet, { modelValue: { ...expertise, id: 'e3' } })
  expect(seen()).toBe('更多操作 关闭 更多操作 收藏')
})

test('what was collected shows its kind, and opens among those of the district', async () => {
  const cases = [{ ...row, id: 'c1', collect: true, caseForm: 1, source: 1 }]
  await show(CollectedItems, { kind: 'accidentCases', slist: cases })
  // In the collection the star has no count beside it, although the item says 4.
  expect(seen()).toBe('顶板事故 综采一队 2024-03-02 ✓ 收藏 评论 2 下发 3')
  await tap('顶板事故')
  // The item was not issued to anyone here, so its id is all that the query holds. The page is one
  // under pagesB, whereas `useItems` led to pagesC above.
  expect(here()).toEqual({ path: '/pagesB/vpageC/accidentCases/videoDetail', query: { id: 'c1' }, payload: undefined })
  await show(CollectedItems, { kind: 'expertise', slist: [{ ...expertise, id: 'x1' }] })
  expect(seen()).toBe('c.png 顶板事故 主讲人: 王建国 综采一队 更多操作 取消收藏')
  await tap('更多操作', '学习下发')
  expect(here()).toMatchObject({ path: issuing[0], query: { id: 'x1', type: '4' } })
})

// Samples have nothing on a server. Their buttons either open the form or just say which one was
// tapped, and a sample in the collection uses the other of the two forms.
test('samples lead to the form that issues them, or say what was tapped', async () => {
  await show(VideoItem, { item: { lessonName: '支护' } }, { role: 2 })
  await tap('更多操作', '学习下发')
  expect(here().path).toBe(issuing[0])
  await show(VideoItem, { item: { lessonName: '支护' }, place: 'collection' }, { role: 2 })
  await tap('取消收藏')
  expect(said()).toBe('点击了右侧 取消收藏按钮')
  await tap('更多操作', '学习下发')
  expect(here().path).toBe(issuing[1])
})

test('of several videos one plays, and none beneath another page', async () => {
  let play!: (event: Event) => void
  await show({ setup: () => ((play = useOneVideo()), () => '列表') })
  // `pause` is replaced on each element, so that its calls can be counted without a real video.
  const videos = [1, 2].map(() => Object.assign(document.createElement('video'), { pause: vi.fn() }))
  const begin = (place: number) => play({ target: videos[place] } as unknown as Event)
  const paused = () => videos.map(({ pause }) => vi.mocked(pause).mock.calls.length)
  begin(0)
  // A video that starts again must not be paused by itself.
  begin(0)
  expect(paused()).toEqual([0, 0])
  begin(1)
  expect(paused()).toEqual([1, 0])
  push(issuing[0]!)
  await settled()
  // Another page on top pauses the video that plays. The first one stays at 1, as it had been
  // stopped before.
  expect(paused()).toEqual([1, 1])
})
