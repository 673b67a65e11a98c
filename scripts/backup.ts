import {
  copyFileSync,
  existsSync,
  fsyncSync,
  mkdirSync,
  openSync,
  readdirSync,
  renameSync,
  rmSync,
  statSync,
} from 'node:fs'
import { join, resolve } from 'node:path'
import Database from 'libsql'
import { databaseFile } from '../server/core/obstacles'
import { ownerOnly } from '../server/core/ownerOnly'
import { dataFolder } from '../server/core/settings'

/** Copies database and uploads while the server goes on. A folder that holds an older backup gets what is new. */
function backUp(to: string): void {
  ownerOnly(to)
  mkdirSync(to, { recursive: true })
  const copy = join(to, 'teams.new.db')
  rmSync(copy, { force: true })
  new Database(databaseFile).prepare('VACUUM INTO ?').run(copy)
  fsyncSync(openSync(copy, 'r+'))

  // After the database, so that every file is there of which it knows.
  for (const folder of ['files', 'drive']) copyNew(join(dataFolder, folder), join(to, folder))
  renameSync(copy, join(to, 'teams.db'))
}

const sizeOf = (path: string) => statSync(path, { throwIfNoEntry: false })?.size

/** Stored files never change: one that is there in its full size is the same. */
function copyNew(from: string, to: string): void {
  mkdirSync(to, { recursive: true })
  for (const name of existsSync(from) ? readdirSync(from) : [])
    if (sizeOf(join(from, name)) !== sizeOf(join(to, name))) copyFileSync(join(from, name), join(to, name))
}

const [folder] = process.argv.slice(2)
const to = resolve(folder ?? '')
const refusal = !folder
  ? '请指定备份文件夹，例如：npm run backup -- /mnt/backup'
  : !existsSync(databaseFile)
    ? `没有数据库：${databaseFile}\n请用 DATA_DIR 指定服务器的数据文件夹。`
    : // Every server makes this folder where it runs. What it has stored there is no older backup.
      existsSync(join(to, 'arriving'))
      ? `${to} 是服务器的数据文件夹，请指定另一个备份文件夹。`
      : undefined
if (refusal) {
  console.error(refusal)
  process.exit(1)
}
try {
  backUp(to)
} catch (error) {
  console.error(`备份未完成：${to}\n请检查文件夹的权限和磁盘空间。\n${(error as Error).message}`)
  process.exit(1)
}
console.log(`已备份到 ${to}`)
