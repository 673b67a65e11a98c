import { join } from 'node:path'
import type { FastifyInstance, FastifyReply } from 'fastify'
import { findRow } from '../../core/rows'
import { dataFolder } from '../../core/settings'
import { holderOf } from './access'
import { isOpenedBy } from './links'
import { panFiles } from './tables'

export const driveFolder = join(dataFolder, 'drive')

interface Wanted {
  userFileId?: string
  isMin?: string
  shareBatchNum?: string
  token?: string
}

/** Stored files have addresses for pictures, players and other apps, which send no headers. */
export function driveRoutes(server: FastifyInstance): void {
  const send = (
    reply: FastifyReply,
    { userFileId = '', isMin, shareBatchNum = '', token = '' }: Wanted,
    asFile: boolean,
  ) => {
    const file = findRow(panFiles, String(userFileId))
    const name = isMin === 'true' && file?.thumbnail ? file.thumbnail : file?.stored
    if (!file || !name || !(isOpenedBy(file, String(shareBatchNum)) || holderOf(String(token))))
      return reply.status(404).send('文件不存在或链接已失效')
    const title = encodeURIComponent(`${file.fileName}.${file.extendName}`)
    void reply.header('content-disposition', `${asFile ? 'attachment' : 'inline'}; filename*=UTF-8''${title}`)
    void reply.header('x-content-type-options', 'nosniff').header('referrer-policy', 'no-referrer')
    return reply.sendFile(name, driveFolder, { maxAge: '1d', immutable: false })
  }
  server.get<{ Querystring: Wanted }>('/filetransfer/preview', ({ query }, reply) => send(reply, query, false))
  server.get<{ Querystring: Wanted }>('/filetransfer/downloadfile', ({ query }, reply) => send(reply, query, true))
}
