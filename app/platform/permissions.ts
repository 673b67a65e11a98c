import { isShell } from './appInfo'
import { ask, toast } from './feedback'

/** What has been forbidden once can be allowed only in the phone's settings. */
export async function offerSettings(message: string): Promise<void> {
  if (!(await ask(message, { title: '', confirm: '设置' }))) return
  if (!isShell) return toast('请在浏览器的网站设置中允许使用')
  const { Phone } = await import('./ownPlugin')
  await Phone.openSettings()
}
