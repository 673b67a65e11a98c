import type { Envelope } from '../../../contract/core/endpoint'
import { $api, type Answer } from '../../core/api'
import { appInfo } from '../../platform/appInfo'

type Version = Envelope<Answer<'GET', '/version/seupdate'>>

/** What the page has asked before the app was there, see `index.html`. */
const page = globalThis as { versionAnswer?: Promise<Version | undefined> }
/** After that it is taken for lost. */
const VERSION_LIMIT = 10_000

/** Whether there is a newer version of the app. */
export async function newestVersion(): Promise<Version> {
  const early = await Promise.race([
    page.versionAnswer,
    new Promise<undefined>(lost => setTimeout(lost, VERSION_LIMIT)),
  ])
  // Whoever tries again wants to know it as it is now.
  page.versionAnswer = undefined
  if (early?.code === 0) return early
  return $api.get('/version/seupdate', {
    appid: appInfo.id,
    version: appInfo.version,
    imei: appInfo.imei,
    platformtype: appInfo.system,
    platform: '组员端',
  })
}
