import { readFile } from 'node:fs/promises'
import { basename, join } from 'node:path'
import { Readable } from 'node:stream'
import { createInflate } from 'node:zlib'
import { stored } from './uploads'

/** In bytes: a photograph of 50 megapixels, unpacked to be drawn. */
const MOST = 52_000_000 * 4

const NO_PICTURE = { text: '' }

/** How many values a pixel has, by the type of colour in the head of a PNG. */
const values: Record<number, number> = { 0: 1, 2: 3, 3: 1, 4: 2, 6: 4 }

/** The packed pixels of a PNG. */
function* pixelsOf(png: Buffer) {
  for (let at = 8; at + 8 <= png.length; at += 12 + png.readUInt32BE(at))
    if (png.toString('latin1', at + 4, at + 8) === 'IDAT') yield png.subarray(at + 8, at + 8 + png.readUInt32BE(at))
}

/**
 * Whether a PNG is as large as its head says, and not too large. It is unpacked piece by piece, and nothing is kept.
 */
async function isWhole(png: Buffer): Promise<boolean> {
  const [width, height] = [png.readUInt32BE(16), png.readUInt32BE(20)]
  const size = (width * height * png[24]! * (values[png[25]!] ?? Infinity)) / 8
  if (size > MOST) return false
  let unpacked = 0
  for await (const piece of Readable.from(pixelsOf(png)).pipe(createInflate()))
    if ((unpacked += (piece as Buffer).length) > MOST) return false
  return unpacked >= size
}

/** An uploaded PNG or JPEG, whatever its name says. Anything else, or one that is damaged, leaves its place empty. */
export async function pictureOf(url: string): Promise<object> {
  const path = join(stored, basename(url))
  try {
    const content = await readFile(path)
    const start = content.toString('latin1', 0, 8)
    const isDrawn = start.startsWith('\xff\xd8\xff') || (start === '\x89PNG\r\n\x1a\n' && (await isWhole(content)))
    return isDrawn ? { image: path, fit: [160, 120] } : NO_PICTURE
  } catch {
    return NO_PICTURE
  }
}
