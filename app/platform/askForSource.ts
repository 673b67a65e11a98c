/*
 * Asks in a sheet at the bottom of the page where pictures are to come from. Each call mounts a
 * small Vue app in an element of its own, settles its promise with the first outcome, and removes
 * both once the sheet has closed.
 */
import { ActionSheet } from 'vant'
import 'vant/es/action-sheet/style'
import { createApp, h, ref } from 'vue'

export type Source = 'camera' | 'album'
const actions = [
  { name: '拍照', source: 'camera' },
  { name: '从相册选择', source: 'album' },
] as const

/** Camera or album; nothing when the user wants neither. */
export const askForSource = () =>
  new Promise<Source | undefined>(resolve => {
    const isOpen = ref(true)
    const host = document.body.appendChild(document.createElement('div'))
    const sheet = createApp(() =>
      h(ActionSheet, {
        show: isOpen.value,
        'onUpdate:show': (value: boolean) => (isOpen.value = value),
        actions: [...actions],
        cancelText: '取消',
        closeOnClickAction: true,
        onSelect: (_action: unknown, index: number) => resolve(actions[index]!.source),
        onClosed: () => {
          // Changes nothing after a choice, as a promise settles only once.
          resolve(undefined)
          sheet.unmount()
          host.remove()
        },
      }),
    )
    sheet.mount(host)
  })
