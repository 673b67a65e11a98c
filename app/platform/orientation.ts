import { inject } from 'vue'
import { isShell } from './appInfo'
import { ENTRY, whileShown } from './page'

type Orientation = 'portrait-primary' | 'landscape-primary'
type Lockable = ScreenOrientation & { lock(orientation: Orientation): Promise<void> }

/** Whether the screen obeys. Browsers mostly refuse. */
async function lock(orientation: Orientation): Promise<boolean> {
  try {
    if (isShell) await (await import('@capacitor/screen-orientation')).ScreenOrientation.lock({ orientation })
    else await (screen.orientation as Lockable).lock(orientation)
    return true
  } catch {
    return false
  }
}

export const lockPortrait = () => lock('portrait-primary')
export const lockLandscape = () => lock('landscape-primary')

/** Turns the screen while this page is shown, or the page itself where the screen stays as it is. */
export function useLandscape(delay = 0): void {
  const { look } = inject(ENTRY)!
  const turn = (isTurned: boolean) => {
    look.turned = isTurned
    // Messages lie over the pages, and turn along.
    document.body.classList.toggle('sideways', isTurned)
  }
  whileShown(() => {
    let isLeft = false
    const timer = setTimeout(async () => {
      const isLocked = await lock('landscape-primary')
      if (!isLeft) turn(!isLocked)
    }, delay)
    return () => {
      isLeft = true
      clearTimeout(timer)
      turn(false)
      void lockPortrait()
    }
  })
}
