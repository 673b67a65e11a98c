export {}

declare module 'vue' {
  /** What components hand on to their element, besides the props that they declare. */
  interface ComponentCustomProps {
    role?: string
    onInput?: (event: Event) => void
    onInputCapture?: (event: Event) => void
    onKeyup?: (event: KeyboardEvent) => void
    onOpen?: (...args: never[]) => void
  }
}
