import { onHide } from '../../platform/page'

/**
 * Of the videos in a list only one plays, and none under another page. For the `play` event on its way down to the one
 * that begins.
 */
export function useOneVideo() {
  let playing: HTMLVideoElement | undefined
  onHide(() => playing?.pause())
  return ({ target }: Event) => {
    if (target !== playing) playing?.pause()
    playing = target as HTMLVideoElement
  }
}
