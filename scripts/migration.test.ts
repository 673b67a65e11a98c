import { createHash } from 'node:crypto'
import { expect, test } from 'vitest'
import { changes } from '../server/core/changes'
import { readMigrations, schemaAfter } from '../server/core/schema'
import { declaredTables, schemaOfTables } from './declared'

test('the migrations lead to the tables that the features declare; if not: npm run migration', async () => {
  const declared = await schemaOfTables(await declaredTables())
  expect(changes(schemaAfter(readMigrations()), declared)).toEqual([])
})

/** Of the migrations that are on `main`. Databases have been through them, and are refused once one has changed. */
const landed = [
  '55458830a977f352',
  '3ea3997d09119302',
  'dfa8a4fa1f3047b2',
  '301f4af8c5351102',
  '9ad5bb1b812897e5',
  'dd8e35c320a21924',
  '1f3f99637f02814d',
  'fe4599ceb251d8a0',
  '2b344d2188440c86',
  '079589f4b9fa1160',
  '2711687be118f739',
  '40f01175b217448e',
  'd2b5a195f9260354',
  '1298254fb5866f89',
  'ef0581c0d5d6a2ef',
]

test('what databases in use have been through stays as it was', () => {
  const digests = readMigrations().map(sql => createHash('sha256').update(sql).digest('hex').slice(0, 16))
  expect(digests.slice(0, landed.length)).toEqual(landed)
})
