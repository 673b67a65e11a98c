/** What the sample pages of districts show. */
export const sampleRows = Array.from({ length: 35 }, (_, index) => ({
  id: String(index),
  date: `2020-09-${String((index % 16) + 1).padStart(2, '0')}`,
  name: `示例${index + 1}`,
  address: `矿区路 ${[1518, 1517, 1519, 1516][index % 4]} 号`,
}))

/** Rows that can be typed into and removed. */
export const sampleLines = (count: number) =>
  Array.from({ length: count }, () => ({ date: '2020-09-02', name: '示例2', address: '矿区路 1518 号', num: '' }))
