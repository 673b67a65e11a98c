import { index, integer, primaryKey, sqliteTable, text, uniqueIndex } from 'drizzle-orm/sqlite-core'
import type { FileRecord } from '../../../contract/core/schema'
import { files, items, words } from '../../core/columns'
import type { Cycle } from './calendar'

/** A document of a device. */
export type DeviceFile = FileRecord & { bytes?: number; createdTime?: string }
const documents = () => items<DeviceFile>('filePath')

export const deviceCategories = sqliteTable('device_category', {
  id: text().primaryKey(),
  categoryName: text().notNull(),
  categoryCode: text().notNull(),
})

export const devices = sqliteTable(
  'device',
  {
    id: text().primaryKey(),
    deviceCode: text().notNull(),
    deviceName: text().notNull(),
    deviceNumber: words(),
    specsModel: words(),
    categoryId: words(),
    /** A `DeviceStatus`. Faults that are found and put right move it between 正常 and 待修. */
    deviceStatus: integer().notNull().default(0),
    /** Its district, the team that looks after it, and who does so for the team. */
    orgId: text().notNull(),
    teamId: text().notNull(),
    liableId: text().notNull(),
    /** 1: takes spot checks. */
    isCheck: integer().notNull().default(1),
    unit: words(),
    devicePerformance: words(),
    deviceMap: words(),
    operationTime: words(),
    manufacturer: words(),
    factoryCode: words(),
    produceDate: words(),
    useSite: words(),
    description: words(),
    infoFileList: documents(),
    caseFileList: documents(),
    createdTime: words(),
    /** The newest visit of somebody who checked it. */
    lastVisitId: words(),
    lastVisitTime: words(),
  },
  device => [
    index('device_org').on(device.orgId),
    index('device_team').on(device.teamId, device.deviceCode),
    index('device_liable').on(device.liableId),
    index('device_last_visit').on(device.lastVisitTime),
  ],
)

/**
 * Which team had a device before, with the last day on which it did. The database writes it by itself, see `moving.ts`.
 */
export const deviceStays = sqliteTable(
  'device_stay',
  { deviceId: text().notNull(), teamId: text().notNull(), lastDay: text().notNull() },
  stay => [primaryKey({ columns: [stay.deviceId, stay.lastDay] }), index('device_stay_team').on(stay.teamId)],
)

/**
 * What has to be looked at in each check of a device. Its id and texts stay as they are: finished checks refer to them.
 */
export const checkStandards = sqliteTable(
  'check_standard',
  {
    id: text().primaryKey(),
    deviceId: text().notNull(),
    sort: integer().notNull(),
    checkBody: text().notNull(),
    checkStandard: words(),
    checkCycle: text().notNull().$type<Cycle>(),
  },
  standard => [index('check_standard_device').on(standard.deviceId, standard.sort)],
)

/**
 * What a device asks for in one period of a cycle: that somebody looks at everything of that cycle. It is
 * there from the first day of the period on.
 */
export const dueChecks = sqliteTable(
  'due_check',
  {
    id: text().primaryKey(),
    deviceId: text().notNull(),
    checkCycle: text().notNull().$type<Cycle>(),
    firstDay: text().notNull(),
    lastDay: text().notNull(),
    /** The day that it counts for: when the last of it was looked at, else the last one of the period. */
    countsOn: text().notNull(),
    /** The first visit on which somebody has looked at some of it. */
    visitId: text(),
    /** Who had to do it, if that is not whoever looks after the device now. */
    liableId: text(),
    /** Since then: the standards that nobody has looked at. Without any it is done. */
    skipped: text({ mode: 'json' }).notNull().$type<string[]>().default([]),
  },
  check => [
    uniqueIndex('due_check_period').on(check.deviceId, check.checkCycle, check.firstDay),
    index('due_check_last_day').on(check.deviceId, check.lastDay),
    index('due_check_counts').on(check.deviceId, check.countsOn),
    index('due_check_cycle').on(check.checkCycle, check.firstDay),
    index('due_check_liable').on(check.liableId, check.countsOn),
  ],
)

/** What a visit says of one thing, as it was then. */
export interface Seen {
  standardId: string
  /** 0: normal. 1: not. null: left out, although the rest of its cycle was looked at. */
  isNormal: 0 | 1 | null
  /** Of what is not normal. */
  description?: string
  imgList?: FileRecord[]
  faultId?: string
}

/**
 * Somebody has looked at a device, at one cycle or at several together. A device may be visited more than once a day.
 */
export const visits = sqliteTable(
  'device_visit',
  {
    id: text().primaryKey(),
    deviceId: text().notNull(),
    /** The day that it counts for: what was begun before midnight may arrive after it. */
    day: text().notNull(),
    checkTime: text().notNull(),
    checkUserId: text().notNull(),
    signatureUrl: words(),
    seen: text({ mode: 'json' }).notNull().$type<Seen[]>().default([]),
    /** How much of it is not normal. */
    faultNum: integer().notNull().default(0),
  },
  visit => [
    index('device_visit_time').on(visit.deviceId, visit.checkTime, visit.id),
    index('device_visit_day').on(visit.deviceId, visit.day),
  ],
)

/**
 * Something is wrong with one thing of a device, until somebody has put it right or, knowing of it, finds it
 * normal. Whoever finds it again before adds his words to the same fault.
 */
export const faults = sqliteTable(
  'fault',
  {
    id: text().primaryKey(),
    deviceId: text().notNull(),
    standardId: text().notNull(),
    /** Where, by whom and when it was first found. */
    visitId: text().notNull(),
    foundBy: text().notNull(),
    foundTime: text().notNull(),
    /** As it was last found. */
    description: words(),
    imgList: files(),
    isHandle: integer().notNull().default(0),
    handleBy: text(),
    handleByName: words(),
    handleTime: text(),
    handleResult: words(),
    handleImgList: files(),
  },
  fault => [index('fault_visit').on(fault.visitId), index('fault_open').on(fault.isHandle, fault.deviceId)],
)

/** How often a device is maintained. One for each device. */
export const maintainPlans = sqliteTable(
  'maintain_plan',
  {
    id: text().primaryKey(),
    deviceId: text().notNull(),
    maintainCycle: text().notNull().$type<Cycle>(),
    /** As it was when the plan was entered: the records tell what has been done since. */
    lastMaintainTime: text(),
    /** From this day on it is due. */
    dueDay: text().notNull(),
  },
  plan => [index('maintain_plan_device').on(plan.deviceId), index('maintain_plan_due').on(plan.dueDay)],
)

export const maintainRecords = sqliteTable(
  'maintain_record',
  {
    id: text().primaryKey(),
    deviceId: text().notNull(),
    maintainTime: text().notNull(),
    description: text().notNull(),
    imgList: files(),
    fileList: files(),
    maintainUserId: text().notNull(),
    createdTime: text().notNull(),
    updatedTime: text(),
  },
  record => [
    index('maintain_record_device').on(record.deviceId, record.maintainTime, record.id),
    index('maintain_record_user').on(record.maintainUserId),
  ],
)
