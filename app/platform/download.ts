/** The name under which a file of this address is kept on the phone: its last part, without what a path could be led astray by. */
export const fileNameOf = (address: string) =>
  decodeURIComponent(new URL(address).pathname.split('/').at(-1)!).replace(/[^\p{L}\p{N}.-]|^\.+/gu, '_') || 'file'

/** Brings a file into the phone's cache, from where other apps can be given it. Tells how much of it is there, from 0 to 1. */
export async function download(address: string, onProgress?: (part: number) => void): Promise<string> {
  const [{ FileTransfer }, { Directory, Filesystem }] = await Promise.all([
    import('@capacitor/file-transfer'),
    import('@capacitor/filesystem'),
  ])
  const { uri } = await Filesystem.getUri({ path: fileNameOf(address), directory: Directory.Cache })
  const listener = await FileTransfer.addListener('progress', ({ url, bytes, contentLength }) => {
    if (url === address && contentLength) onProgress?.(bytes / contentLength)
  })
  try {
    await FileTransfer.downloadFile({ url: address, path: uri, progress: !!onProgress })
    return uri
  } finally {
    void listener.remove()
  }
}

/** Gives a file in the cache to whatever app can open its kind. */
export async function handOver(filePath: string, contentType?: string): Promise<void> {
  const { FileOpener } = await import('@capacitor-community/file-opener')
  await FileOpener.open({ filePath, contentType })
}
