// @vitest-environment happy-dom
import { afterEach, expect, test, vi } from 'vitest'
import { openAddress } from './openAddress'

const open = vi.spyOn(window, 'open').mockReturnValue(null)
// Forgets the calls but keeps the null answer; a call left from the test before would fail the
// ones below.
afterEach(() => open.mockClear())

test('a web address opens outside, without a way back into the app', () => {
  openAddress('https://mine.example/app')
  expect(open).toHaveBeenCalledWith('https://mine.example/app', '_blank', 'noopener')
})

test.each([
  '',
  'javascript:alert(1)',
  ' javascript:alert("http://")',
  'file:///etc/hosts',
  'tel:110',
  'data:text/html,http://a',
])('%j opens nothing', address => {
  openAddress(address)
  expect(open).not.toHaveBeenCalled()
})
