import { mkdirSync, readdirSync, readFileSync, writeFileSync } from 'node:fs'
import { basename, join } from 'node:path'
import { getDocument } from 'pdfjs-dist/legacy/build/pdf.mjs'
import { expect, test } from 'vitest'
import type { Report } from './reportLayout'
import { addDays, today } from './dates'
import { dropOldReports, storeReport } from './reports'
import { dataFolder } from './settings'

mkdirSync(join(dataFolder, 'files'))

const load = (url: string) =>
  getDocument({ data: new Uint8Array(readFileSync(join(dataFolder, url))), verbosity: 0 }).promise

/** The words of a stored report, page by page. */
async function read(url: string): Promise<string[]> {
  const pdf = await load(url)
  return Promise.all(
    Array.from({ length: pdf.numPages }, async (_, index) => {
      const { items } = await (await pdf.getPage(index + 1)).getTextContent()
      return items.map(item => ('str' in item ? item.str.trim() : '')).join('')
    }),
  )
}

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
  expect(pages[1]).toMatch(/^设备结果次数采煤机/)
  expect(pages.at(-1)).toMatch(/采煤机60.*缺陷说明处理人暂无数据签名第(\d+)页，共\1页$/)
})

test.each([6, 8])('%i columns of long codes stay on the page', async count => {
  const columns = Array.from({ length: count }, (_, index) => ({ label: `规格型号${index}` }))
  const url = await storeReport({ title: '设备', tables: [{ columns, rows: [columns.map(() => 'DSJ120/150/2×200')] }] })
  const page = await (await load(url)).getPage(1)
  const { items } = await page.getTextContent()
  const ends = items.map(item => ('str' in item ? item.transform[4] + item.width : 0))
  expect(Math.max(...ends)).toBeLessThan(page.view[2]! - 30)
})

test('a report that cannot be drawn fails alone', async () => {
  const bad = { title: '一', tables: [{ columns: [{ label: '', width: 'wide' }], rows: [] }] } as unknown as Report
  const [failed, drawn] = await Promise.allSettled([storeReport(bad), storeReport({ title: '二' })])
  expect([failed.status, drawn.status]).toEqual(['rejected', 'fulfilled'])
})

test('reports go after a month, other documents stay', async () => {
  const folder = join(dataFolder, 'files')
  const kept = [basename(await storeReport({ title: '三' })), `report-${addDays(today(), -30)}-k1.pdf`, 'k1.pdf']
  for (const name of [`report-${addDays(today(), -31)}-k1.pdf`, ...kept.slice(1)]) writeFileSync(join(folder, name), '')
  const before = readdirSync(folder)
  await dropOldReports()
  const left = readdirSync(folder)
  expect(left).toEqual(expect.arrayContaining(kept))
  expect(left).toHaveLength(before.length - 1)
})
