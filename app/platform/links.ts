import { appInfo } from './appInfo'

/** A link such as `com.korvane.teams://pages/info/settings` names a page. Whatever is none opens nothing. */
function pageOf(url: string): string | undefined {
  const scheme = `${appInfo.id}://`
  return url.startsWith(scheme) ? `#/${url.slice(scheme.length).replace(/^\/+/, '')}` : undefined
}

/** Links that other apps hand to this one, the one that started it included: that one not again after a reload. */
export async function followLinks(): Promise<void> {
  const { App } = await import('@capacitor/app')
  const start = location.hash ? undefined : await App.getLaunchUrl()
  const first = start && pageOf(start.url)
  // In place of the address that the app starts with: the back key would end up there, where no page is.
  if (first) history.replaceState(null, '', first)
  let followed = start?.url
  await App.addListener('appUrlOpen', ({ url }) => {
    // The phone hands over the link that started the app once more, as soon as somebody listens.
    const isFollowed = url === followed
    followed = undefined
    if (isFollowed) return
    const page = pageOf(url)
    if (page) location.hash = page
  })
}
