/*
 * Lists, for each kind and role, the rows that tell of the order to put an issue right. A role
 * without its own list gets the leader's when looked up through `copyOf`, as a member does for
 * hidden dangers.
 */
import { Role } from '../../../../contract/core/roles'
import type { Rectified } from '../../../../contract/issues/kinds'
import type { Copies } from '../looks'
import * as row from '../rows'

/**
 * `period` and `deadline` have the same label but read different fields, the district's date and
 * the team's, so swapping them would go unnoticed on the screen.
 */
const { ordered, team, period, deadline, pictures } = row
const description = row.text('问题描述：', 'description')
/**
 * Only the label differs; the text is still `rectifyRequire`.
 */
const demand = { ...row.require, label: '整改说明：' }

const ofDistrict = [team, deadline, description, pictures, demand]

/** What a page tells of the order to put an issue right; some of it only where the district has given the order. */
export const orders: Record<Rectified, Copies<row.Row[]>> = {
  hidden: {
    [Role.leader]: [ordered(team), ordered(period), description, ordered(demand), pictures],
    [Role.district]: ofDistrict,
  },
  quality: {
    [Role.leader]: [team, deadline, description, demand, pictures],
    [Role.member]: [team, ordered(period), description, ordered(demand), pictures],
    [Role.district]: ofDistrict,
  },
  standard: {
    [Role.leader]: [team, ordered(deadline), description, pictures, ordered(demand)],
    [Role.member]: ofDistrict,
    [Role.district]: ofDistrict,
  },
  else: {
    [Role.leader]: [team, period, description, pictures, demand],
    [Role.member]: [team, ordered(period), description, pictures, ordered(demand)],
    [Role.district]: ofDistrict,
  },
}
