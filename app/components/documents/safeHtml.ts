import purifier from 'dompurify'
import { BASE_URL } from '../../core/api'
import { leadBeside } from './leadBeside'

const { origin } = new URL(BASE_URL)

/** Where a picture or video lies in this system, whatever host a stored text names. Nothing for those of others. */
function ownAddress(address: string): string | undefined {
  if (/^data:/i.test(address)) return address
  try {
    const meant = new URL(address, BASE_URL)
    if (meant.origin === origin) return meant.href
    return /^\/(files|static)\//.test(meant.pathname) ? BASE_URL + meant.pathname : undefined
  } catch {
    return undefined
  }
}

/** What shows something as soon as it is there. */
const shows = ['src', 'poster', 'background']

purifier.addHook('afterSanitizeAttributes', element => {
  leadBeside(element)
  for (const name of shows) {
    const address = element.getAttribute(name)
    if (address === null) continue
    const own = ownAddress(address)
    if (own) element.setAttribute(name, own)
    else element.removeAttribute(name)
  }
  // Styles load nothing, not by a detour over a variable either.
  const { style } = element as HTMLElement
  for (const name of Array.from(style ?? []))
    if (name.startsWith('--') || /url\(|image|src\(/i.test(style.getPropertyValue(name))) style.removeProperty(name)
})

export const safeHtml = (html: string): string =>
  purifier.sanitize(html, {
    USE_PROFILES: { html: true, mathMl: true },
    FORBID_TAGS: ['style', 'form', 'input'],
    FORBID_ATTR: ['id', 'class', 'srcset'],
  })
