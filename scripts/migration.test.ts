import { createHash } from 'node:crypto'
import { expect, test } from 'vitest'
import { changes } from '../server/core/changes'
import { readMigrations, schemaAfter } from '../server/core/schema'
import { declaredTables, schemaOfTables } from './declared'

test('the migrations lead to the tables that the features declare; if not: npm run migration', async () => {
  const declared = await schemaOfTables(await declaredTables())
  expect(changes(schemaAfter(readMigrations()), declared)).toEqual([])
})

/**
 * One for each migration, in their order. Once a file is on `main` its digest stays: databases have been through it, and
 * are refused when it has changed.
 */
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
  '350d959f71563c9a',
  'fe01760ba5b2230e',
]

test('every migration has its digest here, and those that databases have been through stay as they were', () => {
  const digests = readMigrations().map(sql => createHash('sha256').update(sql).digest('hex').slice(0, 16))
  expect(digests.slice(0, landed.length)).toEqual(landed)
  const missing = digests.slice(landed.length)
  expect(missing, `Enter at the end of \`landed\`: ${missing.map(digest => `'${digest}'`).join(', ')}`).toEqual([])
})
