/*
 * Draws real reports into the data folder and checks the PDFs by their text, page size and image
 * objects. `storeReport` answers with an address that is looked up under that folder; `load` opens
 * it, and `read` turns it into one string a page. Pictures and old reports are written into
 * `files` next to what earlier tests have stored, so the last test compares with what was there
 * before.
 */
import { mkdirSync, readdirSync, readFileSync, writeFileSync } from 'node:fs'
import { basename, join } from 'node:path'
import { crc32, deflateSync } from 'node:zlib'
import { getDocument } from 'pdfjs-dist/legacy/build/pdf.mjs'
import { expect, test } from 'vitest'
import { fromTo, tableFrom, type Report } from './reportLayout'
import { addDays, today } from './dates'
import { dropOldReports, storeReport } from './reports'
import { dataFolder } from './settings'

// Without `recursive` this throws if `files` is already there or the data folder is not, so the
// tests need a fresh data folder.
mkdirSync(join(dataFolder, 'files'))

const load = (url: string) =>
  getDocument({ data: new Uint8Array(readFileSync(join(dataFolder, url))), verbosity: 0 }).promise

/** The words of a stored report, page by page. */
async function read(url: string): Promise<string[]> {
  const pdf = await load(url)
  return Promise.all(
    Array.from({ length: pdf.numPages }, async (_, index) => {
      const { items } = await (await pdf.getPage(index + 1)).getTextContent()
      // Pieces are trimmed and joined without blanks, so the patterns below run on from one cell
      // to the next.
      return items.map(item => ('str' in item ? item.str.trim() : '')).join('')
    }),
  )
}

/**
 * Sixty rows with 90 characters in one cell, enough to need several pages.
 */
const table = {
  columns: [{ label: '设备', width: 90 }, { label: '结果' }, { label: '次数', align: 'right' as const }],
  rows: Array.from({ length: 60 }, (_, index) => [`采煤机${index + 1}`, '油位正常，截齿完好。'.repeat(9), index]),
}

test('a report holds its words, with the head of its table on every page', async () => {
  const pages = await read(
    await storeReport({
      title: '设备点检报表',
      facts: { 班组: '采煤一班', 月份: '2026-03' },
      tables: [table, { heading: '缺陷', columns: [{ label: '说明' }, { label: '处理人' }], rows: [] }],
      pictures: [{ label: '签名', url: '/files/gone.png' }],
    }),
  )
  expect(pages.length).toBeGreaterThan(2)
  expect(pages[0]).toMatch(/^设备点检报表班组：采煤一班月份：2026-03设备结果次数采煤机1油位正常/)
  // The second page starts with the head of the table again, not with the title.
  expect(pages[1]).toMatch(/^设备结果次数采煤机/)
  // The empty table says 暂无数据, the lost picture leaves its label, and \1 asks that the last page
  // number equals the total.
  expect(pages.at(-1)).toMatch(/采煤机60.*缺陷说明处理人暂无数据签名第(\d+)页，共\1页$/)
})

test('no heading stands alone at the foot of a page', async () => {
  // Tables of one to four rows, so that page ends fall at different places in them. Each heading
  // ends in 。 for the pattern below to find.
  const visits = Array.from({ length: 60 }, (_, index) => ({
    heading: `点检人${index}。`,
    columns: [{ label: '点检项' }, { label: '结果' }],
    rows: Array.from({ length: 1 + (index % 4) }, () => ['润滑系统', '正常']),
  }))
  const pages = await read(
    await storeReport({ title: '点检记录', facts: { 班组: '采煤一班', 搜索: '' }, tables: visits }),
  )
  expect(pages.length).toBeGreaterThan(4)
  // No page may end with a heading, alone or with the head of its table, right before the footer.
  // The fact without a value must not show either.
  expect(pages.join()).not.toMatch(/搜索|。(点检项结果)?第\d+页/)
})

test.each([6, 7, 8])('%i columns of long codes stay on the page', async count => {
  const columns = Array.from({ length: count }, (_, index) => ({ label: `规格型号${index}` }))
  const url = await storeReport({ title: '设备', tables: [{ columns, rows: [columns.map(() => 'DSJ120/150/2×200')] }] })
  const page = await (await load(url)).getPage(1)
  const { items } = await page.getTextContent()
  // `transform[4]` is where a piece starts from the left; with its width added, it gives the right
  // end.
  const ends = items.map(item => ('str' in item ? item.transform[4] + item.width : 0))
  // The right margin is 36 points, so text may reach less than 6 points into it.
  expect(Math.max(...ends)).toBeLessThan(page.view[2]! - 30)
  const [, , width, height] = page.view as [number, number, number, number]
  // Six columns without a width still fit an upright page; from the seventh on it is turned.
  expect(width > height).toBe(count > 6)
})

