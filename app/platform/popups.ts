/** Within this time the back key pressed again is the same press, of a hand in a glove. */
const SECOND_PRESS = 300

/** What is on its way out has been answered already. */
export const isOpen = (element: HTMLElement) =>
  element.getClientRects().length > 0 && !element.closest('.covered, [class*=leave-active]')

let closedAt = -SECOND_PRESS

/**
 * Takes back what lies over the page, such as a wheel, a picture or a question, as a tap beside it or on its first
 * button would: "cancel", or the only one.
 */
export function closePopup(): boolean {
  const ways = [
    ...document.querySelectorAll<HTMLElement>('.van-overlay[role=button], .van-dialog__footer > :first-child'),
  ].filter(isOpen)
  if (!ways.length) return performance.now() - closedAt < SECOND_PRESS
  ways.at(-1)!.click()
  closedAt = performance.now()
  return true
}
