import { useAnswer } from './useAnswer'

/**
 * Loads all that a form starts with. Until then `Loaded` does not show it: what came late would replace what the user
 * has entered.
 */
export function useStart(fill: () => Promise<unknown>) {
  let isFilled = false
  return useAnswer(async () => {
    if (!isFilled) await fill()
    isFilled = true
    return { code: 0, msg: '', data: true }
  })
}
