import type { PageResult } from '../../contract/core/schema'
import { error } from '../platform/feedback'
import { getFrom, type Answer, type PathOf } from './api'

/** The rows of an endpoint, whether it pages them or answers a plain list. */
export type RowOf<P extends PathOf<'GET'>> =
  Answer<'GET', P> extends { content: (infer Row)[] } ? Row : Answer<'GET', P> extends (infer Row)[] ? Row : never

/** Walks through a paged list. The place moves only when its rows have arrived. */
export class Page<P extends PathOf<'GET'>> {
  hasNext = true
  total = 0
  /** Why the last rows were refused. */
  reason = ''
  readonly para: { page: number; size: number } & Record<string, unknown>

  constructor(
    readonly url: P,
    fixed: object = {},
  ) {
    this.para = { page: -1, size: 10, ...fixed }
  }

  reset(): void {
    this.para.page = -1
    this.hasNext = true
  }

  /** The next rows; `false` when there are none left, or they could not be had. */
  async more(extra: object = {}): Promise<RowOf<P>[] | false> {
    if (!this.hasNext) {
      error('没有更多数据了')
      return false
    }
    const { code, msg, data } = await getFrom(this.url, { ...this.para, page: this.para.page + 1, ...extra })
    this.reason = msg
    if (code !== 0) return false
    const result = (Array.isArray(data) ? whole(data) : data) as PageResult<RowOf<P>>
    this.para.page = result.number
    this.hasNext = !result.last
    this.total = result.totalElements
    return result.content
  }
}

const whole = <Row>(content: Row[]): PageResult<Row> => ({
  content,
  number: 0,
  last: true,
  totalElements: content.length,
})
