/** Runs at the first tap; further taps in the time after it do nothing. */
export function atMostEvery(ms: number, work: () => unknown): () => void {
  let last = -Infinity
  return () => {
    const now = performance.now()
    if (now - last < ms) return
    last = now
    work()
  }
}
