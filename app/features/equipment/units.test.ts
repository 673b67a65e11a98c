/*
 * Checks how workshopsOf orders and filters, with each workshop written as one line such as "一队:
 * 一队早班".
 */
import { expect, test } from 'vitest'
import type { Org } from '../../../contract/directory/endpoints'
import { workshopsOf } from './units'

const unit = (id: string, parentId: string, organizationLevel: string) =>
  ({ id, label: id, parentId, organizationLevel }) as Org
/**
 * 空队 has no teams, so no result may contain it.
 */
const units = [
  unit('一队', '', '车间'),
  unit('二队', '', '车间'),
  unit('空队', '', '车间'),
  unit('一队早班', '一队', '班组'),
  unit('二队早班', '二队', '班组'),
  unit('二队夜班', '二队', '班组'),
]
const written = (own: string, text?: string) =>
  workshopsOf(units, own, text).map(({ label, teams }) => `${label}: ${teams.map(({ label }) => label).join()}`)

// For 二队夜班 both the team and its workshop move to the front. The text 夜 leaves 一队 without a team,
// so it drops out.
test.each([
  ['', undefined, ['一队: 一队早班', '二队: 二队早班,二队夜班']],
  ['二队夜班', undefined, ['二队: 二队夜班,二队早班', '一队: 一队早班']],
  ['', '夜', ['二队: 二队夜班']],
])('whoever belongs to "%s" and looks for %s finds his own units first', (own, text, found) => {
  expect(written(own, text)).toEqual(found)
})
