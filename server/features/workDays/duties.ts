import { isShift, REST } from '../../../contract/scheduling/shifts'
import { addDays, parseDate } from '../../core/dates'
import { groupBy } from '../../core/groups'
import { daysOf, type PersonDay } from '../attendance/service'
import { usersById } from '../directory/service'
import { ABSENT, LEAVE, REST_DAY } from '../leave/service'
import { approvedOvertime } from '../overtime/service'
import { momentOf, timesOf } from '../scheduling/service'

/** What somebody's day asks of him. */
export interface Duty {
  /** The schedule names him, for a shift or for a day of rest. */
  isScheduled: boolean
  /** He works a shift, whether he came or not. */
  hasShift: boolean
  /** He rests or is on leave. */
  isOff: boolean
  /** He is missing without leave. */
  isMissing: boolean
  /** He works on what was to be a day of rest. */
  isCalledIn: boolean
  /** When his work begins and ends: with his shift, else at midnight. On a day of rest it ends with his overtime. */
  begin: number
  end: number
}

const wholeDay = (date: string) => ({ begin: momentOf(date, '00:00'), end: momentOf(date, '24:00') })
const nothingKnown = { isScheduled: false, hasShift: false, isOff: false, isMissing: false, isCalledIn: false }

const rests = ({ type, shiftType }: PersonDay) => (type ? type.name === REST_DAY : shiftType === REST)

type DutyOf = (userId: string, date: string) => Duty

/** What their days ask of these people, as it is known by now. */
export function dutiesOf(userIds: string[], first: string, last = first): DutyOf {
  const days = daysOf([...usersById(userIds).values()], first, last)
  const resting = [...new Set(days.filter(rests).map(({ user }) => user.id))]
  const overtime = groupBy(
    resting.length ? approvedOvertime(resting, first, last).map(({ overtime }) => overtime) : [],
    ({ userId, beginTime }) => `${userId} ${beginTime.slice(0, 10)}`,
  )
  const duties = new Map<string, Duty>()
  for (const day of days) {
    const { user, date, type, shiftType, planned } = day
    const key = `${user.id} ${date}`
    const isOff = type?.isDefault === LEAVE || (rests(day) && !overtime.has(key))
    const hasShift = isShift(shiftType) && !isOff
    const isCalledIn = shiftType === REST && !isOff
    duties.set(key, {
      ...{ isScheduled: !!shiftType, hasShift, isOff, isMissing: type?.name === ABSENT },
      isCalledIn,
      ...(hasShift ? timesOf(planned!) : wholeDay(date)),
      // The newest comes first.
      ...(isCalledIn && overtime.has(key) && { end: parseDate(overtime.get(key)![0]!.endTime)!.getTime() }),
    })
  }
  return (userId, date) => duties.get(`${userId} ${date}`) ?? { ...nothingKnown, ...wholeDay(date) }
}

/** So many days are looked up at once: most people have their next shift within them. */
const DAYS = 7

/** The same for whichever days are asked for, each looked up once for all of these people. */
export function dutiesOnAnyDay(userIds: string[]): DutyOf {
  const known = new Map<string, DutyOf>()
  return (userId, date) => {
    if (!known.has(date)) {
      const days = Array.from({ length: DAYS }, (_, index) => addDays(date, index))
      const dutyOf = dutiesOf(userIds, date, days.at(-1))
      for (const day of days) known.set(day, dutyOf)
    }
    return known.get(date)!(userId, date)
  }
}
