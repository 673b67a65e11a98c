import { Role } from '../../../../contract/core/roles'
import type { Rectified } from '../../../../contract/issues/kinds'

/** What a page tells of the order to put an issue right, beyond issues that the district has ordered itself. */
interface Order {
  hasTeam: boolean
  hasPeriod: boolean
  hasRequire: boolean
  period: 'rectifyPeriod' | 'teamRectifyPeriod'
  /** Below the pictures instead of above them. */
  isRequireLast: boolean
}

const order = (has: string, period: Order['period'], isRequireLast: boolean): Order =>
  ({ hasTeam: has.includes('team'), hasPeriod: has.includes('period'), hasRequire: has.includes('require'), period, isRequireLast })

const ofDistrict = order('team period require', 'teamRectifyPeriod', true)
const reported = order('', 'rectifyPeriod', false)

export const orders: Record<Rectified, Record<Role, Order>> = {
  hidden: { [Role.leader]: reported, [Role.member]: reported, [Role.district]: ofDistrict },
  quality: {
    [Role.leader]: order('team period require', 'teamRectifyPeriod', false),
    [Role.member]: order('team', 'rectifyPeriod', false),
    [Role.district]: ofDistrict,
  },
  standard: {
    [Role.leader]: order('team period', 'teamRectifyPeriod', true),
    [Role.member]: ofDistrict,
    [Role.district]: ofDistrict,
  },
  else: {
    [Role.leader]: order('team period require', 'rectifyPeriod', true),
    [Role.member]: order('team', 'rectifyPeriod', true),
    [Role.district]: ofDistrict,
  },
}
