import { whilePicking } from './navigator'

interface Wanted { multiple?: boolean, camera?: boolean }

/** Files that the user chooses; none when the picker is closed without a choice. */
export const pickFiles = (accept: string, { multiple = false, camera = false }: Wanted = {}) => whilePicking(async () => {
  const input = Object.assign(document.createElement('input'), { type: 'file', accept, multiple, hidden: true })
  if (camera) input.setAttribute('capture', 'environment')
  document.body.append(input)
  try {
    return await new Promise<File[]>((resolve) => {
      input.addEventListener('change', () => resolve([...input.files!]))
      input.addEventListener('cancel', () => resolve([]))
      input.click()
      // Web views from before 2023 keep a closed picker to themselves. Whoever taps the app again has left it, but
      // the second half of a double tap comes before the picker does.
      setTimeout(() => addEventListener('pointerdown', () => setTimeout(resolve, 1000, []), { once: true }), 1000)
    })
  } finally {
    input.remove()
  }
})
