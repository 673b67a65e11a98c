/** Whoever has not tapped for so long has seen that the mask is gone. */
const CALM = 600
const LONGEST = 1500
/** Impatience taps in one place, within so many px. Whoever taps elsewhere has looked where. */
const SPOT = 30

export const pageOnTop = () => document.querySelector('.page:not(.covered)')

let masked: Element | null = null
let endedAt = 0
let last: { time: number; page: Element | null; x: number; y: number } | undefined

/** The page can be tapped again. Taps of somebody who has lost patience meanwhile are not meant for what it shows now. */
export function calmDown(page: Element | null): void {
  masked = page
  endedAt = performance.now()
}

/** Whether this tap still belongs to the waiting. Messages, the next page and the way back do not wait. */
export function isImpatient({ target, clientX: x, clientY: y }: MouseEvent): boolean {
  const [time, before] = [performance.now(), last]
  const page = (target as Element).closest('.page')
  last = { time, page, x, y }
  if (!masked?.contains(target as Element) || (target as Element).closest('.bar')) return false
  // The tap that led to the page was meant for another one.
  const isElsewhere =
    !before || (before.page && before.page !== masked) || Math.hypot(x - before.x, y - before.y) > SPOT
  const isCalm = isElsewhere || time - before.time >= CALM
  if (isCalm || time - endedAt >= LONGEST) masked = null
  return !!masked
}
