/** Within this time after a tap, what has come under the finger gets no second half of it. */
const DOUBLE_TAP = 500
/** The halves of a double tap lie closer together than two taps that somebody means. */
const SECOND_HALF = 300
/** What a finger means as one thing. */
const CONTROL =
  'button, a, label, summary, input, textarea, li, article, tr, ' +
  ['button', 'radio', 'checkbox', 'switch', 'tab', 'option', 'menuitem', 'gridcell']
    .map(role => `[role=${role}]`)
    .join()
/** Where each of several fast taps is meant: to place the cursor, to count, to go on by months, to enlarge. */
const REPEATED = 'input:not([type=checkbox]):not([type=radio]):not([type=file]), textarea, video, [data-repeats]'

const controlAt = (target: Element) => target.closest(CONTROL) ?? target

/** Keys, scripts and screen readers have no finger, and a mouse does not tremble. */
const isFinger = ({ detail, pointerType }: MouseEvent & { pointerType?: string }) => !!detail && pointerType !== 'mouse'

/**
 * With gloves people tap twice. The second tap on the same thing does nothing. What has come or slid under the finger
 * after the first one is not what the second is meant for either, so a shield lies over it for a moment.
 */
export function catchSecondTaps(): void {
  const shield = document.createElement('div')
  shield.className = 'shield'
  // Nobody is to take it for a tap beside an open menu, nor for the end of typing.
  shield.addEventListener('click', event => event.stopPropagation())
  shield.addEventListener('mousedown', event => event.preventDefault())
  let watching = 0
  let last: { control: Element; time: number } | undefined

  /** A label passes its tap on to its field: that is the same tap, of the same moment. */
  const isSecond = (control: Element, time: number) =>
    last?.control === control && time > last.time && time - last.time < SECOND_HALF

  addEventListener(
    'click',
    event => {
      const { clientX, clientY, detail, timeStamp } = event
      if (!detail) return
      const target = event.target as Element
      const meant = controlAt(target)
      if (isFinger(event)) {
        if (isSecond(meant, timeStamp) && !target.closest(REPEATED)) {
          event.preventDefault()
          return event.stopImmediatePropagation()
        }
        if (last?.time !== timeStamp) last = { control: meant, time: timeStamp }
      }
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
