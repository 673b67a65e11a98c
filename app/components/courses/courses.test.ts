// @vitest-environment happy-dom
import { beforeAll, expect, test, vi } from 'vitest'
import { settled, top } from '../../testing'
import { answers, asked, refused, said, seen, show, startPlaces, tap } from '../testing'
import ChapterTabs from './ChapterTabs.vue'
import CollectStar from './CollectStar.vue'
import CourseCard from './CourseCard.vue'
import { byFile } from './courseWords'
import IssueMark from './IssueMark.vue'
import PackageHead from './PackageHead.vue'

beforeAll(() => startPlaces())

const course = { name: '支护', author: '王建国', cover: '/files/c.png', type: 0, fileType: 0, publishedChapterNum: 6 }
const packaged = { title: '三月学习', userNum: 5 }

// A series without a cover shows the default picture, and 0 episodes are still written out, while
// false hides them. Its 6 lessons come from `publishedChapterNum` unless `lessons` says otherwise.
// With `byFile` a series of videos is marked as video, since that rule tells only articles apart.
// Missing file counts become 0.
test.each<[string, object, object, string]>([
  ['a single video', CourseCard, { course, about: '9人已学' }, 'c.png 视频 支护 主讲人:王建国 9人已学'],
  [
    'a series',
    CourseCard,
    { course: { ...course, type: 1, cover: '' }, episodes: 0 },
    'defaultDevice-img 系列 0节 支护 系列课程 6课时',
  ],
  [
    'a series with its lessons',
    CourseCard,
    { course: { ...course, type: 1 }, corner: byFile, lessons: 2, episodes: false },
    'c.png 视频 支护 系列课程 2课时',
  ],
  ['a package', CourseCard, { course, packaged }, 'package_img 三月学习 下发人数：5 文件数量：0'],
  ['a course in no package', CourseCard, { course, packaged: false }, 'c.png 视频 支护 主讲人:王建国'],
  [
    'the head of a package',
    PackageHead,
    { issue: { ...packaged, fileNum: 2, endTime: '2024-03-02 23:59:59' } },
    '三月学习 下发人数：5 文件数量：2 学习截止日期：2024/03/02',
  ],
  ['a package that is not known yet', PackageHead, {}, '暂无 下发人数：0 文件数量：0 学习截止日期：'],
])('%s', async (_, part, props, expected) => {
  await show(part, props)
  expect.soft(seen()).toBe(expected)
})

test('a course opens by its name, and is issued by its mark', async () => {
  const card = await show(CourseCard, { course }, { slots: { marks: () => '标记', default: () => '更多' } })
  await tap('支护')
  // The event has no arguments, so the page itself has to know which course the card stands for.
  expect([card.told, seen()]).toEqual([[['open']], 'c.png 视频 支护 主讲人:王建国 标记 更多'])
  const mark = await show(IssueMark)
  await tap('下发')
  expect(mark.told).toEqual([['issue']])
})

test('the chosen chapter of a series stays in sight', async () => {
  // The replacement on the prototype records each call with the element it was made on, which
  // `contexts` gives back later.
  const scroll = vi.fn()
  HTMLElement.prototype.scrollIntoView = scroll
  const chapters = ['a', 'b'].map(id => ({ id, name: `${id}章` }))
  const { told, props } = await show(ChapterTabs, { chapters, chosen: 'a' })
  expect(seen()).toBe('✓ 1 a章 2 b章')
  await tap('2 b章')
  // A tap only tells the place of the chapter. The mark moves and the tab scrolls into sight when
  // the page hands back the new `chosen`.
  expect([told, scroll.mock.calls.length]).toEqual([[['choose', 1]], 0])
  props.chosen = 'b'
  await settled()
  expect([seen(), scroll.mock.contexts.map(tab => (tab as HTMLElement).textContent)]).toEqual([
    '1 a章 ✓ 2 b章',
    ['2 b章'],
  ])
})

test.each([
  [{ isCollect: 1 }, {}, false, '取消收藏成功', '收藏'],
  [{ isCollect: 0 }, { loud: true }, true, '收藏成功！', '取消收藏'],
])('a star turns: %o', async (of, given, isOn, words, after) => {
  answers['/KnowledgeCollect/collect'] = isOn
  // Each row has its own course id. The space in it shows that the id is encoded for the address,
  // where it becomes a plus sign.
  const courseId = `course ${isOn}`
  await show(CollectStar, { courseId, of, ...given })
  top().querySelector<HTMLElement>('.body button')!.click()
  await settled()
  // The label names what the next tap would do, so a star that is on reads 取消收藏. The loud one has
  // other words for its success.
  expect([asked, said(), seen()]).toEqual([
    [`/KnowledgeCollect/collect?knowledgeBaseId=${courseId.replace(' ', '+')}&isOn=${isOn}`],
    words,
    expect.stringContaining(after),
  ])
})

test('a star that was refused goes back, and a quiet one says nothing', async () => {
  answers['/KnowledgeCollect/collect'] = refused('课程已下架')
  await show(CollectStar, { courseId: 'c3', of: { isCollect: 0 }, white: true })
  await tap('收藏')
  // The refusal brings the reason on the screen and the star back to its state before the tap.
  expect([said(), seen()]).toEqual(['课程已下架', '收藏 icon-sc-white'])
  answers['/KnowledgeCollect/collect'] = true
  await show(CollectStar, { courseId: 'c3', of: { isCollect: 0 }, quiet: true })
  await tap('收藏')
  // The message is still that of the refusal before, which shows that the quiet star added none,
  // although it did turn.
  expect([said(), seen().slice(0, 4)]).toEqual(['课程已下架', '取消收藏'])
})
