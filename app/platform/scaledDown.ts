const LONGEST_SIDE = 1920

/** The size in which a picture travels; nothing when it is small enough as it is. */
export function sizeToSend(width: number, height: number): { width: number, height: number } | undefined {
  const scale = LONGEST_SIDE / Math.max(width, height)
  return scale < 1 ? { width: Math.round(width * scale), height: Math.round(height * scale) } : undefined
}

/** Photos of several megabytes would take minutes underground. Nothing when the file is no picture that can be shown. */
export async function scaledDown(file: File): Promise<File | undefined> {
  const image = new Image()
  image.src = URL.createObjectURL(file)
  try {
    if (!await image.decode().then(() => true, () => false)) return
    const size = sizeToSend(image.naturalWidth, image.naturalHeight)
    const small = size && await asJpeg(image, size)
    return small && small.size < file.size ? new File([small], file.name.replace(/(\.\w+)?$/, '.jpg'), { type: small.type }) : file
  } finally {
    URL.revokeObjectURL(image.src)
  }
}

function asJpeg(image: HTMLImageElement, { width, height }: { width: number, height: number }): Promise<Blob | null> {
  const canvas = Object.assign(document.createElement('canvas'), { width, height })
  const context = canvas.getContext('2d')
  // A phone short of memory sends the picture as it is.
  if (!context) return Promise.resolve(null)
  // Otherwise whatever is transparent turns black.
  context.fillStyle = 'white'
  context.fillRect(0, 0, width, height)
  context.drawImage(image, 0, 0, width, height)
  return new Promise(resolve => canvas.toBlob(resolve, 'image/jpeg', 0.85))
}
