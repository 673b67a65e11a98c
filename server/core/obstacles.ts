import { accessSync, constants, existsSync, mkdirSync, readdirSync, statSync } from 'node:fs'
import { join } from 'node:path'
import { dataFolder } from './settings'

export const databaseFile = join(dataFolder, 'teams.db')

/** Why the server does not start, in words for whoever runs it. */
export class Obstacle extends Error {}

const hasFiles = (name: string) => existsSync(join(dataFolder, name)) && readdirSync(join(dataFolder, name)).length > 0

/** Before a database is opened, which would make an empty one. */
export function checkFolder(): void {
  try {
    mkdirSync(dataFolder, { recursive: true })
    for (const path of [dataFolder, databaseFile].filter(existsSync)) accessSync(path, constants.R_OK | constants.W_OK)
  } catch (error) {
    throw new Obstacle(`数据文件夹无法写入：${dataFolder}
请检查文件夹的权限、磁盘是否只读，或用 DATA_DIR 指定另一个文件夹。
${(error as Error).message}`)
  }
  const isNew = !existsSync(databaseFile) || !statSync(databaseFile).size
  if (isNew && ['files', 'drive'].some(hasFiles))
    throw new Obstacle(`数据文件夹中有上传的文件，却没有数据库：${databaseFile}
请检查 DATA_DIR 是否正确、磁盘是否已挂载。数据库丢失时，请按 README.md 从备份恢复。
如果要重新开始，请先移走整个文件夹。`)
}

const damaged = `数据库已损坏：${databaseFile}
请先保留整个文件夹的副本，再按 README.md 从备份恢复。`
const full = `磁盘已满，服务器无法启动：${dataFolder}
请先清理磁盘空间。`
const words: Record<string, string> = {
  SQLITE_CORRUPT: damaged,
  SQLITE_NOTADB: damaged,
  SQLITE_FULL: full,
  ENOSPC: full,
}

/** What is behind an error: a query that fails wraps the reason of the database. */
export function errorCodeOf(error: unknown): string {
  const { code, cause } = error as { code?: string; cause?: unknown }
  return code ?? (cause ? errorCodeOf(cause) : '')
}

/** What to tell whoever has started the server. What nobody has foreseen is shown as it is. */
export const whyNot = (error: unknown): unknown =>
  error instanceof Obstacle ? error.message : (words[errorCodeOf(error)] ?? error)
