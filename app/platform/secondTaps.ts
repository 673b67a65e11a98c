import { isImpatient } from './afterMask'
import { controlAt } from './controls'
import { expectChanges, hasJustCome, watchRows } from './movedRows'

/** Within this time after a tap, what has come under the finger gets no second half of it. */
const DOUBLE_TAP = 500
/** The halves of a double tap lie closer together than two taps that somebody means, in ms and in px. */
const SECOND_HALF = 300
const SAME_SPOT = 24
/** Where each of several fast taps is meant: to place the cursor, to count, to go on by months, to enlarge. */
const REPEATED =
  'input:not([type=checkbox]):not([type=radio]):not([type=file]), textarea, video, [data-repeats], .van-calendar__header-action'

/** Keys, scripts and screen readers have no finger, and a mouse does not tremble. */
const isFinger = ({ detail, pointerType }: MouseEvent & { pointerType?: string }) => !!detail && pointerType !== 'mouse'

/**
 * With gloves people tap twice. The second tap on the same spot does nothing. What has come or slid under the finger
 * after the first one is not what the second is meant for either, so a shield lies over it for a moment. Nor is a tap
 * meant for what has come there by itself just before it.
 */
export function catchSecondTaps(): void {
  watchRows()
  const shield = document.createElement('div')
  shield.className = 'shield'
  // Nobody is to take it for a tap beside an open menu, nor for the end of typing.
  shield.addEventListener('click', event => event.stopPropagation())
  shield.addEventListener('mousedown', event => event.preventDefault())
  let watching = 0
  let last: { x: number; y: number; time: number } | undefined

  const isSecond = (target: Element, x: number, y: number, time: number) =>
    !!last &&
    time - last.time < SECOND_HALF &&
    Math.hypot(x - last.x, y - last.y) < SAME_SPOT &&
    !target.closest(REPEATED)

  addEventListener(
    'click',
    event => {
      const { clientX, clientY, detail, timeStamp: time } = event
      if (!detail) return
      const target = event.target as Element
      const meant = controlAt(target)
      // A label passes its tap on to its field: that is the same tap, of the same moment.
      if (isFinger(event) && time !== last?.time) {
        if (isImpatient(event) || isSecond(target, clientX, clientY, time) || hasJustCome(meant, clientX, clientY)) {
          event.preventDefault()
          return event.stopImmediatePropagation()
        }
        last = { x: clientX, y: clientY, time }
      }
      if (meant !== shield) expectChanges(meant)
      const until = performance.now() + DOUBLE_TAP
      if (meant !== shield) shield.remove()

      function watch(now: number): void {
        if (now > until) return shield.remove()
        if (!shield.isConnected && !meant.contains(document.elementFromPoint(clientX, clientY))) {
          shield.style.transform = `translate(${clientX}px, ${clientY}px)`
          document.body.append(shield)
        }
        watching = requestAnimationFrame(watch)
      }
      cancelAnimationFrame(watching)
      watching = requestAnimationFrame(watch)
    },
    true,
  )
}
