const signs: Record<string, string> = { '&lt;': '<', '&gt;': '>', '&quot;': '"', '&#39;': "'" }

const isTag = (name?: string) => !!name && !(document.createElement(name) instanceof HTMLUnknownElement)

/** A "<", with the tag if it begins one. */
const START = /<(?:\/?([a-z][a-z0-9]*)(?:\s[^<>]*)?\/?>)?/gi

/** Only the words: also those between a "<" and a ">" that people have typed. */
export const withoutTags = (text: string): string =>
  text.replace(START, (start, name?: string) => (isTag(name) ? '' : start))

/**
 * Markup whose signs are escaped, and into which people have typed: "<" begins a tag only where a known one stands
 * whole.
 */
export const decoded = (text: string): string =>
  text
    .replace(/&(?!#?\w+;)/g, '&amp;')
    .replace(/&(?:lt|gt|quot|#39);/g, sign => signs[sign]!)
    .replace(START, (start, name?: string) => (isTag(name) ? start : `&lt;${start.slice(1)}`))
    .replace(/\r?\n/g, '<br/>')
    // A text begins with its drawing.
    .replace('<img', '<img style="width:100%"')
