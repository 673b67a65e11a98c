/**
 * The kinds of issues found on site. A key names the kind in counts, in the pages of its rectification
 * (`<key>Problem/<key>Assign`, `check/<key>Rectification`, `myCreation/<key>/detail`) and on the server.
 */
export interface IssueKind {
  /** Its endpoints: `/<family>/add`. */
  family: string
  /** Its form, list and details: `<folder>/<folder>`, `<folder>/record`. */
  folder: string
  /** Its record page beside the list; the accidents' one is spelled its own way. */
  details: 'details' | 'detalis'
  /** As the overview of the year calls it. */
  name: string
  /** As its form and its details are headed. */
  title: string
  /** As the list of its records is headed; 您还没有 before it tells that the list is empty. */
  listTitle: string
  /** The dictionary of its `type`, if it has one. */
  typeDict?: string
  typeLabel?: string
  descriptionLabel: string
  /** The field that holds the day of the inspection or accident. */
  day: 'checkDate' | 'checkTime' | 'occurTime' | 'accidentTime'
}

/** Of a task: `handedBack` is that of somebody who left before it was done and accepted. */
export const IssueTaskStatus = { open: 0, done: 1, handedBack: 2 } as const

export interface RectifiedKind extends IssueKind {
  family: 'HiddenDangerRecord' | 'QualityIssues' | 'StandardIssues' | 'UnStandardIssues'
  day: 'checkDate' | 'checkTime'
  /** The field that holds who rectifies: a code of `RectifyWayState`. */
  way: 'rectifyWayState' | 'rectifyType'
  /** Somebody may decide that it is not rectified, for a reason: `isRectify`, `keepReason`. */
  mayBeKept: boolean
  /** The application under which a finished rectification is accepted. */
  application: '隐患整改确认' | '质量整改确认' | '标准化整改确认' | '其他整改确认'
  /** As the pages of that application are headed. */
  confirmTitle: string
}

/** Those that are put right, in the order of their task types. */
export const rectifiedKinds = {
  hidden: {
    family: 'HiddenDangerRecord',
    folder: 'hiddenDanger',
    details: 'details',
    name: '隐患',
    title: '隐患登记',
    listTitle: '隐患登记历史记录',
    typeDict: 'hidden_danger_type',
    typeLabel: '隐患类型',
    descriptionLabel: '隐患描述',
    day: 'checkDate',
    way: 'rectifyWayState',
    mayBeKept: false,
    application: '隐患整改确认',
    confirmTitle: '隐患整改确认',
  },
  quality: {
    family: 'QualityIssues',
    folder: 'quality',
    details: 'details',
    name: '质量问题',
    title: '质量登记',
    listTitle: '历史质量登记',
    typeDict: 'quality_issues_type',
    typeLabel: '问题类型',
    descriptionLabel: '问题描述',
    day: 'checkTime',
    way: 'rectifyType',
    mayBeKept: true,
    application: '质量整改确认',
    confirmTitle: '质量问题整改确认',
  },
  standard: {
    family: 'StandardIssues',
    folder: 'standard',
    details: 'details',
    name: '标准化问题',
    title: '标准化登记',
    listTitle: '标准化历史记录',
    descriptionLabel: '问题描述',
    day: 'checkDate',
    way: 'rectifyWayState',
    mayBeKept: true,
    application: '标准化整改确认',
    confirmTitle: '标准化整改确认',
  },
  else: {
    family: 'UnStandardIssues',
    folder: 'else',
    details: 'details',
    name: '其他问题',
    title: '其他登记',
    listTitle: '其他历史记录',
    descriptionLabel: '问题描述',
    day: 'checkDate',
    way: 'rectifyWayState',
    mayBeKept: true,
    application: '其他整改确认',
    confirmTitle: '其他问题整改确认',
  },
} as const satisfies Record<string, RectifiedKind>
export type Rectified = keyof typeof rectifiedKinds

/** Those that are only put on record. */
export const registers = {
  three: {
    family: 'ThreeViolateRecord',
    folder: 'threeDisobeying',
    details: 'details',
    name: '三违',
    title: '三违登记',
    listTitle: '三违历史记录',
    typeDict: 'three_violations_type',
    typeLabel: '三违类型',
    descriptionLabel: '三违描述',
    day: 'occurTime',
  },
  accident: {
    family: 'AccidentRecord',
    folder: 'accident',
    details: 'detalis',
    name: '事故',
    title: '事故登记',
    listTitle: '事故历史记录',
    typeDict: 'accident_type',
    typeLabel: '事故类型',
    descriptionLabel: '事故描述',
    day: 'accidentTime',
  },
} as const satisfies Record<string, IssueKind>
export type Register = keyof typeof registers

export const issueKinds = { ...rectifiedKinds, ...registers }
export type IssueKey = keyof typeof issueKinds

/** What a task of a rectification asks for. */
export const Stage = { assign: 0, result: 1, outsideResult: 2 } as const
export type Stage = (typeof Stage)[keyof typeof Stage]

const order = Object.keys(rectifiedKinds) as Rectified[]

/** A task carries kind and stage in one number: 0 to 2 for hidden dangers, 3 to 5 for quality issues … */
export const taskTypeOf = (kind: Rectified, stage: Stage) => order.indexOf(kind) * 3 + stage
export const kindOfTask = (taskType: number): Rectified | undefined => order[Math.floor(taskType / 3)]
export const stageOfTask = (taskType: number) => (taskType % 3) as Stage
