// @vitest-environment happy-dom
import { expect, test, vi } from 'vitest'
import { defineComponent, h, ref } from 'vue'
import { pageWith, settled, soon, startApp } from '../../testing'
import DeviceChoice from './DeviceChoice.vue'

const device = (id: string) => ({ id, deviceCode: id, deviceName: '水泵', specsModel: '' })
const all = ['P1', 'P2', 'P3'].map(device)

test('a device from the list of all stays chosen, whatever is searched for and whenever those at hand arrive', async () => {
  let arrive!: () => void
  const signal = new Promise<void>(resolve => (arrive = resolve))
  vi.stubGlobal('fetch', async (address: string) => {
    if (address.includes('/DeviceReplace/selector')) await signal
    const blurry = new URLSearchParams(address.split('?')[1]).get('blurry') ?? ''
    const data = /Device(Replace)?\//.test(address) ? all.filter(({ id }) => id.includes(blurry)) : []
    return new Response(JSON.stringify({ code: 0, msg: '', data }))
  })
  const chosen = ref('')
  const Form = defineComponent(
    () => () => h(DeviceChoice, { modelValue: chosen.value, 'onUpdate:modelValue': id => (chosen.value = id!) }),
  )
  const root = startApp([pageWith('/form', Form)])
  const tap = async (text: string) => {
    await soon(() =>
      [...document.querySelectorAll<HTMLElement>('button')]
        .find(({ textContent }) => textContent!.includes(text))!
        .click(),
    )
    await settled()
  }
  await tap('更多设备')
  await tap('P3')
  const field = document.querySelector('input')!
  field.value = 'P1'
  field.dispatchEvent(new Event('input'))
  await tap('搜索')
  await soon(() => expect(document.body.textContent).not.toContain('P3'))
  await tap('提交')
  expect(chosen.value).toBe('P3')

  arrive()
  const atHand = () => [...root.querySelectorAll('section [role=radio]')].map(({ textContent }) => textContent!.trim())
  await soon(() => expect(atHand()).toEqual(['P3 水泵', 'P1 水泵', 'P2 水泵']))
  expect(chosen.value).toBe('P3')
})
