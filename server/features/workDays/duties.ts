import { isShift, REST } from '../../../contract/scheduling/shifts'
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
  /** When his work begins and ends: with his shift, and without one at midnight. */
  begin: number
  end: number
}

const wholeDay = (date: string) => ({ begin: momentOf(date, '00:00'), end: momentOf(date, '24:00') })
const nothingKnown = { isScheduled: false, hasShift: false, isOff: false, isMissing: false, isCalledIn: false }

const rests = ({ type, shiftType }: PersonDay) => (type ? type.name === REST_DAY : shiftType === REST)

/** What their days ask of these people, as it is known by now. */
export function dutiesOf(userIds: string[], first: string, last = first): (userId: string, date: string) => Duty {
  const days = daysOf([...usersById(userIds).values()], first, last)
  const resting = [...new Set(days.filter(rests).map(({ user }) => user.id))]
  const overtime = new Set(
    (resting.length ? approvedOvertime(resting, first, last) : []).map(
      ({ overtime }) => `${overtime.userId} ${overtime.beginTime.slice(0, 10)}`,
    ),
  )
  const duties = new Map<string, Duty>()
  for (const day of days) {
    const { user, date, type, shiftType, planned } = day
    const key = `${user.id} ${date}`
    const isOff = type?.isDefault === LEAVE || (rests(day) && !overtime.has(key))
    const hasShift = isShift(shiftType) && !isOff
    duties.set(key, {
      ...{ isScheduled: !!shiftType, hasShift, isOff, isMissing: type?.name === ABSENT },
      isCalledIn: shiftType === REST && !isOff,
      ...(hasShift ? timesOf(planned!) : wholeDay(date)),
    })
  }
  return (userId, date) => duties.get(`${userId} ${date}`) ?? { ...nothingKnown, ...wholeDay(date) }
}
