const isSeen = (element: HTMLElement) => element.getClientRects().length > 0 && !element.closest('.covered')

/** Takes back what lies over the page, such as a wheel, a picture or a question, as a tap beside it or on its first button would: "cancel", or the only one. */
export function closePopup(): boolean {
  const ways = [
    ...document.querySelectorAll<HTMLElement>('.van-overlay[role=button], .van-dialog__footer > :first-child'),
  ].filter(isSeen)
  ways.at(-1)?.click()
  return ways.length > 0
}
