import { sql } from 'drizzle-orm'
import { index, integer, primaryKey, sqliteTable, text } from 'drizzle-orm/sqlite-core'
import { words } from '../../core/columns'

/** The files and folders of the enterprise's drive. */
export const panFiles = sqliteTable(
  'pan_file',
  {
    id: text().primaryKey(),
    fileName: text().notNull(),
    extendName: words(),
    isDir: integer().notNull().default(0),
    /** The path of the folder that holds it. */
    filePath: text().notNull(),
    fileSize: integer().notNull().default(0),
    uploadTime: text().notNull(),
    /** The names of the stored file and of its small picture. */
    stored: words(),
    thumbnail: words(),
    /** What the keys of its links are made with. */
    secret: text()
      .notNull()
      .default(sql`(hex(randomblob(16)))`),
  },
  file => [index('pan_file_folder').on(file.filePath, file.fileName)],
)

export const panCollections = sqliteTable(
  'pan_collection',
  { userId: text().notNull(), userFileId: text().notNull() },
  collection => [primaryKey({ columns: [collection.userId, collection.userFileId] })],
)

/** What opens the drive, for as long as the session lasts for which it was given out. */
export const panTokens = sqliteTable('pan_token', {
  id: text().primaryKey(),
  sessionId: text().notNull(),
})
