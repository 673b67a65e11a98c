import { refuse } from './refusal'

const MOST = 3
const underway = new Map<string, number>()

/** For work that others wait behind: one person has a few of it under way. */
export async function fewAtATime<T>(userId: string, work: () => T): Promise<Awaited<T>> {
  const count = underway.get(userId) ?? 0
  if (count === MOST) refuse('报表正在生成，请稍后再试')
  underway.set(userId, count + 1)
  try {
    return await work()
  } finally {
    const left = underway.get(userId)! - 1
    if (left) underway.set(userId, left)
    else underway.delete(userId)
  }
}
