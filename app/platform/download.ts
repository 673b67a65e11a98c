import { ANSWER_LIMIT } from './signal'

/**
 * The name under which a file of this address is kept on the phone: its last part, without what a path could be led
 * astray by.
 */
export const fileNameOf = (address: string) =>
  decodeURIComponent(new URL(address).pathname.split('/').at(-1)!).replace(/[^\p{L}\p{N}.-]|^\.+/gu, '_') || 'file'

/**
 * Brings a file into the phone's cache, from where other apps can be given it. Tells how much of it is there, from 0 to
 * 1. The plugin calls this way outdated, but up to Android 10 the newer one wants to read and write everybody's files
 * for it.
 */
export async function download(address: string, onProgress?: (part: number) => void): Promise<string> {
  const { Directory, Filesystem } = await import('@capacitor/filesystem')
  const listener = await Filesystem.addListener('progress', ({ url, bytes, contentLength }) => {
    if (url === address && contentLength > 0) onProgress?.(bytes / contentLength)
  })
  try {
    const { path } = await Filesystem.downloadFile({
      url: address,
      path: fileNameOf(address),
      directory: Directory.Cache,
      progress: !!onProgress,
      connectTimeout: ANSWER_LIMIT,
      readTimeout: ANSWER_LIMIT,
    })
    return path!
  } finally {
    void listener.remove()
  }
}

/** Gives a file in the cache to whatever app can open its kind. */
export async function handOver(filePath: string, contentType?: string): Promise<void> {
  const { FileOpener } = await import('@capacitor-community/file-opener')
  await FileOpener.open({ filePath, contentType })
}
