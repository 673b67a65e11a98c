import { index, integer, sqliteTable, text } from 'drizzle-orm/sqlite-core'
import { files, words } from '../../core/columns'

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
    /** A `DeviceStatus`. */
    deviceStatus: integer().notNull().default(0),
    /** Its district, the team that looks after it, and who does so for the team. */
    orgId: text().notNull(),
    teamId: text().notNull(),
    liableId: text().notNull(),
    unit: words(),
    devicePerformance: words(),
    operationTime: words(),
    manufacturer: words(),
    factoryCode: words(),
    produceDate: words(),
    useSite: words(),
  },
  device => [
    index('device_org').on(device.orgId),
    index('device_team').on(device.teamId),
    index('device_liable').on(device.liableId),
  ],
)

/** What has to be looked at in each check of a device. */
export const checkStandards = sqliteTable(
  'check_standard',
  {
    id: text().primaryKey(),
    deviceId: text().notNull(),
    sort: integer().notNull(),
    checkBody: text().notNull(),
    checkStandard: words(),
    /** One of `checkCycles`. */
    checkCycle: text().notNull(),
  },
  standard => [index('check_standard_device').on(standard.deviceId, standard.sort)],
)

/** One check of a device in one period of its cycle. */
export const deviceChecks = sqliteTable(
  'device_check',
  {
    id: text().primaryKey(),
    deviceId: text().notNull(),
    checkCycle: text().notNull(),
    /** The first day of the period. */
    checkDate: text().notNull(),
    isChecked: integer().notNull().default(0),
    checkUserId: text(),
    actualCheckTime: text(),
    signatureUrl: words(),
  },
  check => [index('device_check_device').on(check.deviceId, check.checkCycle, check.checkDate)],
)

/** What is looked at in a check, and what became of it when it was not normal. */
export const deviceCheckItems = sqliteTable(
  'device_check_item',
  {
    id: text().primaryKey(),
    checkId: text().notNull(),
    standardId: text().notNull(),
    sort: integer().notNull(),
    checkBody: text().notNull(),
    checkStandard: words(),
    /** 0: normal. 1: not. */
    isNormal: integer(),
    /** What is not normal. */
    description: words(),
    imgList: files(),
    isHandle: integer().notNull().default(0),
    handleBy: text(),
    handleTime: text(),
    handleResult: words(),
    handleImgList: files(),
  },
  item => [
    index('device_check_item_check').on(item.checkId, item.sort),
    index('device_check_item_open').on(item.isNormal, item.isHandle),
    index('device_check_item_standard').on(item.standardId, item.isNormal),
  ],
)
