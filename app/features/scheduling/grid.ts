import { isShift, VOID } from '../../../contract/scheduling/shifts'
import { getMonthBetween } from '../../core/dates'

/** One day of a row. What a stored entry holds beyond this travels with it. */
export interface Cell {
  date: string
  shiftType: string
  select?: boolean
  beginTime?: string
  endTime?: string
  classTypeId?: string
  id?: string
  schedulingId?: string
  createdBy?: string
  createdTime?: string
  attendanceTypeId?: string
}

/** A person, or a group of a district, with a cell for each day. */
export interface Row {
  id: string
  name: string
  jobNumber?: string
  orgId?: string
  schedulingTeamId?: string
  /** Stands in the stored schedule: it can be changed, not taken out. */
  disabled?: boolean
  dateList: Cell[]
}

/** What is put into the chosen cells. */
export type Shift = Pick<Cell, 'shiftType' | 'beginTime' | 'endTime' | 'classTypeId'>

// Nothing here changes a row in place: a row that stays the same object is not drawn again.

export const emptyCells = (first: string, last: string): Cell[] =>
  getMonthBetween(first, last).map(({ sday }) => ({ date: sday, shiftType: '', select: false }))

export const isVoid = ({ shiftType }: Cell) => shiftType === VOID

const withCells = (row: Row, change: (cell: Cell, index: number) => Cell): Row => {
  const dateList = row.dateList.map(change)
  return dateList.every((cell, index) => cell === row.dateList[index]) ? row : { ...row, dateList }
}

/** Selects a cell, or no longer. */
export function toggleCell(rows: Row[], row: number, column: number): Row[] {
  const toggle = (cell: Cell, index: number) =>
    index === column && !isVoid(cell) ? { ...cell, select: !cell.select } : cell
  return rows.map((other, index) => (index === row ? withCells(other, toggle) : other))
}

export const selectRow = (rows: Row[], row: number): Row[] =>
  rows.map((other, index) =>
    index === row ? withCells(other, cell => (isVoid(cell) || cell.select ? cell : { ...cell, select: true })) : other,
  )

export const hasSelection = ({ dateList }: Row) => dateList.some(({ select }) => select)

export const setSelected = (rows: Row[], shift: Shift): Row[] =>
  rows.map(row => withCells(row, cell => (cell.select ? { ...cell, ...shift, select: false } : cell)))

/** For each day how many rows work each of these shifts. */
export const countsByDay = (rows: Row[], names: string[]): number[][] =>
  (rows[0]?.dateList ?? []).map((_, column) =>
    names.map(name => rows.filter(({ dateList }) => dateList[column]!.shiftType === name).length),
  )

/** The chosen rows in their order. Whoever was there before keeps his cells. */
export function chooseRows(
  rows: Row[],
  chosen: Omit<Row, 'dateList'>[],
  empty: Cell[],
  key: 'id' | 'jobNumber',
): Row[] {
  const known = new Map(rows.map(row => [row[key], row.dateList]))
  return chosen.map(row => ({ ...row, dateList: known.get(row[key]) ?? empty }))
}

/** Who worked on the seven days before these and still can, with the shifts of the same weekdays. */
export function repeated(before: Row[], everybody: Omit<Row, 'dateList'>[], empty: Cell[]): Row[] {
  const known = new Map(before.map(row => [row.id, row.dateList]))
  return everybody.flatMap(row => {
    const week = known.get(row.id)
    if (!week?.some(({ shiftType }) => isShift(shiftType))) return []
    const dateList = empty.map((cell, index) => {
      const last = week[index % 7]!
      if (isVoid(last)) return cell
      const { shiftType, beginTime, endTime, classTypeId } = last
      return { ...cell, shiftType, beginTime, endTime, classTypeId }
    })
    return [{ ...row, dateList }]
  })
}

/** What is published by now, with the shifts that were set here since it was `opened`. Added rows stand first. */
export function withChanges(now: Row[], rows: Row[], opened: Row[]): Row[] {
  const [mine, before] = [rows, opened].map(list => new Map(list.map(row => [row.id, row.dateList])))
  const merged = now.map(row =>
    withCells(row, (cell, index) => {
      const set = mine!.get(row.id)?.[index]
      if (!set || isVoid(cell) || set.shiftType === (before!.get(row.id)?.[index]?.shiftType ?? '')) return cell
      const { shiftType, beginTime, endTime, classTypeId } = set
      return { ...cell, shiftType, beginTime, endTime, classTypeId }
    }),
  )
  return [...rows.filter(row => !row.disabled && !now.some(({ id }) => id === row.id)), ...merged]
}

/** What a cell held in each of these grids, for what is sent of it. */
export function shiftsIn(grids: Row[][]): (id: string, date: string) => { shiftType: string }[] {
  const known = grids.map(
    rows => new Map(rows.flatMap(row => row.dateList.map(cell => [`${row.id} ${cell.date}`, cell.shiftType]))),
  )
  return (id, date) => known.map(shifts => ({ shiftType: shifts.get(`${id} ${date}`) ?? '' }))
}

export const isComplete = (rows: Row[]) => rows.every(({ dateList }) => dateList.every(({ shiftType }) => shiftType))

/** What there is to send, row by row: void entries stay as they are. */
export const entriesOf = <Entry>(rows: Row[], write: (row: Row, cell: Cell) => Entry): Entry[] =>
  rows.flatMap(row => row.dateList.filter(cell => !isVoid(cell)).map(cell => write(row, cell)))

/** The stored entries of each person or group as rows, with a cell for every day. */
export const storedRows = <Entry extends Cell>(
  byKey: Record<string, Entry[]>,
  days: readonly { sday: string }[],
  describe: (key: string, entries: Entry[]) => Omit<Row, 'dateList'>,
): Row[] =>
  Object.entries(byKey).map(([key, entries]) => {
    const ofDay = new Map(entries.map(entry => [entry.date, entry]))
    return {
      ...describe(key, entries),
      dateList: days.map(({ sday }) => ofDay.get(sday) ?? { date: sday, shiftType: '' }),
    }
  })
