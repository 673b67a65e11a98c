// @vitest-environment happy-dom
import { expect, test } from 'vitest'
import { createApp } from 'vue'
import CodeText from './CodeText.vue'

// Breaks come after a hyphen, a slash or ×, yet a date stays whole: two joined dates break just
// once, between them. The number 0 is a text, not a missing one.
test.each([
  ['MSGLW-500/22×2400', 'MSGLW-|500/|22×|2400'],
  ['GB-12A', 'GB-|12A'],
  ['2026-12-24 08:00', '2026-12-24 08:00'],
  ['2026-12-23-2027-01-08', '2026-12-23-|2027-01-08'],
  [0, '0'],
  [undefined, ''],
])('%s breaks only between its figures', (text, pieces) => {
  const root = document.createElement('p')
  createApp(CodeText, { text }).mount(root)
  // A `wbr` has no text of its own, so `textContent` would not show where it stands.
  root.querySelectorAll('wbr').forEach(place => place.replaceWith('|'))
  expect(root.textContent).toBe(pieces)
})
