/*
 * Follows words from the features and the platform to the components, round by round, until a
 * round finds no more. What is left has to be exactly the folder `unused`.
 */
import { expect, test } from 'vitest'
import { catalogue, filesIn } from './catalogue.ts'

test('the components that no page draws stand in a folder of their own, and no others', () => {
  let waiting = filesIn('components')
  // What a page draws may draw others.
  for (let found = ['features', 'platform'].flatMap(filesIn); found.length;) {
    // Any whole word counts as drawing, even one in a comment.
    const words = new Set(found.flatMap(({ text }) => text.match(/\w+/g) ?? []))
    found = waiting.filter(({ name }) => words.has(name))
    waiting = waiting.filter(({ name }) => !words.has(name))
  }
  const namesOf = (parts: { name: string }[]) => parts.map(({ name }) => name).sort()
  expect(namesOf(catalogue().filter(({ subject }) => subject === 'unused'))).toEqual(
    namesOf(waiting.filter(({ name }) => /^[A-Z]/.test(name))),
  )
})
