import { sql } from 'drizzle-orm'
import { index, integer, primaryKey, sqliteTable, text } from 'drizzle-orm/sqlite-core'
import { words } from '../../core/columns'

/** A unit of the enterprise: 中心 > 车间 (a district, spoken of as 区队) > 班组 (a team). */
export const orgs = sqliteTable(
  'org',
  {
    id: text().primaryKey(),
    label: text().notNull(),
    parentId: text(),
    organizationLevel: text().notNull().$type<'中心' | '车间' | '班组'>(),
    sort: integer().notNull().default(0),
    /** 1: works with schedules, of the shift system `scheduleId`. */
    isSchedule: integer().notNull().default(0),
    scheduleId: text(),
  },
  org => [index('org_parent').on(org.parentId)],
)

export const users = sqliteTable(
  'user',
  {
    id: text().primaryKey(),
    name: text().notNull(),
    jobNumber: text().notNull(),
    contactInfo: words(),
    password: text().notNull(),
    role: integer().notNull().$type<1 | 2 | 3>(),
    orgId: text().notNull(),
    avatar: words(),
    signature: words(),
    signatureUrl: words(),
    gender: words(),
    birthDate: words(),
    /** A value of the dictionary `sys_postType`. */
    post: words(),
    isDisabled: integer().notNull().default(0),
  },
  user => [
    // As people log in with it: a1001 is A1001.
    index('user_login').on(sql`upper(${user.jobNumber})`),
    index('user_job_number').on(user.jobNumber),
    index('user_contact_info').on(user.contactInfo),
    index('user_org').on(user.orgId, user.role),
  ],
)

/**
 * Where somebody belonged before, with the last day on which he did. Empty while he belonged nowhere: before he came, and
 * while his account was cancelled. The database writes it by itself, see `stays.ts`.
 */
export const stays = sqliteTable(
  'stay',
  { userId: text().notNull(), orgId: text().notNull(), lastDay: text().notNull() },
  stay => [primaryKey({ columns: [stay.userId, stay.lastDay] }), index('stay_org').on(stay.orgId, stay.lastDay)],
)

/** Who has signed with which drawing. */
export const signatures = sqliteTable('signature', { url: text().primaryKey(), userId: text().notNull() })

export const dictItems = sqliteTable(
  'dict_item',
  {
    id: text().primaryKey(),
    dictKey: text().notNull(),
    value: text().notNull(),
    label: text().notNull(),
    sort: integer().notNull().default(0),
  },
  item => [index('dict_item_key').on(item.dictKey, item.sort)],
)
