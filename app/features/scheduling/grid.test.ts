/*
 * Checks the grid's pure functions and the day ranges around them, without a screen or a server.
 * Grid cases build rows from short letters with `row`, pass them through one or more functions and
 * compare the text that `draw` makes of the result, so types and selection are checked together.
 * Identity, ids and dates do not show in that text and are compared on their own. Dates are plain
 * strings that sort in calendar order, which the range functions rely on.
 */
import { expect, test } from 'vitest'
import { firstFree, rangeBetween, windowAround } from './dayRange'
import {
  chooseRows,
  countsByDay,
  emptyCells,
  entriesOf,
  isComplete,
  repeated,
  selectRow,
  setSelected,
  storedRows,
  toggleCell,
  withChanges,
  type Row,
} from './grid'
import { offerForTeams } from './offers'

/** Rows as they look: one letter a cell, X for a void one, in brackets while it is selected. */
const draw = (rows: Row[]) =>
  rows.map(
    ({ name, dateList }) =>
      `${name} ${dateList.map(({ shiftType, select }) => (select ? `(${shiftType || '-'})` : shiftType || '-')).join(' ')}`,
  )
/**
 * A dash becomes an empty type, `X` the void type, and other text is the shift itself. Days count
 * from 2026-03-01 behind a fixed zero, so a row can have at most nine cells with proper dates.
 * Cell ids are the name and the index: the first cell of 甲 is `甲0`.
 */
const row = (name: string, ...shifts: string[]): Row => ({
  id: name,
  name,
  jobNumber: name,
  dateList: shifts.map((shift, day) => ({
    date: `2026-03-0${day + 1}`,
    shiftType: { '-': '', X: '作废' }[shift] ?? shift,
    id: `${name}${day}`,
  })),
})
const rows = () => [row('甲', '早', 'X', '-'), row('乙', '-', '休', '中')]
const night = { shiftType: '夜', beginTime: '00:00', endTime: '08:00' }

// Void cells refuse selection, so a later `setSelected` has nothing to overwrite in them. In the
// last case 乙 is recognised by `jobNumber` and keeps the old cells, 丙 is new and gets the three
// empty ones, and 甲 goes because the chosen list lacks that row.
test.each<[string, (rows: Row[]) => Row[], string[]]>([
  ['a tap selects', rows => toggleCell(rows, 0, 0), ['甲 (早) 作废 -', '乙 - 休 中']],
  ['a second tap deselects', rows => toggleCell(toggleCell(rows, 0, 0), 0, 0), ['甲 早 作废 -', '乙 - 休 中']],
  ['a void cell stays', rows => setSelected(toggleCell(rows, 0, 1), night), ['甲 早 作废 -', '乙 - 休 中']],
  [
    'a name selects its row, and never deselects',
    rows => selectRow(selectRow(rows, 0), 0),
    ['甲 (早) 作废 (-)', '乙 - 休 中'],
  ],
  [
    'a shift replaces what is selected, in several rows',
    rows => setSelected(toggleCell(selectRow(rows, 0), 1, 2), night),
    ['甲 夜 作废 夜', '乙 - 休 夜'],
  ],
  [
    'whoever stays keeps his cells, selection included; others come empty or go',
    rows =>
      chooseRows(toggleCell(rows, 1, 2), [row('丙'), row('乙')], emptyCells('2026-03-01', '2026-03-03'), 'jobNumber'),
    ['丙 - - -', '乙 - 休 (中)'],
  ],
])('%s', (_, change, expected) => expect(draw(change(rows()))).toEqual(expected))

test('a row without a change stays the same object, so that it is not drawn again', () => {
  const before = rows()
  const after = toggleCell(before, 0, 0)
  // Compared with `===` first, because `toEqual` on the rows would also accept an equal copy.
  expect([after[0] === before[0], after[1] === before[1]]).toEqual([false, true])
})

test('what is counted, missing and sent', () => {
  // One inner list a day, in the order of the names asked for. The second day holds a void cell
  // and 休, so it gives [0, 0, 1]: void and empty cells count for nothing.
  expect(countsByDay(rows(), ['早', '中', '休'])).toEqual([
    [1, 0, 0],
    [0, 0, 1],
    [0, 1, 0],
  ])
  // A void cell counts as filled, since its type is not empty; the dashes in `rows()` are what
  // make it incomplete.
  expect([isComplete(rows()), isComplete([row('甲', 'X', '早')])]).toEqual([false, true])
  expect(
    entriesOf([row('甲', '早', 'X'), row('乙', '休', '中')], ({ id }, cell) => `${id} ${cell.id} ${cell.shiftType}`),
  ).toEqual(['甲 甲0 早', '乙 乙0 休', '乙 乙1 中'])
})

// Only the first of two days is stored; the second must come out as an empty cell, or the columns
// would no longer line up with the days.
test('a stored schedule has a cell for every day, also where an entry is missing', () => {
  const [first] = row('甲', '早').dateList
  const stored = storedRows({ u1: [first!] }, [{ sday: '2026-03-01' }, { sday: '2026-03-02' }], id => ({
    id,
    name: '甲',
  }))
  expect(draw(stored)).toEqual(['甲 早 -'])
})

