/*
 * Defines the tables behind albums, stories, likes and personal achievements. Rows refer to each
 * other by plain text ids without foreign keys, so the database neither checks a reference nor
 * removes dependent rows; the handlers do both. Days and times are stored as text and compared as
 * text, which needs one fixed format with the year first.
 */
import { index, integer, primaryKey, real, sqliteTable, text } from 'drizzle-orm/sqlite-core'
import type { MediaFile } from '../../../contract/teamLife/endpoints'
import { items, words } from '../../core/columns'

/** What a unit stands for. */
export const teamCultures = sqliteTable('team_culture', {
  orgId: text().primaryKey(),
  teamEmblem: words(),
  teamIdea: words(),
  teamGoal: words(),
})

/**
 * Views are counted by adding 1 inside the update itself, so two readers at once both count. The
 * index serves the filter by creator.
 */
export const albums = sqliteTable(
  'album',
  {
    id: text().primaryKey(),
    title: text().notNull(),
    introduction: words(),
    /** Its cover. */
    mapUrl: text().notNull(),
    beginTime: text().notNull(),
    endTime: text().notNull(),
    createdTime: text().notNull(),
    createdBy: text().notNull(),
    browseTimes: integer().notNull().default(0),
  },
  album => [index('album_creator').on(album.createdBy)],
)

/** What one user has put into an album in one go: pictures, or a video. */
export const moments = sqliteTable(
  'moment',
  {
    id: text().primaryKey(),
    albumId: text().notNull(),
    createdBy: text().notNull(),
    createdTime: text().notNull(),
    files: text({ mode: 'json' }).notNull().$type<MediaFile[]>(),
    cover: words(),
  },
  moment => [index('moment_album').on(moment.albumId), index('moment_creator').on(moment.createdBy)],
)

/**
 * Its id is what a like of a story points to, in the table that moments use as well.
 */
export const manuscripts = sqliteTable('manuscript', {
  id: text().primaryKey(),
  name: text().notNull(),
  publishTime: text().notNull(),
  orgId: text().notNull(),
  author: words(),
  source: integer().notNull(),
  type: integer().notNull(),
  videoUrl: words(),
  manuscriptUrl: words(),
})

/** Who likes which moment or manuscript, once. */
export const likes = sqliteTable(
  'team_like',
  {
    sourceId: text().notNull(),
    userId: text().notNull(),
    createdTime: text().notNull(),
  },
  like => [primaryKey({ columns: [like.sourceId, like.userId] })],
)

/**
 * The index starts with the user and goes on with the day, matching the one query by person and
 * period that lists these records.
 */
export const innovations = sqliteTable(
  'innovation',
  {
    id: text().primaryKey(),
    userId: text().notNull(),
    orgId: text().notNull(),
    participants: words(),
    reportTime: text().notNull(),
    /** Values of the dictionaries `sys_Innovation_ category` and `sys_Awards`. */
    innovateCategory: words(),
    awards: words(),
    effectiveMoney: real().notNull().default(0),
    description: words(),
    mapList: items<{ filePath: string }>('filePath'),
    fileList: items<{ filePath: string; fileName: string }>('filePath'),
  },
  innovation => [index('innovation_user').on(innovation.userId, innovation.reportTime)],
)

/**
 * Read by person and period, newest award first, which the index follows.
 */
export const honours = sqliteTable(
  'honour',
  {
    id: text().primaryKey(),
    userId: text().notNull(),
    awardTime: text().notNull(),
    honorName: text().notNull(),
    /** A value of the dictionary `sys_honor_level`. */
    honorLevel: words(),
  },
  honour => [index('honour_user').on(honour.userId, honour.awardTime)],
)
