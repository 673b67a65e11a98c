import { and, asc, desc, eq, inArray, or, sql } from 'drizzle-orm'
import type { drive, PanFile } from '../../../contract/drive/endpoints'
import { db } from '../../core/database'
import { setMark } from '../../core/marks'
import { must } from '../../core/refusal'
import { findRow } from '../../core/rows'
import { contains } from '../../core/search'
import type { Handlers, Me } from '../../core/session'
import { mustHold, openDrive } from './access'
import { keyFor, sharedKey } from './links'
import { markMatch } from './marking'
import { panCollections, panFiles } from './tables'

function shown(rows: (typeof panFiles.$inferSelect)[], me: Me): PanFile[] {
  const ids = rows.map(({ id }) => id)
  const collected = db
    .select({ id: panCollections.userFileId })
    .from(panCollections)
    .where(and(eq(panCollections.userId, me.id), inArray(panCollections.userFileId, ids)))
    .all()
  return rows.map(file => ({
    ...file,
    userFileId: file.id,
    shareBatchNum: file.isDir ? null : keyFor(file, me.id),
    isCollection: collected.some(({ id }) => id === file.id) ? 1 : null,
    extractionCode: null,
  }))
}

const foldersFirst = [desc(panFiles.isDir), asc(panFiles.fileName), asc(panFiles.id)]

export const driveHandlers: Handlers<typeof drive> = {
  'GET /user/login': (_, _me, { token }) => ({ token: openDrive(token) }),

  'GET /user/checkuserlogininfo': (_, { token }) => void mustHold(token),

  'GET /panFile/getfilelist'({ currentPage, pageCount, filePath }, { token }) {
    const me = mustHold(token)
    const rows = db
      .select()
      .from(panFiles)
      .where(eq(panFiles.filePath, filePath))
      .orderBy(...foldersFirst)
      .limit(pageCount)
      .offset(Math.max(0, currentPage - 1) * pageCount)
      .all()
    return { list: shown(rows, me) }
  },

  'GET /panFile/search'({ pageCount, filePath, fileName }, { token }) {
    const me = mustHold(token)
    const below = `${filePath}/`
    const rows = db
      .select()
      .from(panFiles)
      .where(
        and(
          contains(fileName, panFiles.fileName),
          or(eq(panFiles.filePath, filePath), sql`substr(${panFiles.filePath}, 1, ${below.length}) = ${below}`),
        ),
      )
      .orderBy(...foldersFirst)
      .limit(pageCount)
      .all()
    return shown(rows, me).map(file => ({ ...file, highLight: { fileName: [markMatch(file.fileName, fileName)] } }))
  },

  'GET /panFile/share'({ userFileId }, { token }) {
    const me = mustHold(token)
    return { shareBatchNum: sharedKey(must(findRow(panFiles, userFileId), '文件不存在'), me.id) }
  },

  'POST /panFile/changeCollection'({ userFileId, isOn }, { token }) {
    const me = mustHold(token)
    must(findRow(panFiles, userFileId), '文件不存在')
    const mine = and(eq(panCollections.userId, me.id), eq(panCollections.userFileId, userFileId))
    setMark(panCollections, mine, { userId: me.id, userFileId }, isOn)
  },
}