// The window reaches 31 days either way. 2026-04-19 less 31 days is 2026-03-19, later than today,
// so the start moves there; 2026-03-25 less 31 days lies before today, so the start it was given
// stays.
test.each([
  ['today', '2026-03-10', undefined, '2026-03-10', '2026-04-10'],
  ['ten days ahead: the window still starts today', '2026-03-20', undefined, '2026-03-10', '2026-04-20'],
  ['forty days ahead: it moves on', '2026-04-19', undefined, '2026-03-19', '2026-05-20'],
  ['and does not come back', '2026-03-25', '2026-03-19', '2026-03-19', '2026-04-25'],
])('the first tap of a range, %s', (_, first, start = '2026-03-10', from, to) =>
  expect(windowAround({ start }, first, '2026-03-10')).toEqual({ start: from, end: to, first }),
)

// In the last case neither end is marked, but the 13th lies between them, and that is enough to
// refuse the range.
test.each([
  ['2026-03-10', '2026-03-12', ['2026-03-10', '2026-03-12']],
  ['2026-03-12', '2026-03-10', ['2026-03-10', '2026-03-12']],
  ['2026-03-14', '2026-03-14', ['2026-03-14', '2026-03-14']],
  ['2026-03-12', '2026-03-14', undefined],
])('a range from %s to %s touches no marked day', (one, other, expected) =>
  expect(rangeBetween(one, other, { '2026-03-13': '已排' })).toEqual(expected),
)

test('teams are set together only within one shift system', () => {
  const group = (id: string, classType: string, ...shifts: string[]) => ({
    ...{ id, orgId: id, orgName: id, schedulingTeamId: '', schedulingTeamName: '', classType, classTypeId: classType },
    detailList: shifts.map(scheduling => ({ scheduling, beginTime: '', endTime: '' })),
  })
  const groups = [
    group('甲', '三班制', '早班', '中班'),
    group('乙', '三班制', '早班', '中班'),
    group('丙', '两班制', '白班'),
    group('丁', '四六制'),
  ]
  // Selects the single empty cell of each named group; the other rows stay unselected and must not
  // influence the offer.
  const offer = (...selected: string[]) =>
    offerForTeams(
      groups,
      groups.map(({ id }) => (selected.includes(id) ? selectRow([row(id, '-')], 0)[0]! : row(id, '-'))),
    )
  expect(offer()).toBe('请先选择需要设置的区域')
  expect(offer('甲', '丙')).toBe('所选内容的班制不同，不可批量设置班次')
  // 丁 has a shift system but no shifts in it, which is a different answer from having selected
  // nothing.
  expect(offer('丁')).toBe('没有可用的排班班次')
  expect(offer('甲', '乙')).toMatchObject({
    classType: '三班制',
    shifts: [{ shiftType: '早班' }, { shiftType: '中班' }],
  })
})

test('after somebody else was faster his shifts stand, with those that were set here since', () => {
  const published = (...rows: Row[]) => rows.map(row => ({ ...row, disabled: true }))
  const opened = published(row('甲', '早', '早', '中'), row('乙', '早', '早', '早'))
  // 甲 has changed the second and third day since opening, and 丙 was added. 乙 is marked as
  // published but is gone from `now`, so that row must not come back.
  const edited = [...published(row('甲', '早', '夜', '夜'), opened[1]!), row('丙', '中', '中', '中')]
  const now = published(row('甲', '休', '中', 'X'), row('丁', '早', '早', '早'))
  // First day: unchanged here, so the newer 休 stands. Second: 早 became 夜 here, so 夜 wins over 中.
  // Third: changed here too, but void by now, and void wins.
  expect(draw(withChanges(now, edited, opened))).toEqual(['丙 中 中 中', '甲 休 夜 作废', '丁 早 早 早'])
})

test.each([
  ['.......xx', ['01', '07']],
  ['xx..x....', ['03', '04']],
  ['x........', ['02', '08']],
  ['xxxxxxxx.', ['09', '09']],
  ['xxxxxxxxx', undefined],
])('of "%s" the first free days are %j', (days, found) => {
  const statuses = [...days].map((_, index) => ({ date: `0${index + 1}` }))
  // Free days get an empty mark instead of none, so a key alone must not count as taken. In
  // `xx..x....` the free run from the third day ends before the fifth: 03 to 04.
  const marks = Object.fromEntries(statuses.map(({ date }, index) => [date, days[index] === 'x' ? '已排' : '']))
  expect(firstFree(statuses, marks)).toEqual(found)
})

test('a week begins with the day that has been tapped', () => {
  const days = emptyCells('2026-03-01', '2026-03-31')
  // Starts at the tapped 9th although earlier days are free, and stops at the 11th because the
  // 12th is marked.
  expect(firstFree(days, { '2026-03-12': '已排' }, '2026-03-09')).toEqual(['2026-03-09', '2026-03-11'])
})

test('a week goes on as the one before, for those who are still there, and what was empty or void stays open', () => {
  const before = [
    row('甲', '早', 'X', '休', '-', '早', '早', '中'),
    row('乙', '早', '早', '早', '早', '早', '早', '早'),
  ]
  const everybody = [
    { id: '甲', name: '甲' },
    { id: '丙', name: '丙' },
  ]
  // Eight days are filled from seven, so the last one takes index 7 % 7 = 0 and repeats the first
  // shift. 乙 is no longer among the people and 丙 has no week to repeat, so both are left out.
  const rows = repeated(before, everybody, emptyCells('2026-03-08', '2026-03-15'))
  expect(draw(rows)).toEqual(['甲 早 - 休 - 早 早 中 早'])
  // The new cell has its own date and no id: only the shift is copied, as a stored id would tie it
  // to last week's entry.
  expect(rows[0]!.dateList.map(({ date, id }) => [date, id])[7]).toEqual(['2026-03-15', undefined])
})
