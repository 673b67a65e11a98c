// @vitest-environment happy-dom
import { expect, test } from 'vitest'
import { fileNameOf } from './download'
import { installPackage } from './installPackage'

// The escaped slashes are decoded only after the path is split, so `../../app.db` is one part: its
// leading dots become one `_`, each slash another, and the two inner dots stay.
test.each([
  ['https://mine.example/files/报表 1.pdf', '报表_1.pdf'],
  ['https://mine.example/files/..%2F..%2Fapp.db', '__.._app.db'],
  ['https://mine.example/files/.hidden', '_hidden'],
  ['https://mine.example/', 'file'],
])('%s is kept under a name that leads nowhere else', (address, name) => {
  expect(fileNameOf(address)).toBe(name)
})

test('no package is installed that came over an open line from elsewhere', async () => {
  await expect(installPackage('http://elsewhere.example/app.apk', () => undefined)).rejects.toThrow('open line')
})
