/** For a row that scrolls sideways: in a desktop browser a mouse moves it as a finger does. */
export function mouseDrag() {
  let moved = 0
  return {
    pointerdown: () => void (moved = 0),
    pointermove({ pointerType, buttons, movementX, currentTarget }: PointerEvent) {
      if (pointerType !== 'mouse' || buttons !== 1) return
      moved += Math.abs(movementX)
      ;(currentTarget as HTMLElement).scrollLeft -= movementX
    },
    /** Whoever lets go of the row has chosen nothing in it. */
    clickCapture: (event: Event) => void (moved > 5 && event.stopPropagation()),
  }
}
