import { quit } from './appInfo'
import { download, handOver } from './download'
import { storage } from './storage'
import { whenSeen } from './whenSeen'

/**
 * On an open line anybody could put another package in its place. What the own server sends is trusted as its answers
 * are.
 */
const mayInstall = (address: string) =>
  /^https:\/\//i.test(address) || (/^http:\/\//i.test(address) && new URL(address).origin === originOfServer())

const originOfServer = () => new URL(storage.get('apphost') || location.origin).origin

/** Hands a newer version to the phone's installer, for which the app has to be closed. */
export async function installPackage(address: string, onProgress: (part: number) => void): Promise<void> {
  if (!mayInstall(address)) throw new Error(`not installed from an open line: ${address}`)
  const file = await download(address, onProgress)
  await whenSeen()
  await handOver(file, 'application/vnd.android.package-archive')
  await quit()
}
