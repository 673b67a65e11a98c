// @vitest-environment happy-dom
import { beforeAll, beforeEach, expect, test, vi } from 'vitest'
import { defineComponent, h, reactive } from 'vue'
import KtSuser from '../../components/choosers/KtSuser.vue'
import { back } from '../../platform/navigator'
import { pageWith, settled, soon, startApp, top } from '../../testing'
import { pages } from './pages'

const people = ['A', 'B', 'C', 'D'].map((name, index) => ({ id: `user-${name}`, name, jobNumber: `100${index}` }))
const form = reactive({ leader: '', leaderName: '', helpers: [] as { id: string; name: string }[] })

const Form = defineComponent(() => () => [
  h(KtSuser, {
    label: '负责人',
    modelValue: form.leader,
    name: form.leaderName,
    excludeIds: form.helpers,
    'onUpdate:modelValue': (id: unknown) => (form.leader = id as string),
    'onUpdate:name': (name: string) => (form.leaderName = name),
  }),
  h(KtSuser, {
    label: '协同人员',
    modelValue: form.helpers,
    idKey: 'id',
    nameKey: 'name',
    multiple: true,
    excludeId: form.leader,
    'onUpdate:modelValue': (helpers: unknown) => (form.helpers = helpers as typeof form.helpers),
  }),
])

const find = (text: string) =>
  [...top().querySelectorAll<HTMLElement>('button, [role=button]')].find(({ textContent }) =>
    textContent!.includes(text),
  )
const tap = async (...texts: string[]) => {
  for (const text of texts) {
    await soon(() => find(text)!.click())
    await settled()
  }
}

const search = async (text: string) => {
  const field = top().querySelector('input')!
  field.value = text
  field.dispatchEvent(new Event('input'))
  await settled()
  field.dispatchEvent(Object.assign(new Event('keypress'), { keyCode: 13 }))
  await settled()
}

beforeAll(async () => {
  vi.stubGlobal('fetch', async (address: string) => {
    const blurry = new URLSearchParams(address.split('?')[1]).get('blurry') ?? ''
    return new Response(JSON.stringify({ code: 0, msg: '', data: people.filter(({ name }) => name.includes(blurry)) }))
  })
  startApp([pageWith('/form', Form), ...pages])
  await settled()
})
beforeEach(() => void Object.assign(form, { leader: '', leaderName: '', helpers: [] }))

test('one person replaces another, and stays when he is confirmed or the chooser is left', async () => {
  await tap('负责人', 'A', '确认')
  expect(form).toMatchObject({ leader: 'user-A', leaderName: 'A' })
  await tap('负责人', '确认')
  expect(form).toMatchObject({ leader: 'user-A', leaderName: 'A' })
  await tap('负责人', 'B')
  back()
  await settled()
  expect(form.leader).toBe('user-A')
  await tap('负责人', 'B', '确认')
  expect(form).toMatchObject({ leader: 'user-B', leaderName: 'B' })
  await tap('负责人', 'B', '确认')
  expect(form).toMatchObject({ leader: '', leaderName: '' })
})

test('several people: the field holds whoever is ticked, as he was stored', async () => {
  const [first, second] = people as [(typeof people)[0], (typeof people)[0]]
  form.helpers = [first, { ...second, name: 'B（班长）' }]
  await settled()
  await tap('协同人员')
  expect(find('确认')!.textContent).toBe('确认(已选2人)')
  await tap('A', 'C', '确认')
  expect(form.helpers.map(({ name }) => name)).toEqual(['B（班长）', 'C'])
  await tap('协同人员', 'B', 'C', '确认')
  expect(form.helpers).toEqual([])
})

test('a search takes away none of those ticked before it', async () => {
  Object.assign(form, { leader: 'user-A', leaderName: 'A' })
  await settled()
  await tap('负责人')
  await search('B')
  expect([find('A'), find('B')].map(Boolean)).toEqual([false, true])
  await tap('确认')
  expect(form).toMatchObject({ leader: 'user-A', leaderName: 'A' })

  await tap('协同人员', 'C')
  await search('D')
  await tap('D', '确认(已选2人)')
  expect(form.helpers.map(({ name }) => name)).toEqual(['C', 'D'])
})

test('leader and helpers are not offered for each other', async () => {
  Object.assign(form, { leader: 'user-A', leaderName: 'A', helpers: people.slice(1, 2) })
  await settled()
  await tap('负责人')
  expect([find('A'), find('B')].map(Boolean)).toEqual([true, false])
  back()
  await settled()
  await tap('协同人员')
  expect([find('A'), find('B')].map(Boolean)).toEqual([false, true])
})
