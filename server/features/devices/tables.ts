import { index, integer, sqliteTable, text } from 'drizzle-orm/sqlite-core'
import type { FileRecord } from '../../../contract/core/schema'

const words = () => text().notNull().default('')
const pictures = () => text({ mode: 'json' }).notNull().$type<FileRecord[]>().default([])

export const devices = sqliteTable('device', {
  id: text().primaryKey(),
  deviceCode: text().notNull(),
  deviceName: text().notNull(),
  specsModel: words(),
  /** The team that looks after it, and who does so for the team. */
  orgId: text().notNull(),
  liableId: text().notNull(),
  /** A `DeviceStatus`. */
  status: integer().notNull().default(0),
}, device => [index('device_org').on(device.orgId), index('device_liable').on(device.liableId)])

/** One check of a device in one period of its cycle. */
export const deviceChecks = sqliteTable('device_check', {
  id: text().primaryKey(),
  deviceId: text().notNull(),
  checkCycle: text().notNull(),
  checkDate: text().notNull(),
  isChecked: integer().notNull().default(0),
  checkUserId: text(),
  actualCheckTime: text(),
}, check => [index('device_check_device').on(check.deviceId, check.checkCycle, check.checkDate)])

/** What is looked at in a check, and what became of it when it was not normal. */
export const deviceCheckItems = sqliteTable('device_check_item', {
  id: text().primaryKey(),
  checkId: text().notNull(),
  sort: integer().notNull(),
  checkBody: text().notNull(),
  checkStandard: words(),
  /** 0: normal. 1: not. */
  isNormal: integer(),
  checkResult: words(),
  imgList: pictures(),
  isHandle: integer().notNull().default(0),
  handleBy: text(),
  handleTime: text(),
  handleResult: words(),
  handleImgList: pictures(),
}, item => [index('device_check_item_check').on(item.checkId, item.sort), index('device_check_item_open').on(item.isNormal, item.isHandle)])
