/** A step of work with all that its standard says. */
export interface Step {
  label: string
  /** Its share of the work that it belongs to, in percent. */
  weight: number
  hours: number
  /** Codes of the catalogue and how much is used. */
  goods: [string, number][]
  steps: string[]
  hazards: string[]
  measures: string[]
  other?: string
}

/** Work that consists of several steps. */
export interface Work {
  label: string
  weight: number
  parts: Step[]
}

/** A category at the top with those below it and their operations. */
export interface Branch {
  label: string
  code: string
  kinds: { label: string; operations: (Work | Step)[] }[]
}
