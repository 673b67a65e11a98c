import { readFileSync } from 'node:fs'
import { join } from 'node:path'
import { storeFile } from './demo'

const folder = join(import.meta.dirname, 'demoPictures')

/** Stores a picture as if somebody had uploaded it, and answers its address. */
export const demoPicture = (name: string): string => storeFile(`${name}.png`, readFileSync(join(folder, `${name}.png`)))

/** A photographed sheet of paper. */
export const demoSheet = (name: 'worksheet' | 'certificate', heading: string): { name: string; url: string }[] => [
  { name: `${heading}.png`, url: demoPicture(`demo-${name}`) },
]

export const demoSignatures = (): string[] => [1, 2, 3].map(number => demoPicture(`demo-signature-${number}`))
