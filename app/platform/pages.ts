import type { Component } from 'vue'

/** A registered page. Only registered pages can be opened. */
export interface PageRecord {
  /** The route, as in "/pagesA/vpageA/leave/leave". */
  path: string
  title: string
  /** The page draws its own top; the frame draws no bar. */
  ownBar?: true
  /** Nobody has to be logged in. */
  isPublic?: true
  backArrow?: false
  button?: { text: string }
  barColor?: string
  barText?: 'white'
  pullDown?: true
  /** With the keyboard open the page shrinks to what is visible. */
  shrinks?: true
  /** The page does not scroll, only areas within it. */
  still?: true
  /** It shows what the user's unit has, and nothing is lost when it opens anew. */
  ofUnit?: true
  screen: () => Promise<{ default: Component }>
  /** What this copy of the screen has of its own: the screen's props. */
  settings?: Record<string, unknown>
}
