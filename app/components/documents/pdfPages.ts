import type { PDFPageProxy } from 'pdfjs-dist'
import worker from 'pdfjs-dist/legacy/build/pdf.worker.mjs?worker&url'
import { canClone } from './cloned'

/** Begins to read a PDF. What reads it is loaded with the first one. */
export async function readPdf(url: string) {
  const [{ getDocument, GlobalWorkerOptions }, { PdfLetters }] = await Promise.all([
    import('pdfjs-dist/legacy/build/pdf.mjs'),
    import('./pdfLetters'),
  ])
  GlobalWorkerOptions.workerSrc = worker
  return getDocument({
    url,
    isEvalSupported: false,
    // Such a picture is closed together with its page, also for the others that show it, unless each has a copy.
    isOffscreenCanvasSupported: canClone,
    CMapReaderFactory: PdfLetters,
  })
}

/** Draws a page so many dots wide, unless nobody wants it any more by the time that it is ready. */
export async function drawPage(
  page: PDFPageProxy,
  canvas: HTMLCanvasElement,
  wide: number,
  isWanted: () => boolean,
): Promise<void> {
  const viewport = page.getViewport({ scale: wide / page.getViewport({ scale: 1 }).width })
  // Aside, so that the page stays to be seen while it is drawn larger.
  const size = { width: viewport.width, height: viewport.height }
  const sheet = Object.assign(document.createElement('canvas'), size)
  await page.render({ canvasContext: sheet.getContext('2d')!, viewport }).promise
  if (isWanted()) {
    canvas.style.aspectRatio = `${viewport.width} / ${viewport.height}`
    Object.assign(canvas, size).getContext('2d')!.drawImage(sheet, 0, 0)
  }
  sheet.width = 0
}
