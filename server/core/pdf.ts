/** A4 in points, and how much fits on it in letters of 11 points. */
const page = { width: 595, height: 842, margin: 56, letter: 11, leading: 19, columns: 43, rows: 36 }

const isNarrow = (letter: string) => letter >= ' ' && letter <= '~'

/** Breaks a line where the page ends; narrow letters count half. */
function wrap(line: string): string[] {
  const lines = ['']
  let used = 0
  for (const letter of line) {
    const width = isNarrow(letter) ? 0.5 : 1
    if (used + width > page.columns) {
      lines.push('')
      used = 0
    }
    lines[lines.length - 1] += letter
    used += width
  }
  return lines
}

const hex = (text: string) => `<${Buffer.from(text, 'utf16le').swap16().toString('hex')}>`

const drawn = (lines: string[], heading?: string) =>
  [
    'BT',
    `1 0 0 1 ${page.margin} ${page.height - page.margin - page.letter} Tm ${page.leading} TL`,
    ...(heading ? [`/F 18 Tf ${hex(heading)} Tj T* T*`] : []),
    `/F ${page.letter} Tf`,
    ...lines.map(line => `${hex(line)} Tj T*`),
    'ET',
  ].join('\n')

/**
 * A plain document in PDF for demo records: made at once, because it names a standard Chinese font
 * that readers bring along. What users ask for is a report, `storeReport`.
 */
export function pdf(title: string, text: string[]): Buffer {
  const lines = text.flatMap(wrap)
  const pages = [drawn(lines.slice(0, page.rows - 2), title)]
  for (let from = page.rows - 2; from < lines.length; from += page.rows)
    pages.push(drawn(lines.slice(from, from + page.rows)))

  const objects = [
    '<< /Type /Catalog /Pages 2 0 R >>',
    `<< /Type /Pages /Count ${pages.length} /Kids [${pages.map((_, index) => `${6 + index * 2} 0 R`).join(' ')}] >>`,
    '<< /Type /Font /Subtype /Type0 /BaseFont /STSong-Light /Encoding /UniGB-UTF16-H /DescendantFonts [4 0 R] >>',
    '<< /Type /Font /Subtype /CIDFontType0 /BaseFont /STSong-Light /CIDSystemInfo << /Registry (Adobe) /Ordering (GB1) /Supplement 5 >> /FontDescriptor 5 0 R /DW 1000 /W [1 95 500] >>',
    '<< /Type /FontDescriptor /FontName /STSong-Light /Flags 6 /FontBBox [-25 -254 1000 880] /ItalicAngle 0 /Ascent 880 /Descent -120 /CapHeight 880 /StemV 93 >>',
    ...pages.flatMap((content, index) => [
      `<< /Type /Page /Parent 2 0 R /MediaBox [0 0 ${page.width} ${page.height}] /Resources << /Font << /F 3 0 R >> >> /Contents ${7 + index * 2} 0 R >>`,
      `<< /Length ${content.length} >>\nstream\n${content}\nendstream`,
    ]),
  ]
  let file = '%PDF-1.7\n'
  const places = objects.map((object, index) => {
    const place = file.length
    file += `${index + 1} 0 obj\n${object}\nendobj\n`
    return place
  })
  const end = file.length
  file += `xref\n0 ${objects.length + 1}\n0000000000 65535 f \n${places.map(place => `${String(place).padStart(10, '0')} 00000 n \n`).join('')}`
  return Buffer.from(
    `${file}trailer\n<< /Size ${objects.length + 1} /Root 1 0 R >>\nstartxref\n${end}\n%%EOF\n`,
    'latin1',
  )
}
