import { today } from './dates'
import { pictureOf } from './reportPictures'

type Cell = string | number | null | undefined

interface Table {
  /** Stands above the table. */
  heading?: string
  /**
   * `width` is in points, of which a page has 523, or 770 across if there are many columns. Columns
   * without one share what is left; "auto" follows the text.
   */
  columns: { label: string; width?: number | '*' | 'auto'; align?: 'left' | 'center' | 'right' }[]
  rows: Cell[][]
}

export interface Report {
  title: string
  /** What is told once, by its label: `{ 班组: '采煤一班', 日期: '2026-03-01' }`. What has no value is left out. */
  facts?: Record<string, Cell>
  tables?: Table[]
  /** Signatures and photographs at the end, by the address under which this system stores them. */
  pictures?: { label: string; url: string }[]
}

/** A table with a column for each of these: its label, and what it shows of a row. */
export const tableFrom = <Row>(rows: Row[], columns: Record<string, (row: Row) => Cell>): Table => ({
  columns: Object.keys(columns).map(label => ({ label })),
  rows: rows.map(row => Object.values(columns).map(show => show(row))),
})

/** Days as the facts of a report name them. */
export const fromTo = (first = '', last = today()) =>
  first ? `${first.slice(0, 10)} 至 ${last.slice(0, 10)}` : `截至 ${last.slice(0, 10)}`

const written = (cell: Cell) => (cell == null ? '' : String(cell))

/** A code without a blank would push its column beyond the edge of the page. */
const breakOf = (text: string) => (/[!-~×]{12}/.test(text) ? 'break-all' : 'normal')

/** Rows stay on one page, unless one could fill it. */
const isShort = (row: Cell[]) => row.every(cell => written(cell).length < 200)

function tableOf({ heading, columns, rows }: Table): object[] {
  const cells = rows.map(row =>
    columns.map(({ align = 'left' }, index) => {
      const text = written(row[index])
      return { text, alignment: align, wordBreak: breakOf(text) }
    }),
  )
  const nothing = [
    { text: '暂无数据', colSpan: columns.length, alignment: 'center' },
    ...columns.slice(1).map(() => ''),
  ]
  // As a part of the table it never stands alone at the foot of a page, and is told again on the next.
  const above = heading
    ? [[{ text: heading, style: 'heading', colSpan: columns.length }, ...columns.slice(1).map(() => '')]]
    : []
  return [
    {
      layout: heading ? 'headed' : 'report',
      table: {
        headerRows: above.length + 1,
        keepWithHeaderRows: 1,
        dontBreakRows: rows.every(isShort),
        widths: columns.map(({ width = '*' }) => width),
        body: [
          ...above,
          columns.map(({ label, align = 'left' }) => ({ text: label, alignment: align, style: 'head' })),
          ...(rows.length ? cells : [nothing]),
        ],
      },
    },
  ]
}

/** Two facts stand beside each other. */
function factsOf(facts: Record<string, Cell>): object {
  const texts = Object.entries(facts).flatMap(([label, value]) =>
    written(value) ? { text: `${label}：${written(value)}` } : [],
  )
  const pairs = texts.flatMap((text, index) => (index % 2 ? [] : [[text, texts[index + 1] ?? '']]))
  return { layout: 'facts', table: { widths: ['*', '*'], body: pairs } }
}

/** Three stand beside each other. */
async function picturesOf(pictures: NonNullable<Report['pictures']>): Promise<object[]> {
  const drawn = await Promise.all(
    pictures.map(async ({ label, url }) => ({ stack: [{ text: label, style: 'heading' }, await pictureOf(url)] })),
  )
  return drawn.flatMap((_, index) =>
    index % 3
      ? []
      : {
          unbreakable: true,
          margin: [0, 12, 0, 0],
          columns: [0, 1, 2].map(next => drawn[index + next] ?? ''),
        },
  )
}

/** More columns than an upright page has room for. */
const isWide = ({ columns }: Table) => columns.filter(({ width }) => !width).length > 6

/** The report as the drawing library takes it. */
export const layOut = async ({ title, facts, tables = [], pictures = [] }: Report): Promise<object> => ({
  pageOrientation: tables.some(isWide) ? 'landscape' : 'portrait',
  info: { title },
  content: [
    { text: title, style: 'title' },
    ...(facts ? [factsOf(facts)] : []),
    ...tables.flatMap(tableOf),
    ...(await picturesOf(pictures)),
  ],
})
