/*
 * Checks that the whole address has to match: a file path inside the query of another address, or
 * after two bare slashes, yields nothing, and neither does a step up out of the folder.
 */
import { expect, test } from 'vitest'
import { ownFile } from './ownFile'

test.each([
  ['https://teams.example/files/k1.docx', '/files/k1.docx'],
  ['/files/k1.pdf', '/files/k1.pdf'],
  ['https://other.example/report.pdf', undefined],
  ['https://other.example/x?/files/k1.pdf', undefined],
  ['//other.example/files/k1.pdf', undefined],
  ['/files/../login', undefined],
  ['javascript:alert(1)', undefined],
  [null, undefined],
])('%s', (address, path) => {
  expect(ownFile(address)).toBe(path)
})
