import { isShell } from './appInfo'
import { error, success } from './feedback'

interface Link {
  title: string
  text?: string
  url: string
}

/** Hands a link to another app. Where the browser cannot, the link is copied, to be pasted there. */
export async function shareLink(link: Link): Promise<void> {
  try {
    if (isShell) await (await import('@capacitor/share')).Share.share({ ...link, dialogTitle: '分享' })
    else if (navigator.share) await navigator.share(link)
    else return copy(link.url)
    success('分享成功')
  } catch (reason) {
    if (!/abort|cancel/i.test(String(reason))) error('分享失败')
  }
}

/** The newer clipboard is there only under https. */
function copy(text: string): void {
  const field = document.body.appendChild(Object.assign(document.createElement('textarea'), { value: text }))
  field.select()
  const isCopied = document.execCommand('copy')
  field.remove()
  if (isCopied) success('链接已复制')
  else error('分享失败')
}
