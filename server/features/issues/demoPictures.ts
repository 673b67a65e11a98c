import { demoPicture } from '../../core/demoPictures'

const drawings = ['roof', 'belt', 'cabinet', 'repaired'] as const
export type Drawing = (typeof drawings)[number]

/** Stores photographs of what is wrong in the mine, and answers what tells of them in records. */
export function drawSite(): (...names: Drawing[]) => { id: string; fileName: string; filePath: string }[] {
  const stored = new Map(drawings.map(name => [name, demoPicture(`site-${name}`)]))
  return (...names) => names.map(name => ({ id: `site-${name}`, fileName: `${name}.png`, filePath: stored.get(name)! }))
}
