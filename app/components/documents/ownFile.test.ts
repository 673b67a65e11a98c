/*
 * Checks which addresses ownFile takes for stored files, giving back their path as written, and
 * which of those isPreviewed finds a viewer for.
 */
import { expect, test } from 'vitest'
import { isPreviewed, ownFile } from './ownFile'

// The host is ignored if the path itself starts with /files/. Refused are a host without a scheme,
// a name that begins with a dot, plain or encoded, and a backslash.
test.each([
  ['https://teams.example/files/k1.docx', '/files/k1.docx'],
  ['/files/k1.pdf', '/files/k1.pdf'],
  ['/files/煤矿安全规程（2026版）.pdf', '/files/煤矿安全规程（2026版）.pdf'],
  ['/files/%E8%A7%84%E7%A8%8B.pdf', '/files/%E8%A7%84%E7%A8%8B.pdf'],
  ['https://other.example/report.pdf', undefined],
  ['https://other.example/x?/files/k1.pdf', undefined],
  ['//other.example/files/k1.pdf', undefined],
  ['/files/../login', undefined],
  ['/files/%2E%2E/login', undefined],
  ['/files/a\\..\\login', undefined],
  ['javascript:alert(1)', undefined],
  [null, undefined],
])('%s', (address, path) => {
  expect(ownFile(address)).toBe(path)
})

// Both conditions count: the last address ends in pdf but is no stored file.
test.each([
  ['https://teams.example/files/k1.DOCX', true],
  ['https://teams.example/files/k1.xls', true],
  ['https://teams.example/files/k1.pptx', false],
  ['https://teams.example/files/k1.doc', false],
  ['https://teams.example/files/k1.png', false],
  ['https://other.example/k1.pdf', false],
])('there is a preview of %s: %s', (address, has) => {
  expect(isPreviewed(address)).toBe(has)
})
