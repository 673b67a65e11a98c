import type { TProperties } from '@sinclair/typebox'
import { acting, endpoint } from '../core/endpoint'
import { familyOf } from '../core/family'
import { Code, Flag, Id, Nothing, paged, Plus, Some, Switched, Text, Type, Words, type TSchema } from '../core/schema'
import {
  CaseRow,
  Comment,
  ExpertiseRow,
  IssuedItems,
  issuedRow,
  ItemLearner,
  LibraryChapter,
  LibraryRow,
  WholeCase,
  WholeDocument,
  WholeExpertise,
  WholeSkill,
} from './records'

/** Nobody gets anything else, whatever this says. Some phones send it twice. */
const isPublish = Type.Optional(Type.Unknown())

/** What every kind of items answers. */
const kindOf = <Name extends string, Row extends TSchema, Whole extends TSchema, Filter extends TProperties>(
  name: Name,
  row: Row,
  whole: Whole,
  filter: Filter,
) =>
  familyOf(name, {
    'GET pageQuery': paged(Type.Object({ ...Some({ blurry: Text }).properties, isPublish, ...filter }), row),
    'GET findById': endpoint(Type.Object({ id: Id }), whole),
    /** Puts an item into the user's collection (true), or takes it out again. */
    'GET collect': acting(endpoint(Type.Object({ id: Id, ...Switched }), Flag)),
  })

const categoryId = Type.Optional(Id)
const items = {
  ...kindOf('SkillDisclose', LibraryRow, WholeSkill, {}),
  ...kindOf('AccidentCases', CaseRow, WholeCase, {}),
  ...kindOf('DocLearning', LibraryRow, WholeDocument, { categoryId }),
  ...kindOf('Expertise', ExpertiseRow, WholeExpertise, {
    categoryId,
    fileType: Type.Optional(Code),
    /** "u.collection_num desc" or "u.collection_num asc"; else the newest first. */
    sortBy: Type.Optional(Text),
  }),
  'GET /Expertise/recommendedList': endpoint(Type.Object({ fileType: Code, isPublish }), Type.Array(ExpertiseRow)),

  /** With `isPublish` only the published chapters of a series. */
  'GET /SubExpertise/query': endpoint(
    Plus(Some({ isPublish: Code, distributionId: Id }), { expertiseId: Id }),
    Type.Array(LibraryChapter),
  ),
  'GET /SubExpertise/findById': endpoint(Type.Object({ id: Id }), LibraryChapter),

  /** `type` 0: of documents. 1: of expertise. */
  'GET /DocCategory/query': endpoint(
    Plus(Some({ parentId: Id }), { type: Code }),
    Type.Array(Type.Object({ id: Id, label: Text })),
  ),
}

const comments = {
  'GET /Comment/query': endpoint(Type.Object({ sourceId: Id }), Type.Array(Comment)),
  'POST /Comment/add': endpoint(
    Type.Object({
      sourceId: Id,
      body: Words(500),
      /** Follows from the item. */
      sourceType: Type.Optional(Type.Unsafe<string | number>(Text)),
    }),
    Nothing,
  ),
}

const issuedPage = <Row extends TProperties>(row: ReturnType<typeof Type.Object<Row>>) =>
  paged(
    Plus(Some({ blurry: Text, userId: Id, categoryId: Id }), { distributionId: Id, isPublish }),
    Plus(row, issuedRow),
  )
const OneItem = Type.Object({ distributionId: Id, fileId: Id, blurry: Type.Optional(Text) })

const issued = {
  'GET /LearningDistribution/fromMePageQuery': paged(Some({ userId: Id, blurry: Text }), IssuedItems),
  'GET /ReDistributionResource/issuedForMeSkillDisclosePage': issuedPage(LibraryRow),
  'GET /ReDistributionResource/issuedForMeExpertisePage': issuedPage(ExpertiseRow),
  'GET /ReDistributionResource/issuedForMeAccidentCasesPage': issuedPage(CaseRow),
  'GET /ReDistributionResource/issuedForMeDocLearningPage': issuedPage(LibraryRow),
  'GET /ReDistributionResource/myIssuedDisclosePage': issuedPage(LibraryRow),
  'GET /ReDistributionResource/myIssuedExpertisePage': issuedPage(ExpertiseRow),
  'GET /ReDistributionResource/myIssuedAccidentCasesPage': issuedPage(CaseRow),
  'GET /ReDistributionResource/myIssuedDocLearningPage': issuedPage(LibraryRow),

  /** The published chapters of a series, with how many people have learned each. */
  'GET /SubExpertise/myIssuedList': endpoint(
    Type.Object({ expertiseId: Id, distributionId: Id }),
    Type.Array(LibraryChapter),
  ),
  /** Who has learned an item or a chapter, and for how many seconds in all. */
  'GET /ReUserLearning/query': endpoint(OneItem, Type.Array(Plus(ItemLearner, { studyDuration: Code }))),
  /** Everybody to whom it was issued. */
  'GET /ReDistributionUser/query': endpoint(OneItem, Type.Array(ItemLearner)),
}

export const library = { ...items, ...comments, ...issued }
