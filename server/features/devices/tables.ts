import { index, integer, sqliteTable, text } from 'drizzle-orm/sqlite-core'
import type { FileRecord } from '../../../contract/core/schema'
import { files, words } from '../../core/columns'
import type { Cycle } from './calendar'

/** A document of a device. */
export type DeviceFile = FileRecord & { bytes?: number; createdTime?: string }
const documents = () => text({ mode: 'json' }).notNull().$type<DeviceFile[]>().default([])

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
    /** The newest check that was done, and when. */
    lastCheckId: words(),
    lastCheckTime: words(),
  },
  device => [
    index('device_org').on(device.orgId),
    index('device_team').on(device.teamId, device.deviceCode),
    index('device_liable').on(device.liableId),
    index('device_last_check').on(device.lastCheckTime),
  ],
)

/** What has to be looked at in each check of a device. Its id and texts stay as they are: finished checks refer to them. */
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
 * The check of a device in one period of a cycle. It is there from the first day of the period on;
 * one that is not done by the last day was missed. Whatever has no fault and was not skipped is normal.
 */
export const spotChecks = sqliteTable(
  'spot_check',
  {
    id: text().primaryKey(),
    deviceId: text().notNull(),
    checkCycle: text().notNull().$type<Cycle>(),
    firstDay: text().notNull(),
    lastDay: text().notNull(),
    /** The day that it counts for: when it was done, else the last one of the period. */
    countsOn: text().notNull(),
    isChecked: integer().notNull().default(0),
    checkUserId: text(),
    /** The same for all checks that were handed in together. */
    actualCheckTime: text(),
    signatureUrl: words(),
    faultNum: integer().notNull().default(0),
    /** The standards that nobody looked at although the check is done. */
    skipped: text({ mode: 'json' }).notNull().$type<string[]>().default([]),
  },
  check => [
    index('spot_check_due').on(check.deviceId, check.lastDay),
    index('spot_check_counts').on(check.deviceId, check.countsOn),
    index('spot_check_visit').on(check.deviceId, check.actualCheckTime, check.id),
    index('spot_check_cycle').on(check.checkCycle, check.firstDay),
  ],
)

/** What a check has found to be wrong, and how it was put right. */
export const faults = sqliteTable(
  'device_fault',
  {
    id: text().primaryKey(),
    checkId: text().notNull(),
    deviceId: text().notNull(),
    standardId: text().notNull(),
    description: words(),
    imgList: files(),
    /** 1 until it is handled, or until somebody looks at the same thing again. */
    isOpen: integer().notNull().default(1),
    isHandle: integer().notNull().default(0),
    handleBy: text(),
    handleByName: words(),
    handleTime: text(),
    handleResult: words(),
    handleImgList: files(),
  },
  fault => [index('device_fault_check').on(fault.checkId), index('device_fault_open').on(fault.isOpen, fault.deviceId)],
)

/** How often a device is maintained. One for each device. */
export const maintainPlans = sqliteTable(
  'maintain_plan',
  {
    id: text().primaryKey(),
    deviceId: text().notNull(),
    maintainCycle: text().notNull().$type<Cycle>(),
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
