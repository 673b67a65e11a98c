/*
 * Checks for each setting which values pass and which are refused with a message that names both
 * setting and value.
 */
import { expect, test } from 'vitest'
import { checkSettings } from './checkSettings'

test.each([
  ['PORT', ['', '1', '65535'], ['65536', '80a', '-1']],
  ['DAILY_UPLOADS', ['0', '2000', '0.5'], ['-1', '2GB']],
  ['DISK_RESERVE', ['0', '2000'], ['-1', 'all']],
  [
    'PUBLIC_URL',
    ['http://10.0.0.8:8080', 'https://teams.example.com/'],
    ['teams.example.com', '10.0.0.8:8080', 'https://', 'ftp://a'],
  ],
  ['TIME_ZONE', ['Asia/Shanghai', 'UTC'], ['Asia/Shangai', '+08:00']],
  [
    'TRUSTED_PROXY',
    ['127.0.0.1', '10.0.0.0/8, ::1', '2001:db8::/128'],
    ['proxy', '10.0.0.0/33', '10.0.0.0/8/8', '127.0.0.1,', '10.0.0.0/a', '::1/129'],
  ],
])('%s is checked before the server starts', (name, right, wrong) => {
  // One row tries several values, so each is also handed to expect as its message: a failure then
  // tells which one it was.
  for (const value of right) expect(() => checkSettings({ [name]: value }), value).not.toThrow()
  for (const value of wrong) expect(() => checkSettings({ [name]: value }), value).toThrow(`${name}=${value} 无效`)
})