test('a report tells which days it is about, and shows rows by its columns', () => {
  expect([
    fromTo('2026-03-01 08:00:00', '2026-03-05 23:59:59'),
    fromTo('2026-03-01'),
    fromTo('', '2026-03-05'),
  ]).toEqual(['2026-03-01 至 2026-03-05', `2026-03-01 至 ${today()}`, '截至 2026-03-05'])
  const parts = [{ name: '截齿', num: 0 }]
  expect(tableFrom(parts, { 名称: ({ name }) => name, 数量: ({ num }) => num })).toEqual({
    columns: [{ label: '名称' }, { label: '数量' }],
    rows: [['截齿', 0]],
  })
})

test('a report that cannot be drawn fails alone', async () => {
  const bad = { title: '一', tables: [{ columns: [{ label: '', width: 'wide' }], rows: [] }] } as unknown as Report
  // Both are asked for at once, so that a failure of the first could reach the second.
  const [failed, drawn] = await Promise.allSettled([storeReport(bad), storeReport({ title: '二' })])
  expect([failed.status, drawn.status]).toEqual(['rejected', 'fulfilled'])
})

/** A grey PNG, or one with colours and transparency, whose head may lie. */
function png(
  width: number,
  height: number,
  type: 0 | 6 = 0,
  pixels = Buffer.alloc(height * (1 + width * (type ? 4 : 1))),
) {
  // A chunk of a PNG: the length of the content alone, the name, the content, then a checksum over
  // name and content.
  const part = (name: string, content: Buffer) => {
    const body = Buffer.concat([Buffer.from(name), content])
    const numbers = Buffer.alloc(8)
    numbers.writeUInt32BE(content.length)
    numbers.writeUInt32BE(crc32(body), 4)
    return Buffer.concat([numbers.subarray(0, 4), body, numbers.subarray(4)])
  }
  const head = Buffer.alloc(13)
  head.writeUInt32BE(width)
  head.writeUInt32BE(height, 4)
  // Eight bits a value, then the type of colour. The three bytes left at 0 mean the standard
  // compression and filter, and no interlacing.
  head.set([8, type], 8)
  const start = Buffer.from('\x89PNG\r\n\x1a\n', 'latin1')
  return Buffer.concat([start, part('IHDR', head), part('IDAT', deflateSync(pixels)), part('IEND', Buffer.alloc(0))])
}

/**
 * A valid picture outside `files`: if the drawing below could load it, an image would be counted.
 */
const secret = join(dataFolder, 'secret.png')
writeFileSync(secret, png(9, 9))

// The number is how many image objects the PDF must hold; transparency adds a second one as a
// mask. 12,000 × 12,000 × 4 is 576 million bytes, over the limit of 208 million by the head alone.
// The next claims a single pixel but unpacks to 262 million, which shows only while unpacking. The
// JPEG passes by its first bytes, yet the report must still come out without it.
test.each<[string, Buffer | string, number]>([
  ['a signature', png(300, 150, 6), 2],
  ['a photograph of 50 megapixels', png(8160, 6120), 1],
  ['one that is far too large', png(12_000, 12_000, 6, Buffer.alloc(10)), 0],
  ['one that unpacks to more than its head says', png(1, 1, 6, Buffer.alloc(250 << 20)), 0],
  ['one that breaks off', png(300, 150, 6).subarray(0, 60), 0],
  ['one of no known kind', png(9, 9, 5 as 6), 0],
  ['a photograph without a picture', Buffer.from([0xff, 0xd8, 0xff, 0xe0, 0, 4, 0, 0]), 0],
  [
    'a drawing that shows a file of the server',
    `<svg xmlns="http://www.w3.org/2000/svg"><image href="${secret}" width="9" height="9"/></svg>`,
    0,
  ],
])('the picture in a report: %s', async (_, content, images) => {
  writeFileSync(join(dataFolder, 'files/picture.png'), content)
  const url = await storeReport({ title: '点检', pictures: [{ label: '签名', url: '/files/picture.png' }] })
  expect(readFileSync(join(dataFolder, url), 'latin1').match(/Subtype \/Image/g) ?? []).toHaveLength(images)
  // Whatever becomes of the picture, the report is drawn and keeps the label.
  expect((await read(url))[0]).toContain('签名')
})

test('reports go after a month, other documents stay', async () => {
  const folder = join(dataFolder, 'files')
  // A report of 30 days ago stays and one of 31 days goes; `k1.pdf` does not have the name of a
  // report.
  const kept = [basename(await storeReport({ title: '三' })), `report-${addDays(today(), -30)}-k1.pdf`, 'k1.pdf']
  for (const name of [`report-${addDays(today(), -31)}-k1.pdf`, ...kept.slice(1)]) writeFileSync(join(folder, name), '')
  const before = readdirSync(folder)
  await dropOldReports()
  const left = readdirSync(folder)
  expect(left).toEqual(expect.arrayContaining(kept))
  // Exactly one file is gone, so the reports that earlier tests stored today have stayed as well.
  expect(left).toHaveLength(before.length - 1)
})
