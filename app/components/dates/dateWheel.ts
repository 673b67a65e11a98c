/**
 * How much of a date a wheel asks for. Its dates are texts, cut to that length: '2024', '2024-03',
 * '2024-03-05', '2024-03-05 08:07'. So they can be compared as they are.
 */
const lengths = { year: 4, 'year-month': 7, date: 10, dateminute: 16, datetime: 16 }
export type DateMode = keyof typeof lengths

export const cut = (date: string, mode: DateMode) => date.slice(0, lengths[mode])

const partsOf = (date: string) => date.split(/[- :]/).map(Number)

const two = (part: number) => String(part).padStart(2, '0')
export const textOf = (parts: number[]) =>
  parts.map((part, place) => ['', '-', '-', ' ', ':'][place]! + two(part)).join('')

const units = ['年', '月', '日', '时', '分']

/** The smallest and largest value of a column. For days it depends on the month. */
const natural = (place: number, [year, month]: number[]): [number, number] =>
  (
    [
      [0, 9999],
      [1, 12],
      [1, place === 2 ? new Date(year!, month!, 0).getDate() : 0],
      [0, 23],
      [0, 59],
    ] as [number, number][]
  )[place]!

/**
 * The columns of the wheel for a date, and the date itself, moved to the nearest one that exists
 * and lies between the first and the last.
 */
export function wheelAt(date: string, first: string, last: string) {
  const [from, to] = [partsOf(first), partsOf(last)]
  const chosen: number[] = []
  const nearest = date < first ? first : date > last ? last : date
  const columns = partsOf(nearest).map((wanted, place) => {
    const isAt = (limit: number[]) => chosen.every((part, before) => part === limit[before])
    let [low, high] = natural(place, chosen)
    if (isAt(from)) low = from[place]!
    if (isAt(to)) high = to[place]!
    chosen.push(Math.max(low, Math.min(high, wanted)))
    return Array.from({ length: high - low + 1 }, (_, step) => ({
      text: `${low + step}${units[place]}`,
      value: low + step,
    }))
  })
  return { date: textOf(chosen), chosen, columns }
}
