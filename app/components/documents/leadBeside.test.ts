// @vitest-environment happy-dom
import { expect, test } from 'vitest'
import { BASE_URL } from '../../core/api'
import { leadBeside } from './leadBeside'

// A fragment that starts with "#/" is a page of the app and is kept; any other fragment, like an
// address that cannot be parsed, loses its href. A telephone link parses but is no web address, so
// it stays untouched.
test.each([
  ['https://mine.example/rules?a=1#b', 'https://mine.example/rules?a=1#b', '_blank'],
  ['/files/rules.pdf', `${BASE_URL}/files/rules.pdf`, '_blank'],
  ['#/pages/info/settings', `${BASE_URL}/#/pages/info/settings`, '_blank'],
  ['tel:110', 'tel:110', null],
  ['#part-2', null, null],
  ['http://', null, null],
])('a link to %s opens beside the app, or nothing', (address, href, target) => {
  const link = document.createElement('a')
  link.setAttribute('href', address)
  leadBeside(link)
  expect([link.getAttribute('href'), link.getAttribute('target')]).toEqual([href, target])
})
