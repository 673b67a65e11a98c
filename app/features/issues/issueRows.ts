/*
 * Turns one issue record into a full set of labelled rows, so that a page can pick rows by name.
 * The row definitions depend on the kind alone and are laid out once, while the texts are computed
 * again whenever the record changes.
 */
import { computed, type ComputedRef, type Ref } from 'vue'
import type { IssueRecord } from '../../../contract/issues/endpoints'
import { rectifiedKinds, type Rectified, type RectifiedKind } from '../../../contract/issues/kinds'
import type { InfoRow } from '../../components/infoRows'
import * as row from './rows'
import { useLookups } from './useLookups'

/**
 * A kind without a type dictionary still gets a `type` row with an empty label, so the keys of
 * `IssueRows` are the same for each kind.
 */
const rowsOf = (kind: RectifiedKind) => ({
  plan: row.plan,
  type: kind.typeDict ? row.type(kind) : { label: '' },
  urgency: row.urgency,
  level: row.level,
  day: row.checkDay,
  directors: row.directors,
  team: row.team,
  period: row.period,
  description: row.description(kind),
  pictures: row.pictures,
  require: row.require,
  way: row.way,
  leader: row.leader,
  helpers: row.helpers,
  deadline: row.insideDeadline,
  demand: { ...row.demand, label: '整改说明：' },
  rectifyTime: row.rectifyTime,
  result: row.result,
  resultPictures: row.resultPictures,
})
export type IssueRows = Record<keyof ReturnType<typeof rowsOf>, InfoRow>

/** Everything that an issue says, a row for each thing. Pages choose among them, and may name them in their own words. */
export function useIssueRows(kind: Rectified, issue: Ref<IssueRecord | undefined>): ComputedRef<IssueRows> {
  const look = useLookups()
  const rows = Object.entries(rowsOf(rectifiedKinds[kind]))
  // Until the record has arrived an empty object stands in for it, so pages may read a row by name
  // at once.
  return computed(() => Object.fromEntries(rows.map(([name, of]) => [name, row.tell(of, issue.value ?? {}, look)])) as IssueRows)
}
