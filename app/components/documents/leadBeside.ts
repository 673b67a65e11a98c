import { BASE_URL } from '../../core/api'
import { isWebAddress } from '../../platform/openAddress'

/** Links open beside the app: in its place they would end whatever is typed or counted in it. */
export function leadBeside(link: Element): void {
  const address = link.getAttribute('href')
  if (address === null) return
  // Of a text no place has a name, and the app would take it for one of its pages.
  if (/^#(?!\/)/.test(address)) return link.removeAttribute('href')
  try {
    const { href } = new URL(address, BASE_URL)
    if (isWebAddress(href))
      Object.entries({ href, target: '_blank', rel: 'noopener' }).forEach(entry => link.setAttribute(...entry))
  } catch {
    link.removeAttribute('href')
  }
}
