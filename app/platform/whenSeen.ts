/** Waits until the app is on the screen: from behind, it may open nothing and is stopped at any moment. */
export const whenSeen = () =>
  new Promise<void>(resolve => {
    const look = () => {
      if (document.hidden) return
      document.removeEventListener('visibilitychange', look)
      resolve()
    }
    document.addEventListener('visibilitychange', look)
    look()
  })
