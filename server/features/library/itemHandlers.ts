/*
 * Answers the requests for browsing the library: pages, single items, collections, chapters and
 * sections. `kindOf` makes the same three handlers for each kind, and `itemHandlers` spreads the
 * four sets and then adds or replaces what is special. Most items pass through `described` for the
 * fields that travel, while chapters get theirs here. Opening an item or a chapter calls
 * `openItem` first, which the lists do not.
 */
import { and, asc, desc, eq, gt, sql, type SQL } from 'drizzle-orm'
import { familyOf } from '../../../contract/core/family'
import type { Paging } from '../../../contract/core/schema'
import type { library } from '../../../contract/library/endpoints'
import { libraryKinds, type LibraryKind } from '../../../contract/library/kinds'
import { db } from '../../core/database'
import { setMark } from '../../core/marks'
import { now } from '../../core/dates'
import { mapPage, pageOf } from '../../core/paging'
import { contains, equals } from '../../core/search'
import type { Handlers, Me, Only } from '../../core/session'
import { openItem } from '../issuedLearning/service'
import { chaptersOf, described, findChapter, findItem } from './items'
import { learnedChapters } from './learners'
import { libraryCategories, libraryCollects, libraryItems } from './tables'

const published = (kind: LibraryKind) => and(eq(libraryItems.kind, kind), eq(libraryItems.isPublish, 1))
const newest = [desc(libraryItems.publishTime), desc(libraryItems.id)]

/**
 * Counted anew for the item of each row; an item that nobody collected gives 0, not null, and so
 * sorts properly.
 */
const collectNum = sql`(select count(*) from ${libraryCollects} where ${libraryCollects.itemId} = ${libraryItems.id})`
/**
 * The keys are the exact words of `sortBy`. They only select an order and never become part of the
 * SQL; equal numbers fall back to the newest first.
 */
const orders: Record<string, SQL[]> = {
  'u.collection_num desc': [desc(collectNum), ...newest],
  'u.collection_num asc': [asc(collectNum), ...newest],
}

interface Wanted extends Paging {
  blurry?: string
  categoryId?: string
  fileType?: number
  sortBy?: string
}

/** Answers true when the item is in the collection now. */
function collect(itemId: string, { id: userId }: Me, isOn?: boolean): boolean {
  // Has to name the same pair of item and person as the row that `setMark` is given.
  const mine = and(eq(libraryCollects.itemId, itemId), eq(libraryCollects.userId, userId))
  return setMark(libraryCollects, mine, { itemId, userId, createdTime: now() }, isOn)
}

/**
 * `Kind` stays generic and the cast keeps the family as a literal type, so that each call is typed
 * with the paths of its own kind.
 */
const kindOf = <Kind extends LibraryKind>(kind: Kind) =>
  familyOf(libraryKinds[kind].family as (typeof libraryKinds)[Kind]['family'], {
    'GET pageQuery'({ blurry, categoryId, fileType, sortBy = '', ...paging }: Wanted, me: Me) {
      // `fileType` is the reverse of `isVideo`: 0 asks for videos, 1 for the rest. The test for
      // undefined is needed, since `Number(!undefined)` is 1 and would ask for videos.
      const where = and(
        published(kind),
        equals(libraryItems.categoryId, categoryId),
        equals(libraryItems.isVideo, fileType === undefined ? undefined : Number(!fileType)),
        contains(blurry, libraryItems.name, libraryItems.author),
      )
      // `sortBy` comes from the request, and plain access would also find inherited names such as
      // `constructor`. An unknown word gives the newest first.
      const order = Object.hasOwn(orders, sortBy) ? orders[sortBy] : newest
      return mapPage(pageOf(libraryItems, where, paging, order), rows => described(rows, me))
    },
    'GET findById'({ id }: { id: string }, me: Me) {
      openItem(me)
      // One row in gives one row out, hence the `!`.
      return described([findItem(id, kind)], me)[0]!
    },
    'GET collect': ({ id, isOn }: { id: string; isOn?: boolean }, me: Me) => collect(findItem(id, kind).id, me, isOn),
  })

type Names = `GET /${'SkillDisclose' | 'AccidentCases' | 'DocLearning' | 'Expertise' | 'DocCategory'}/${string}`
type Chapters = `GET /SubExpertise/${'query' | 'findById'}`

/**
 * The spreads have to come first: the special `findById` of `skillDisclose` replaces the general
 * one only because it stands after them.
 */
export const itemHandlers: Handlers<Only<typeof library, Names | Chapters>> = {
  ...kindOf('skillDisclose'),
  ...kindOf('accidentCases'),
  ...kindOf('docLearning'),
  ...kindOf('expertise'),
  'GET /SkillDisclose/findById'({ id }, me) {
    openItem(me)
    const item = findItem(id, 'skillDisclose')
    // `source` is the explanation here, not the flag that `described` puts under this name.
    return { ...item, source: item.explanation }
  },

  'GET /Expertise/recommendedList'({ fileType }, me) {
    // Without `fileType` this gives videos, as there is no test for undefined like the one in
    // `pageQuery`.
    const where = and(
      published('expertise'),
      gt(libraryItems.recommended, 0),
      eq(libraryItems.isVideo, Number(!fileType)),
    )
    return described(
      db.select().from(libraryItems).where(where).orderBy(asc(libraryItems.recommended), asc(libraryItems.id)).all(),
      me,
    )
  },

  'GET /SubExpertise/query'({ expertiseId, isPublish, distributionId }, me) {
    const learned = distributionId ? learnedChapters(distributionId, expertiseId, me) : undefined
    // `learningUserNum` is a flag here, 1 when the caller himself has learned the chapter, whereas
    // `myIssuedList` sends a number of people. Without a distribution it is 0.
    return chaptersOf(findItem(expertiseId, 'expertise').id, isPublish).map(chapter => ({
      ...chapter,
      source: chapter.isOutside,
      learningUserNum: Number(!!learned?.get(chapter.id)?.includes(me.id)),
    }))
  },
  'GET /SubExpertise/findById'({ id }, me) {
    openItem(me)
    const chapter = findChapter(id)
    return { ...chapter, source: chapter.isOutside, learningUserNum: 0 }
  },

  'GET /DocCategory/query': ({ type }) =>
    db
      .select()
      .from(libraryCategories)
      .where(eq(libraryCategories.type, type))
      .orderBy(asc(libraryCategories.sort))
      .all(),
}
