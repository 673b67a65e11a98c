const colors = ['#4D6FF1', '#06C5D2', '#FFCF2B', '#FF812C', '#FF595A', '#F95CBB', '#A74DFF', '#1522D2']
/** The colour of an attendance type by its place. */
export const colorAt = (index: number) => colors[Math.min(index, colors.length - 1)]!

export const ringOf = (counts: Record<string, number>) =>
  Object.entries(counts).map(([name, value], index) => ({ name, value, color: colorAt(index) }))
