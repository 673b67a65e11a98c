/*
 * Runs the shared database client against a small table of its own, first for reading single rows
 * through reused statements, then for transactions that fail before or after their commit. The
 * second test builds on the rows left by the first.
 */
import { eq } from 'drizzle-orm'
import { integer, sqliteTable, text } from 'drizzle-orm/sqlite-core'
import { expect, test, vi } from 'vitest'
import { afterCommit, client, db, transaction } from './database'

client.exec("CREATE TABLE note (id integer PRIMARY KEY, words text); INSERT INTO note VALUES (1, 'a'), (2, 'b')")
const notes = sqliteTable('note', { id: integer().primaryKey(), words: text() })

test('one row is that of its own question, whatever the same statement answered before', () => {
  const ask = (id: number) => db.select().from(notes).where(eq(notes.id, id))
  const change = (id: number, words: string) => db.update(notes).set({ words }).where(eq(notes.id, id)).returning()
  const add = (id: number) => db.insert(notes).values({ id, words: 'new' }).returning()
  expect([ask(1).all()[0], ask(2).get(), ask(3).get()]).toEqual([
    { id: 1, words: 'a' },
    { id: 2, words: 'b' },
    undefined,
  ])
  expect([change(1, 'c').all()[0], change(2, 'd').get()]).toEqual([
    { id: 1, words: 'c' },
    { id: 2, words: 'd' },
  ])
  // The failed insert and the next one share their SQL and thus the kept statement: the answer
  // must be row 3, with nothing left over from the 1 that was refused.
  expect(() => add(1).get()).toThrow('UNIQUE')
  expect(add(3).get()).toEqual({ id: 3, words: 'new' })

  const one = client.prepare('SELECT words FROM note WHERE id = ?')
  expect([one.all(1), one.get(2)]).toEqual([[{ words: 'c' }], { words: 'd' }])
})

test('a full disk undoes a change with its messages, and what fails after a change leaves it as it is', () => {
  const told: string[] = []
  const printed = vi.spyOn(console, 'error').mockImplementation(() => {})
  const add = (words: string, tell = () => void told.push(words.slice(0, 5))) =>
    transaction(() => {
      // Registered ahead of the insert, so that a message is already waiting when the insert fails
      // and has to be dropped with it.
      afterCommit(tell)
      db.insert(notes).values({ words }).run()
    })
  // Ten pages of the usual 4096 bytes hold about 40,000 letters: the 100,000 cannot fit, but the
  // short rows after them can.
  client.exec('PRAGMA max_page_count = 10')
  expect(() => add('large'.padEnd(100_000))).toThrow('full')
  add('small')
  expect(told).toEqual(['small'])
  add('other', () => {
    throw new Error('gateway')
  })
  expect(printed).toHaveBeenCalledOnce()
  expect(db.select({ words: notes.words }).from(notes).all().slice(-2)).toEqual([
    { words: 'small' },
    { words: 'other' },
  ])
})
