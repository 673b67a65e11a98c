/*
 * Answers what was issued from the library and how far people have got with it. `itemsOf` builds
 * one handler for each kind and point of view: it resolves a package to its items, groups those
 * who have learned them, pages over the items and adds the numbers to the rows of that page. The
 * chapters of a series get their numbers in a similar way, and the remaining requests go straight
 * to functions of `learners` and `service`.
 */
import { and, desc, eq, inArray } from 'drizzle-orm'
import { LearnedState } from '../../../contract/issuedLearning/kinds'
import type { Paging } from '../../../contract/core/schema'
import type { library } from '../../../contract/library/endpoints'
import type { LibraryKind } from '../../../contract/library/kinds'
import { groupBy } from '../../core/groups'
import { mapPage, pageOf } from '../../core/paging'
import { contains } from '../../core/search'
import type { Handlers, Me, Only } from '../../core/session'
import { openItem, standings, stillLeft } from '../issuedLearning/service'
import { distributions, distributionUsers } from '../issuedLearning/tables'
import { chaptersOf, described, findItem } from './items'
import { issuedTogether, learnedChapters, learnersOf, receiversOf } from './learners'
import { itemsIssuedTo } from './service'
import { libraryItems } from './tables'

interface Wanted extends Paging {
  /**
   * Means the whole package, as it is compared with `packageId`; the id of a single distribution
   * travels as `distributionResourceId`.
   */
  distributionId: string
  blurry?: string
}

/**
 * The published items of one kind that were issued together, with how many people have learned each: of all, or of
 * `mine` only.
 */
const itemsOf =
  (kind: LibraryKind, mine: boolean) =>
  ({ distributionId, blurry, ...paging }: Wanted, me: Me) => {
    // Videos play in the list.
    if (mine && kind === 'accidentCases') openItem(me)
    // Leads from an item to its distribution. The keys narrow the page below, the values go out
    // with the rows; if an item occurred twice, the later distribution would win.
    const issues = new Map(stillLeft(issuedTogether(distributionId, me)).map(issue => [issue.itemId, issue.id]))
    // `and` skips undefined, so without `mine` the standings of all receivers count.
    const receivers = mine ? eq(distributionUsers.userId, me.id) : undefined
    const learners = groupBy(
      standings(and(eq(distributions.packageId, distributionId), receivers)).filter(
        ({ state }) => state === LearnedState.learned,
      ),
      ({ issue }) => issue.id,
    )
    const where = and(
      inArray(libraryItems.id, [...issues.keys()]),
      eq(libraryItems.kind, kind),
      contains(blurry, libraryItems.name),
    )
    // The id settles ties in `publishTime`, so that rows keep their order from page to page.
    const page = pageOf(libraryItems, where, paging, [desc(libraryItems.publishTime), desc(libraryItems.id)])
    return mapPage(page, rows =>
      described(rows, me).map(item => {
        // Cannot be undefined, because the rows were selected by the keys of `issues`.
        const distributionResourceId = issues.get(item.id)!
        const learningUserNum = learners.get(distributionResourceId)?.length ?? 0
        return { ...item, distributionId, distributionResourceId, learningUserNum }
      }),
    )
  }

/**
 * The template covers both `ReDistributionResource` and `ReDistributionUser`; another path of the
 * contract that begins alike is expected here too.
 */
type Names =
  | 'GET /LearningDistribution/fromMePageQuery'
  | `GET /ReDistribution${string}`
  | 'GET /SubExpertise/myIssuedList'
  | 'GET /ReUserLearning/query'

export const issuedHandlers: Handlers<Only<typeof library, Names>> = {
  'GET /LearningDistribution/fromMePageQuery': itemsIssuedTo,

  'GET /ReDistributionResource/issuedForMeSkillDisclosePage': itemsOf('skillDisclose', true),
  'GET /ReDistributionResource/issuedForMeExpertisePage': itemsOf('expertise', true),
  'GET /ReDistributionResource/issuedForMeAccidentCasesPage': itemsOf('accidentCases', true),
  'GET /ReDistributionResource/issuedForMeDocLearningPage': itemsOf('docLearning', true),
  'GET /ReDistributionResource/myIssuedDisclosePage': itemsOf('skillDisclose', false),
  'GET /ReDistributionResource/myIssuedExpertisePage': itemsOf('expertise', false),
  'GET /ReDistributionResource/myIssuedAccidentCasesPage': itemsOf('accidentCases', false),
  'GET /ReDistributionResource/myIssuedDocLearningPage': itemsOf('docLearning', false),

  'GET /SubExpertise/myIssuedList'({ expertiseId, distributionId }, me) {
    // `findItem` refuses an id that is no published expertise, before any chapter is read.
    const learned = learnedChapters(distributionId, findItem(expertiseId, 'expertise').id, me)
    // The 1 keeps unpublished chapters out. `learned` holds a list of people for each chapter, and
    // a chapter without one counts 0.
    return chaptersOf(expertiseId, 1).map(chapter => ({
      ...chapter,
      source: chapter.isOutside,
      learningUserNum: learned.get(chapter.id)?.length ?? 0,
    }))
  },

  'GET /ReUserLearning/query': learnersOf,
  'GET /ReDistributionUser/query': receiversOf,
}
