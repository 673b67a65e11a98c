import { isShell } from './appInfo'
import { whilePicking } from './shown'

interface Wanted {
  multiple?: boolean
  camera?: boolean
}

/** Files that the user chooses; none when the picker is closed without a choice. Old web views never answer then. */
export const pickFiles = async (accept: string, wanted: Wanted = {}): Promise<File[]> =>
  isShell ? (await import('./phoneFiles')).pickPhoneFiles(accept, wanted.multiple) : pickByInput(accept, wanted)

const pickByInput = (accept: string, { multiple = false, camera = false }: Wanted) =>
  new Promise<File[]>(resolve => {
    const input = Object.assign(document.createElement('input'), { type: 'file', accept, multiple, hidden: true })
    if (camera) input.setAttribute('capture', 'environment')
    document.body.append(input)
    void whilePicking(
      () =>
        new Promise<void>(left => {
          const end = (files: File[]) => {
            input.remove()
            resolve(files)
            left()
          }
          input.addEventListener('change', () => end([...input.files!]))
          input.addEventListener('cancel', () => end([]))
          input.click()
          // Web views from before 2023 keep a closed picker to themselves, and whoever taps the app again has left it.
          // Unless it only opens slowly: then a choice still counts.
          addEventListener('pointerdown', () => left(), { once: true })
        }),
    )
  })
