/** Whoever has not tapped for so long has seen that the mask is gone. */
const CALM = 600
const LONGEST = 1500

export const pageOnTop = () => document.querySelector('.page:not(.covered)')

let masked: Element | null = null
let endedAt = 0
let last: { time: number; page: Element | null } | undefined

/** The page can be tapped again. Taps of somebody who has lost patience meanwhile are not meant for what it shows now. */
export function calmDown(page: Element | null): void {
  masked = page
  endedAt = performance.now()
}

/** Whether this tap still belongs to the waiting. Messages, the next page and the way back do not wait. */
export function isImpatient(target: Element): boolean {
  const [time, page, before] = [performance.now(), target.closest('.page'), last]
  last = { time, page }
  if (!masked?.contains(target) || target.closest('.bar')) return false
  // The tap that led to the page was meant for another one.
  const isCalm = !before || (before.page && before.page !== masked) || time - before.time >= CALM
  if (isCalm || time - endedAt >= LONGEST) masked = null
  return !!masked
}
