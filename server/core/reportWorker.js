/*
 * Draws reports as PDF in a worker thread, so that the laying out does not hold up the thread that
 * asked. Fonts, access rules and table layouts are set once on loading. Then each message brings a
 * document and a path, and is answered with 'drawn' after the file is written; the answer does not
 * name its document.
 */
import { createRequire } from 'node:module'
import { dirname, join } from 'node:path'
import { parentPort } from 'node:worker_threads'
import pdfmake from 'pdfmake'

const fonts = join(dirname(createRequire(import.meta.url).resolve('@embedpdf/fonts-sc')), '../fonts')
pdfmake.setFonts({
  Noto: { normal: join(fonts, 'NotoSansHans-Regular.otf'), bold: join(fonts, 'NotoSansHans-Medium.otf') },
})
// Whatever a report shows lies in the data folder.
pdfmake.setUrlAccessPolicy(() => false)
pdfmake.setLocalAccessPolicy(() => true)
/** A table whose head is in this row. */
const headIn = head => ({
  // With `head` 1, row 0 holds the heading: no line is drawn above it, and the shade falls on row
  // 1.
  hLineWidth: row => (row < head ? 0 : 0.5),
  vLineWidth: () => 0,
  hLineColor: () => '#D5D9E0',
  fillColor: row => (row === head ? '#EEF3FF' : null),
  paddingTop: () => 5,
  paddingBottom: () => 5,
})
pdfmake.addTableLayouts({
  report: headIn(0),
  headed: headIn(1),
  facts: {
    hLineWidth: () => 0,
    vLineWidth: () => 0,
    paddingLeft: () => 0,
    paddingTop: () => 2,
    paddingBottom: () => 2,
  },
})

const look = {
  pageSize: 'A4',
  pageMargins: [36, 40, 36, 48],
  defaultStyle: { font: 'Noto', fontSize: 9, lineHeight: 1.2 },
  styles: {
    title: { fontSize: 18, bold: true, alignment: 'center', margin: [0, 0, 0, 12] },
    heading: { fontSize: 11, bold: true, margin: [0, 14, 0, 6] },
    head: { bold: true },
  },
  footer: (page, pages) => ({
    text: `第${page}页，共${pages}页`,
    alignment: 'center',
    color: '#666666',
    margin: [0, 16],
  }),
}

parentPort.on('message', async ({ document, path }) => {
  // The document is spread last, so a key it shares with `look`, such as `styles`, would replace
  // that one whole.
  await pdfmake.createPdf({ ...look, ...document }).write(path)
  parentPort.postMessage('drawn')
})
