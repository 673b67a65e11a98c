import { createWriteStream, existsSync, mkdirSync } from 'node:fs'
import { rm } from 'node:fs/promises'
import { basename, extname, join } from 'node:path'
import { finished, pipeline } from 'node:stream/promises'
import multipart, { type MultipartFile } from '@fastify/multipart'
import serveFiles from '@fastify/static'
import type { FastifyInstance } from 'fastify'
import { signedIn, type Identify } from './http'
import { newSecret } from './ids'
import { Refusal } from './refusal'
import { MB, uploadsOf } from './room'
import type { Me } from './session'
import { arriving, stored, storeUpload } from './uploads'

/** Whether an address, as records keep it, leads to a stored file. */
export const hasFile = (address: string) => existsSync(join(stored, basename(address)))

/** What may be stored, up to which size. Nothing that a browser would run. */
const limits: Record<string, number> = {
  ...Object.fromEntries(['.jpg', '.jpeg', '.png', '.gif', '.webp', '.heic', '.bmp'].map(type => [type, 20 * MB])),
  ...Object.fromEntries(['.mp4', '.mov', '.m4v', '.webm', '.mp3', '.m4a'].map(type => [type, 200 * MB])),
  ...Object.fromEntries(
    ['.pdf', '.doc', '.docx', '.xls', '.xlsx', '.ppt', '.pptx', '.txt', '.zip'].map(type => [type, 50 * MB]),
  ),
}

async function store(file: MultipartFile, me: Me): Promise<{ fileName: string; filePath: string }> {
  const type = extname(file.filename).toLowerCase()
  const limit = limits[type]
  if (!limit) {
    file.file.resume()
    throw new Refusal('不支持的文件类型')
  }
  const name = newSecret() + type
  const path = join(arriving, name)
  const piece = createWriteStream(path, { flush: true })
  const uploads = uploadsOf(me.id)
  let size = 0
  const checked = async function* (chunks: AsyncIterable<Buffer>) {
    for await (const chunk of chunks) {
      size += chunk.length
      uploads.take(chunk.length)
      if (size > limit) throw new Refusal(`文件不能超过${limit / MB}MB`)
      yield chunk
    }
  }
  try {
    await pipeline(file.file, checked, piece)
    if (!size) throw new Refusal('文件内容为空')
    await storeUpload(name)
  } catch (error) {
    uploads.giveBack(size)
    // A busy disk may still be creating it, and then it would stay.
    await finished(piece).catch(() => {})
    await rm(path, { force: true })
    throw error
  }
  return { fileName: file.filename, filePath: `/files/${name}` }
}

/** The disk may fail. Anything else that ends an upload came from the phone or the network. */
const isOurs = (error: unknown) => error instanceof Error && 'syscall' in error

/** Two addresses take files, each with the reply that its callers read. */
export async function addFiles(server: FastifyInstance, identify: Identify): Promise<void> {
  mkdirSync(stored, { recursive: true })
  mkdirSync(arriving, { recursive: true })
  await server.register(serveFiles, {
    root: stored,
    prefix: '/files/',
    index: false,
    maxAge: '365d',
    immutable: true,
    setHeaders: reply => reply.header('x-content-type-options', 'nosniff'),
  })

  const replies = {
    '/functionCommon/upload': {
      stored: (data: { fileName: string; filePath: string }) => ({ isSuccess: true, code: 0, msg: '', data }),
      refused: (msg: string, code: number) => ({ isSuccess: false, code, msg, data: { msg } }),
    },
    '/file/pub/upload': {
      stored: ({ filePath }: { filePath: string }) => ({ success: true, code: 0, msg: '', obj: filePath }),
      refused: (msg: string, code: number) => ({ success: false, code, msg, obj: null }),
    },
  }
  // Nowhere else are files taken, and nothing else here.
  await server.register(async uploads => {
    uploads.removeAllContentTypeParsers()
    await uploads.register(multipart, { limits: { files: 1, fileSize: Math.max(...Object.values(limits)) + 1 } })
    for (const [url, reply] of Object.entries(replies)) {
      uploads.post(url, async request => {
        try {
          const me = signedIn(request, identify)
          const file = await request.file()
          return file ? reply.stored(await store(file, me)) : reply.refused('请选择文件', 1)
        } catch (error) {
          // What is left of it has to be read, or the next request on this connection waits behind it.
          request.raw.resume()
          if (error instanceof Refusal) return reply.refused(error.message, error.code)
          if (isOurs(error)) throw error
          return reply.refused('文件上传中断，请重新上传', 1)
        }
      })
    }
  })
}
