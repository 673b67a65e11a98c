/** Somewhat less than an iPhone can draw. */
const MOST_PIXELS = 16_000_000

/**
 * The size in which a picture travels; nothing when it is small enough as it is. One longer than 16:9, such as a
 * screenshot of a whole page, keeps the width in which it can be read.
 */
export function sizeToSend(
  width: number,
  height: number,
  longestSide: number,
): { width: number; height: number } | undefined {
  const wanted = Math.max(longestSide / Math.max(width, height), (longestSide * 9) / 16 / Math.min(width, height))
  const scale = Math.min(wanted, Math.sqrt(MOST_PIXELS / (width * height)))
  return scale < 1 ? { width: Math.round(width * scale), height: Math.round(height * scale) } : undefined
}

const endings: Record<string, string> = {
  'image/jpeg': '.jpg',
  'image/png': '.png',
  'image/gif': '.gif',
  'image/webp': '.webp',
  'image/bmp': '.bmp',
}

/**
 * Photos of several megabytes would take minutes underground. Nothing when the file is no picture that can be shown.
 */
export async function scaledDown(file: File, longestSide: number): Promise<File | undefined> {
  const image = new Image()
  image.src = URL.createObjectURL(file)
  try {
    if (
      !(await image.decode().then(
        () => true,
        () => false,
      ))
    )
      return
    const size = sizeToSend(image.naturalWidth, image.naturalHeight, longestSide)
    const small = size && (await asJpeg(image, size))
    const best = small && small.size < file.size ? small : file
    // Its ending tells the server what it is, and not every phone gives it the right one.
    return new File([best], file.name.replace(/(\.\w+)?$/, endings[best.type] ?? '$1'), { type: best.type })
  } finally {
    URL.revokeObjectURL(image.src)
  }
}

function asJpeg(image: HTMLImageElement, { width, height }: { width: number; height: number }): Promise<Blob | null> {
  const canvas = Object.assign(document.createElement('canvas'), { width, height })
  const context = canvas.getContext('2d')
  // A phone short of memory sends the picture as it is.
  if (!context) return Promise.resolve(null)
  // Otherwise whatever is transparent turns black.
  context.fillStyle = 'white'
  context.fillRect(0, 0, width, height)
  context.drawImage(image, 0, 0, width, height)
  return new Promise(resolve => canvas.toBlob(resolve, 'image/jpeg', 0.75))
}
