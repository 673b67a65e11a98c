import { useAnswer } from './useAnswer'

/**
 * Loads all that a form starts with. Until then `Loaded` does not show it: what came late would replace what the user
 * has entered.
 */
export const useStart = (fill: () => Promise<void>) =>
  useAnswer(async () => {
    await fill()
    return { code: 0, msg: '', data: true }
  })
