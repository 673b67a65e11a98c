import type { ItemKind } from '../issuedLearning/kinds'

export type LibraryKind = Exclude<ItemKind, 'course'>

/**
 * The four kinds of items in the library, in the order of their tabs. Each interface numbers them in its own way:
 * `issueType` when they are issued, `resourceType` in records of learning, `sourceType` under comments.
 */
export const libraryKinds = {
  skillDisclose: {
    label: '技术交底',
    family: 'SkillDisclose',
    issueType: 1,
    resourceType: 1,
    sourceType: 0,
    issuedAs: 'skillDiscloseList',
    issuedForMe: '/ReDistributionResource/issuedForMeSkillDisclosePage',
    myIssued: '/ReDistributionResource/myIssuedDisclosePage',
  },
  expertise: {
    label: '专业技术',
    family: 'Expertise',
    issueType: 4,
    resourceType: 3,
    sourceType: undefined,
    issuedAs: 'expertiseList',
    issuedForMe: '/ReDistributionResource/issuedForMeExpertisePage',
    myIssued: '/ReDistributionResource/myIssuedExpertisePage',
  },
  accidentCases: {
    label: '事故案例',
    family: 'AccidentCases',
    issueType: 2,
    resourceType: 2,
    sourceType: 2,
    issuedAs: 'accidentCasesList',
    issuedForMe: '/ReDistributionResource/issuedForMeAccidentCasesPage',
    myIssued: '/ReDistributionResource/myIssuedAccidentCasesPage',
  },
  docLearning: {
    label: '文件学习',
    family: 'DocLearning',
    issueType: 3,
    resourceType: 0,
    sourceType: 3,
    issuedAs: 'docLearningList',
    issuedForMe: '/ReDistributionResource/issuedForMeDocLearningPage',
    myIssued: '/ReDistributionResource/myIssuedDocLearningPage',
  },
} as const satisfies Record<LibraryKind, object>

export const kindNames = Object.keys(libraryKinds) as LibraryKind[]

/** The `resourceType` of a chapter of a series. */
export const CHAPTER = 4
