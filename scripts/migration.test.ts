import { expect, test } from 'vitest'
import { changes } from '../server/core/changes'
import { readMigrations, schemaAfter } from '../server/core/schema'
import { declaredTables, schemaOfTables } from './declared'

test('the migrations lead to the tables that the features declare; if not: npm run migration', async () => {
  const declared = await schemaOfTables(await declaredTables())
  expect(changes(schemaAfter(readMigrations()), declared)).toEqual([])
})
