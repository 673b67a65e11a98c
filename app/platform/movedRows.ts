import { CONTROL } from './controls'

/** Nobody sees that something has moved, and thinks again, in less time. */
const REACTION = 400
/** Who drags or scrolls makes no longer pauses. */
const PAUSE = 150
/** What lies in a sheet that slides in has not moved within it. */
const SURFACE = '.van-popup, .page'

interface Place {
  surface: Element
  left: number
  top: number
  right: number
  bottom: number
}
type Layout = Map<Element, Place>

let layout: Layout = new Map()
/** How it was before, and until when. */
let earlier: { layout: Layout; until: number }[] = []
/** What changes next is the user's own doing. */
let isOwn = false
let measuring = 0
let draggedAt = -Infinity
let resting: ReturnType<typeof setTimeout> | undefined
/** The tree in which he has opened or closed a branch. */
let tree: Element | null = null

function placesNow(): Layout {
  const places: Layout = new Map()
  const origins = new Map<Element, DOMRect>()
  for (const control of document.querySelector('.page:not(.covered)')?.querySelectorAll(CONTROL) ?? []) {
    const { left, top, right, bottom, width } = control.getBoundingClientRect()
    if (!width || bottom < 0 || top > innerHeight) continue
    const surface = control.closest(SURFACE)!
    const origin = origins.get(surface) ?? surface.getBoundingClientRect()
    origins.set(surface, origin)
    const { left: x, top: y } = origin
    places.set(control, { surface, left: left - x, top: top - y, right: right - x, bottom: bottom - y })
  }
  return places
}

function measure(): void {
  cancelAnimationFrame(measuring)
  measuring = 0
  const now = performance.now()
  earlier = earlier.filter(({ until }) => now - until < REACTION)
  if (!isOwn && now - draggedAt > PAUSE) earlier.push({ layout, until: now })
  isOwn = false
  layout = placesNow()
}
const measureSoon = () => (measuring ||= requestAnimationFrame(measure))

function measureOwn(): void {
  isOwn = true
  measureSoon()
}

const scrolled = new WeakMap<Element, number>()

/** Whoever scrolls looks where things go. Only a list that has become shorter moves back and is still at its end. */
function onScroll({ target }: Event): void {
  if (!(target instanceof Element)) return
  const { scrollTop, clientHeight, scrollHeight } = target
  const isBack = scrollTop < (scrolled.get(target) ?? 0)
  scrolled.set(target, scrollTop)
  if (isBack && scrollTop + clientHeight > scrollHeight - 1) return void measureSoon()
  earlier = []
  layout = new Map()
  clearTimeout(resting)
  resting = setTimeout(measureOwn, PAUSE)
}

/** Remembers where everything lay a moment ago. */
export function watchRows(): void {
  const changes = { childList: true, subtree: true, characterData: true, attributeFilter: ['class', 'style', 'hidden'] }
  new MutationObserver(measureSoon).observe(document.getElementById('app') ?? document.body, changes)
  // A picture that arrives makes room for itself.
  addEventListener('load', measureSoon, true)
  // What folds and unfolds has been tapped.
  addEventListener('transitionend', ({ target }) => (target as Element).closest?.('.page') && measureOwn(), true)
  addEventListener('touchmove', () => (draggedAt = performance.now()), { passive: true })
  addEventListener('scroll', onScroll, true)
}

/** A tap has counted: what it changes at once is meant, and so is what it opens in a tree. */
export function expectChanges(control: Element): void {
  tree = control.matches('[aria-expanded]') ? control.closest('ul') : null
  measureOwn()
}

/** Whether something else lay under the finger until a moment ago, and `control` has slid or come there. */
export function hasJustCome(control: Element, clientX: number, clientY: number): boolean {
  if (measuring) measure()
  const surface = control.closest(SURFACE)
  if (!surface || tree?.contains(control)) return false
  const { left, top } = surface.getBoundingClientRect()
  const [x, y] = [clientX - left, clientY - top]
  const now = performance.now()
  return earlier.some(({ layout, until }) => {
    if (now - until >= REACTION) return false
    const under = [...layout].flatMap(([other, place]) =>
      place.surface === surface && place.left <= x && x <= place.right && place.top <= y && y <= place.bottom
        ? other
        : [],
    )
    return !under.includes(control) && under.some(other => !other.contains(control))
  })
}
