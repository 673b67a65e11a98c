import { ANSWER_LIMIT } from './signal'

/**
 * Sends a form with a file and answers the text of the reply. It takes as long as the line needs, as long as it goes
 * on.
 */
export function upload(address: string, headers: object, form: FormData, cancelled?: AbortSignal): Promise<string> {
  return new Promise((resolve, reject) => {
    const request = new XMLHttpRequest()
    let limit: ReturnType<typeof setTimeout>
    const wait = () => {
      clearTimeout(limit)
      limit = setTimeout(() => request.abort(), ANSWER_LIMIT)
    }
    request.upload.addEventListener('progress', wait)
    request.addEventListener('load', () => resolve(request.responseText))
    request.addEventListener('loadend', () => {
      clearTimeout(limit)
      reject(new Error('no answer'))
    })
    cancelled?.addEventListener('abort', () => request.abort())
    request.open('POST', address)
    Object.entries(headers).forEach(([name, value]) => request.setRequestHeader(name, value as string))
    wait()
    request.send(form)
  })
}
