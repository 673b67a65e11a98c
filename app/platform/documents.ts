import { isShell } from './appInfo'
import { download, fileNameOf, handOver } from './download'
import { ask, error, masked } from './feedback'
import { isWebAddress, openAddress } from './openAddress'

/** A phone brings the document and opens it in the app that it has for its kind. A browser shows or stores it. */
export async function openDocument(address: string): Promise<void> {
  if (!isWebAddress(address)) return error('文件为空')
  if (!isShell) return openAddress(address)
  await fetched(address, path => handOver(path), '手机上没有可以打开此文件的应用')
}

/** Only PDF files can be printed as they are; others from the app that shows them. */
export async function printDocument(address: string, name: string): Promise<void> {
  if (!isWebAddress(address)) return error('文件为空')
  if (isShell && /\.pdf$/i.test(new URL(address).pathname))
    return fetched(
      address,
      async path => (await import('./ownPlugin')).Phone.printPdf({ path, name: name || fileNameOf(address) }),
      '打印失败',
    )
  if (await ask('请在打开的文件中选择打印', { confirm: '打开文件' })) await openDocument(address)
}

async function fetched(address: string, use: (path: string) => Promise<void>, failure: string): Promise<void> {
  const path = await masked('加载中...', () => download(address)).catch(console.error)
  if (!path) return error('文件下载失败，请重试')
  await use(path).catch(reason => {
    console.error(reason)
    error(failure)
  })
}
