/*
 * Asks the routes for people, units and dictionaries as accounts of different roles, and checks
 * who gets to see whom and in which order. The expected ids and numbers are those that the demo
 * data gives out. Some tests write to the tables directly and then ask again, to see that answers
 * follow the database. Such changes are not taken back, so a later test must not count on the old
 * values.
 */
import { and, eq } from 'drizzle-orm'
import { expect, test } from 'vitest'
import { db, transaction } from '../../core/database'
import { testServer } from '../../testing'
import { findOrg, leadersOf, successorIn } from './service'
import { dictItems, orgs, users } from './tables'

const { get } = await testServer()

/**
 * A1001 and C1001 belong to `own`, B1001 to `district` above it. `foreign` lies in another
 * district.
 */
const [own, sibling, district, foreign] = ['team-1-1', 'team-1-2', 'district-1', 'team-2-1']

test.each([
  ['a member sees his own team', 'A1001', {}, [own]],
  ['and a neighbour team, to hand over to', 'A1001', { orgId: sibling }, [sibling]],
  ['a district sees itself and its teams, unit by unit', 'B1001', {}, [district, own, sibling, 'team-1-3']],
  ['nobody sees the people of another district', 'B1001', { orgId: foreign }, []],
  ['nor through the unit above both', 'C1001', { orgId: 'center' }, [district, own, sibling, 'team-1-3']],
])('people: %s', async (_, who, query, units) => {
  const people = await get(who, 'GET /User/query', query)
  // A set keeps the order in which the units first appear, so this also checks that the district
  // comes before its teams.
  expect([...new Set(people.map(({ orgId }) => orgId))]).toEqual(units)
})

test('phone number, birthday and signature of somebody are his own to read', async () => {
  // The demo gives nobody a picture of his signature. It is set here so that all three fields have
  // something to hide.
  db.update(users).set({ signatureUrl: '/files/a.png' }).where(eq(users.id, 'user-A1003')).run()
  // Counts how many of the three fields arrive filled: 3 for himself, 0 for a colleague and also
  // for his leader.
  const told = async (who: string) => {
    const { contactInfo, birthDate, signatureUrl } = await get(who, 'GET /User/findById', { id: 'user-A1003' })
    return [contactInfo, birthDate, signatureUrl].filter(Boolean).length
  }
  expect([await told('A1003'), await told('A1001'), await told('C1001')]).toEqual([3, 0, 0])
})

test('people are found by part of the name or job number, and signs mean themselves', async () => {
  // Typed in small letters, the job number is found all the same.
  const [first] = await get('A1001', 'GET /User/query', { blurry: 'a1003' })
  expect(first).toMatchObject({
    jobNumber: 'A1003',
    orgNames: '综采一队,综采一队生产一班',
    orgShortNames: '综采一队-生产一班',
  })
  expect(await get('A1001', 'GET /User/query', { blurry: first!.name })).toContainEqual(first)
  // In SQL's LIKE a percent sign stands for any text. Taken that way it would list everybody,
  // while as a plain sign it is in no name or number.
  expect(await get('A1001', 'GET /User/query', { blurry: '%' })).toEqual([])
})

test('whoever has helped from outside is found by his name, and nobody else with him', async () => {
  // `anywhere` widens the search beyond the district, but only for what was typed. With an empty
  // text nobody from outside may appear, and without `anywhere` not even the exact number finds
  // him.
  const search = (blurry: string) => get('C1001', 'GET /User/query', { blurry, orgId: district, anywhere: 1 })
  expect(await search('C1004')).toMatchObject([{ jobNumber: 'C1004', orgId: foreign }])
  expect((await search('')).some(({ orgId }) => orgId === foreign)).toBe(false)
  expect(await get('C1001', 'GET /User/query', { blurry: 'C1004', orgId: district })).toEqual([])
})

test('whoever asks for something stands first among those who may receive it', async () => {
  const people = await get('A1003', 'GET /User/findByOrgIdList', { ids: 'team-1-1' })
  // Whoever asks is put in front, and the others keep their order by number behind him.
  expect(people.slice(0, 3).map(({ jobNumber }) => jobNumber)).toEqual(['A1003', 'A1001', 'A1002'])
})

test('the head count of a unit is the number of its people', async () => {
  const people = await get('B1001', 'GET /User/findAllByOrgId', { orgId: district })
  const ofTeam = await get('A1001', 'GET /User/findByOrgId', { id: sibling })
  // Compared as whole lists, so both routes have to agree on the people, their fields and their
  // order.
  expect(ofTeam).toEqual(people.filter(({ orgId }) => orgId === sibling))
  // The district counts the people of its teams as well as its own, the team only those directly
  // in it.
  const counts = await get('B1001', 'POST /User/countEveryByOrgIds', [district, own])
  expect(counts).toEqual({ [district]: people.length, [own]: people.filter(({ orgId }) => orgId === own).length })
})

test('a user deals with the teams of his whole district', async () => {
  const teams = await get('A1001', 'GET /Org/findByUserId', { userId: 'user-A1001' })
  expect(teams.map(({ id, parentId, parentName }) => [id, parentId, parentName])).toEqual(
    [own, sibling, 'team-1-3'].map(id => [id, district, '综采一队']),
  )
})

