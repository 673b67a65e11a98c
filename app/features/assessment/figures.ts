/** A figure that was handed over in the address of a page, and its label. */
export type Figures = readonly (readonly [label: string, key: string])[]

/** Older addresses name missing values. */
const shown = (value: string | undefined) => (value === 'null' ? '' : value)

export const figureRows = (figures: Figures, query: Record<string, string>) =>
  figures.map(([label, key]) => ({ label, value: shown(query[key]) }))
