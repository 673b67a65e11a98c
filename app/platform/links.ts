import { appInfo } from './appInfo'

/** A link such as `com.korvane.teams://pages/info/settings` names a page. Whatever is none opens nothing. */
function follow(url: string): void {
  const scheme = `${appInfo.id}://`
  if (url.startsWith(scheme)) location.hash = `#/${url.slice(scheme.length).replace(/^\/+/, '')}`
}

/** Links that other apps hand to this one, the one that started it included: that one not again after a reload. */
export async function followLinks(): Promise<void> {
  const { App } = await import('@capacitor/app')
  const start = location.hash ? undefined : await App.getLaunchUrl()
  if (start) follow(start.url)
  await App.addListener('appUrlOpen', ({ url }) => follow(url))
}