test('a unit knows its way up to the top', async () => {
  expect(await get('A1001', 'GET /Org/findAllParentByOrgId', { orgId: own })).toEqual({
    orgNameByDelimiter: '生产中心/综采一队/综采一队生产一班',
    orgIdByDelimiter: `center/${district}/${own}`,
  })
  // The top has nothing above it, and says so with empty strings instead of leaving the fields
  // out.
  expect(await get('A1001', 'GET /Org/query', { organizationLevel: '中心' })).toMatchObject([
    { id: 'center', parentId: '', orgNames: '' },
  ])
})

test('units are found by what is above them, by their level and by part of their name, in their own order', async () => {
  // Keeps only the ids, in the order of the answer, since that order is part of what is tested.
  const found = async (query: object) => (await get('A1001', 'GET /Org/query', query)).map(({ id }) => id)
  expect(await found({ parentId: 'district-5' })).toEqual(['team-5-1', 'team-5-2'])
  expect(await found({ organizationLevel: '车间' })).toHaveLength(5)
  // Both conditions hold together: the district 机电队 has the word in its name too, but is of
  // another level.
  expect(await found({ organizationLevel: '班组', blurry: '机电' })).toEqual(['team-3-1', 'team-3-2'])
  // The first team gets a higher `sort` than the second, so the two have to change places although
  // their ids stay.
  db.update(orgs).set({ sort: 9 }).where(eq(orgs.id, 'team-5-1')).run()
  const below = await get('A1001', 'GET /Org/findOrgByParentId', { parentId: 'district-5' })
  expect(below).toMatchObject([
    {
      id: 'team-5-2',
      name: '运输队辅助运输班',
      parentId: 'district-5',
      parentName: '运输队',
      orgNames: '生产中心,运输队',
    },
    { id: 'team-5-1' },
  ])
  expect(await get('A1001', 'GET /Org/findParentByOrgId', { orgId: 'team-5-1' })).toMatchObject({ id: 'district-5' })
  // Offers the user's own district first and then its teams, and no other district.
  const choice = await get('A1001', 'GET /Org/findGroupAndTeam')
  expect(choice.map(({ id }) => id)).toEqual([district, own, sibling, 'team-1-3'])
})

test('a dictionary is offered in its own order', async () => {
  const labels = async () =>
    (await get('A1001', 'GET /DataDictType/findByDataDictTypeKey', { key: 'sys_genderType' })).map(({ label }) => label)
  expect(await labels()).toEqual(['男', '女'])
  // 男 starts with `sort` 0 and 女 with 1, so 9 moves the first behind the second.
  const last = and(eq(dictItems.dictKey, 'sys_genderType'), eq(dictItems.label, '男'))
  db.update(dictItems).set({ sort: 9 }).where(last).run()
  expect(await labels()).toEqual(['女', '男'])
})

test('a list of people has those of the whole district who are still there, page by page', async () => {
  const page = (query: object) => get('A1001', 'GET /User/pageQuery', query)
  // The first district has 35 people, so a page of 100 holds them all and the total must equal its
  // length.
  const { content, totalElements } = await page({ size: 100 })
  expect([...new Set(content.map(({ orgId }) => orgId))].sort()).toEqual([district, own, sibling, 'team-1-3'])
  expect(totalElements).toBe(content.length)
  const { name } = content[0]!
  // Others may have the same name, so the person only has to be among those found.
  expect((await page({ blurry: name })).content).toContainEqual(content[0])
  expect(await page({ blurry: 'A1012' })).toMatchObject({ totalElements: 1, content: [{ jobNumber: 'A1012' }] })
  db.update(users).set({ isDisabled: 1 }).where(eq(users.id, 'user-A1012')).run()
  expect(await page({ blurry: 'A1012' })).toMatchObject({ totalElements: 0 })
  // Whoever is disabled also leaves the total of the unfiltered list, not just the search.
  expect((await page({})).totalElements).toBe(totalElements - 1)
})

test('a unit that gets another name in the database has it at once', async () => {
  const nameOf = async () => (await get('A1001', 'GET /Org/findById', { id: foreign })).label
  // Makes sure that the new name is not there beforehand, and reads the unit once before it
  // changes.
  expect(await nameOf()).not.toBe('掘进突击队')
  db.update(orgs).set({ label: '掘进突击队' }).where(eq(orgs.id, foreign)).run()
  expect(await nameOf()).toBe('掘进突击队')
})

test('a change of a unit that was undone is forgotten, also after the next one', () => {
  // Reads back through `findOrg` right after writing. Inside the transaction that read sees a
  // label that is later undone, which must not be kept.
  const rename = (label: string) => {
    db.update(orgs).set({ label }).where(eq(orgs.id, foreign)).run()
    return findOrg(foreign)!.label
  }
  const undo = new Error()
  const undone = () =>
    transaction(() => {
      expect(rename('一')).toBe('一')
      throw undo
    })
  // The error that breaks off the transaction has to come out unchanged. The next rename then has
  // to show its own label.
  expect(undone).toThrow(undo)
  expect(rename('二')).toBe('二')
})

test('what somebody leaves behind goes to the leader of his team, or else to the first of its people', () => {
  // Asked anew at each call, because the answer changes once the leader is disabled.
  const successor = () => successorIn('team-4-1')!
  const leader = successor()
  expect(leader.role).toBe(2)
  db.update(users).set({ isDisabled: 1 }).where(eq(users.id, leader.id)).run()
  // Role 2 was the leader, role 1 is a member. With no leader left the choice falls to a member,
  // and he has to be of the same team.
  expect([successor().role, successor().orgId, leadersOf('team-4-1')]).toEqual([1, 'team-4-1', []])
})
