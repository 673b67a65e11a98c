/*
 * Builds the routes of the library's items for the modes library, issuedForMe and myIssued. One
 * table gives every kind of item page its screen and settings; it is crossed with the folder of
 * the mode and the trees of the roles, and single paths then get settings of their own. Titles and
 * bars depend on the mode, so each call passes a function for them.
 */
import { Role } from '../../../contract/core/roles'
import type { PageRecord } from '../../platform/pages'
import { inTrees } from '../../platform/tree'
import { folders, type Mode } from '../../components/library/folders'

const article = () => import('./ArticlePage.vue')
const video = () => import('./VideoPage.vue')
const chapters = () => import('./ChapterList.vue')

/** The pages of items are the same wherever they are read. */
const items: Record<string, Pick<PageRecord, 'screen' | 'settings'>> = {
  'skillDisclose/detail': { screen: () => import('./SkillPage.vue') },
  'docLearning/detail': { screen: article, settings: { kind: 'document' } },
  'accidentCases/articleDetail': { screen: article, settings: { kind: 'accident' } },
  'accidentCases/videoDetail': { screen: video, settings: { kind: 'accidentVideo' } },
  'expertise/articleDetail': { screen: article, settings: { kind: 'expertise' } },
  'expertise/videoDetail': { screen: video, settings: { kind: 'expertise' } },
  'expertise/subArticleDetail': { screen: article, settings: { kind: 'chapter' } },
  'expertise/subVideoDetail': { screen: () => import('./ChapterVideoPage.vue') },
  'expertise/articleClassList': { screen: chapters },
  'expertise/videoClassList': { screen: chapters, settings: { isVideo: true } },
}

/** What single copies have of their own. */
const copies: Record<string, object> = {
  '/pagesB/vpageC/docLearning/detail': { heading: '评论(' },
  // The leaders' tree has no page for a chapter with text.
  '/pagesC/vpagesC/expertise/articleClassList': { chapterPage: '/pagesB/vpageC/expertise/subArticleDetail' },
  '/pagesB/vpageD/myStudy/myIssued/expertise/videoDetail': { over: true },
}
/**
 * Can only be sorted out by its full path, after the trees are laid out, because the table knows
 * no roles.
 */
const isMissing = ({ path }: PageRecord) => path === '/pagesC/vpagesC/expertise/subArticleDetail'

type Frame = Pick<PageRecord, 'title' | 'ownBar'>

/**
 * Later settings win: the mode first, then those of the item, then those of the copy. A path
 * without an entry in `copies` spreads undefined, which adds nothing.
 */
const pagesFor = (mode: Mode, frameOf: (page: string) => Frame, roles?: Role[]) =>
  Object.entries(items)
    .flatMap(([page, { screen, settings }]) =>
      inTrees(`${folders[mode]}/${page}`, { ...frameOf(page), screen, settings: { mode, ...settings } }, roles),
    )
    .map(record => ({ ...record, settings: { ...record.settings, ...copies[record.path] } }))

/**
 * The missing first letter lets it match both videoDetail and subVideoDetail. The accident video
 * matches too, but is excluded where this is used and gets an empty title.
 */
const titled = /skillDisclose|ideoDetail/
export const itemPages: PageRecord[] = [
  ...pagesFor('library', page => ({ title: page === 'expertise/articleClassList' ? '' : '详情' })).filter(
    record => !isMissing(record),
  ),
  ...pagesFor('issuedForMe', () => ({ title: '学习详情' })),
  ...pagesFor(
    'myIssued',
    page =>
      page.endsWith('ClassList')
        ? { title: '学习详情' }
        : { title: titled.test(page) && !page.startsWith('accident') ? '学习详情' : '', ownBar: true },
    [Role.leader, Role.district],
  ),
]
