import { createHash } from 'node:crypto'
import { readFileSync } from 'node:fs'
import type { FastifyReply } from 'fastify'
import { SHELLS } from './origins'

const hash = (code: string) => `'sha256-${createHash('sha256').update(code).digest('base64')}'`

/**
 * The app's page runs the code of this system and no other. It shows pictures, videos and whole sites from
 * anywhere, but in the preview of a document nothing comes from elsewhere.
 */
export function addPolicy(reply: FastifyReply, page: string): void {
  const scripts = [...readFileSync(page, 'utf8').matchAll(/<script>([^]*?)<\/script>/g)].map(([, code]) => hash(code!))
  const isPreview = '_xdoc' in (reply.request.query as object)
  const policy = [
    `script-src 'self' 'wasm-unsafe-eval' ${scripts.join(' ')}`,
    "worker-src 'self' blob:",
    "base-uri 'none'",
    "form-action 'self'",
    `frame-ancestors 'self' ${SHELLS.join(' ')}`,
    ...(isPreview ? ["default-src 'self' blob: data:", "style-src 'self' 'unsafe-inline'"] : []),
  ]
  void reply.header('content-security-policy', policy.join('; '))
}
