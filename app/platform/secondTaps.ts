/** Within this time after a tap, another one at the same place is its second half. */
const DOUBLE_TAP = 500
/** What a finger means as one thing. */
const CONTROL = 'button, a, label, input, textarea, li, article, tr, [role=button]'

/**
 * With gloves people tap twice. What has come or slid under the finger after the first tap is not what the second one
 * is meant for, so a shield lies over it for a moment.
 */
export function catchSecondTaps(): void {
  const shield = document.createElement('div')
  shield.className = 'shield'
  // Nobody is to take it for a tap beside an open menu, nor for the end of typing.
  shield.addEventListener('click', event => event.stopPropagation())
  shield.addEventListener('mousedown', event => event.preventDefault())
  let watching = 0

  addEventListener(
    'click',
    ({ clientX, clientY, detail, target }) => {
      // Keys and scripts have no finger.
      if (!detail) return
      const meant = (target as Element).closest(CONTROL) ?? (target as Element)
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
