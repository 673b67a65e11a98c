/*
 * Checks that the field filters bring a phone number down to its eleven digits, whether it is
 * pasted in groups, with a country code or between invisible direction marks, or typed sign by
 * sign.
 */
import { expect, test } from 'vitest'
import { asAccount, asCode, asPhone } from './fields'

const PHONE = '13800138000'

test.each(['138 0013 8000', '+86 138-0013-8000', '8613800138000', '0086 13800138000', '\u202d138 0013 8000\u202c'])(
  'a phone number that is pasted as "%s" is whole',
  typed => expect([asPhone('')(typed), asAccount('')(typed)]).toEqual([PHONE, PHONE]),
)

test('a number is typed with its country, too, and one digit too many changes nothing', () => {
  // Types as a real field does: what the filter made of the last key is both its `before` and the
  // start of the next text.
  const type = (text: string, field: typeof asPhone) =>
    [...text].reduce((before, sign) => field(before)(before + sign), '')
  for (const field of [asPhone, asAccount])
    expect([type(`+86${PHONE}`, field), type(`${PHONE}9`, field)]).toEqual([PHONE, PHONE])
  expect([type('A-1001', asAccount), asCode('123 456')]).toEqual(['A-1001', '123456'])
})
