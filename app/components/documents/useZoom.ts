import { onScopeDispose, type Ref } from 'vue'

const MOST = 5

type Point = Pick<Touch, 'clientX' | 'clientY'>

/** Where something scrolls up and down: it may stand in a frame that is as high as all of it. */
function scrollerOf(place: Element): Element {
  let up: Element | null = place
  while (up && (up.scrollHeight <= up.clientHeight || !/auto|scroll/.test(getComputedStyle(up).overflowY)))
    up = up.parentElement ?? up.ownerDocument.defaultView!.frameElement
  return up ?? document.documentElement
}

/**
 * Two fingers enlarge `content` within `view`, and a double tap switches between its whole width and `large()`. The app
 * does it itself: the shell has its own zooming switched off, and that of a browser would carry the bars away.
 */
export function useZoom(
  view: Readonly<Ref<HTMLElement | null>>,
  content: Readonly<Ref<HTMLElement | null>>,
  {
    large,
    settled,
  }: { large: () => number; /** Nobody enlarges any more: it can be drawn anew. */ settled: () => void },
) {
  let zoom = 1
  let start: { zoom: number; distance: number } | undefined
  let tap = { time: 0, clientX: 0, clientY: 0 }
  let waiting = 0
  onScopeDispose(() => clearTimeout(waiting))

  /** What lies under `at` stays there. */
  function zoomTo(wanted: number, { clientX, clientY }: Point = { clientX: 0, clientY: 0 }): void {
    const [inner, outer] = [content.value!, view.value!]
    // A page, since the gaps between them do not grow.
    const under = [...inner.children].find(child => child.getBoundingClientRect().bottom >= clientY) ?? inner
    const before = under.getBoundingClientRect()
    zoom = Math.min(Math.max(wanted, 1), MOST)
    inner.style.width = `${zoom * 100}%`
    // A frame around it has to grow before it can scroll that far.
    outer.dispatchEvent(new Event('resize', { bubbles: true }))
    const after = under.getBoundingClientRect()
    const moved = (edge: number, size: number, newEdge: number, newSize: number, at: number) =>
      newEdge + ((at - edge) / size) * newSize - at
    outer.scrollLeft += moved(before.left, before.width, after.left, after.width, clientX)
    scrollerOf(outer).scrollTop += moved(before.top, before.height, after.top, after.height, clientY)
    clearTimeout(waiting)
    waiting = setTimeout(settled, 150) as unknown as number
  }

  const between = ([one, other]: TouchList): Point & { distance: number } => ({
    clientX: (one!.clientX + other!.clientX) / 2,
    clientY: (one!.clientY + other!.clientY) / 2,
    distance: Math.hypot(one!.clientX - other!.clientX, one!.clientY - other!.clientY),
  })

  return {
    zoomTo,
    /** For the element of `view`. */
    gestures: {
      touchstart({ touches }: TouchEvent) {
        start = touches.length === 2 ? { zoom, distance: between(touches).distance } : undefined
      },
      touchmove(event: TouchEvent) {
        if (!start || event.touches.length !== 2) return
        event.preventDefault()
        const { distance, ...middle } = between(event.touches)
        zoomTo((start.zoom * distance) / start.distance, middle)
      },
      click({ timeStamp: time, clientX, clientY }: MouseEvent) {
        const isSecond = time - tap.time < 350 && Math.hypot(clientX - tap.clientX, clientY - tap.clientY) < 40
        tap = { time: isSecond ? 0 : time, clientX, clientY }
        if (isSecond) zoomTo(zoom > 1.05 ? 1 : large(), tap)
      },
    },
  }
}
