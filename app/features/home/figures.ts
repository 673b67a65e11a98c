/*
 * Decides which numbers each role finds on the home page and where they come from. `figure` ties a
 * label, a picture and a page to a GET path; its `load` builds the query, asks that path and lets
 * `read` reduce the answer to what is shown. Building the table sends no request: one starts when
 * `load` is called.
 */
import type { Envelope } from '../../../contract/core/endpoint'
import { Role } from '../../../contract/core/roles'
import { dataOf, getFrom, type Answer, type PathOf } from '../../core/api'
import { today } from '../../core/dates'
import { getOrgId, getUserId } from '../../core/session'
import { mapped } from '../../core/useAnswer'
import { workingDay } from '../../core/useWorkingDay'

/**
 * `of` is the total that `value` is a part of, as in 7 of 10. Figures without a total leave it
 * out.
 */
interface Shown {
  value: string | number
  of?: string | number
}

/** One number of the home page. */
export interface Figure {
  /**
   * Unique within a role but not across roles: 今日出勤 has another total for the district than for
   * the leader.
   */
  label: string
  picture: string
  page: string
  load: () => Promise<Envelope<Shown | undefined>>
}

/**
 * `P` binds `read` to the answer of its own path, so a wrong field does not compile. `read` may
 * give undefined when there is nothing to show, as the member's assessment does for an empty list.
 */
function figure<P extends PathOf<'GET'>>(
  label: string,
  picture: string,
  page: string,
  path: P,
  read: (data: Answer<'GET', P>) => Shown | undefined,
  query: () => object | Promise<object> = () => ({}),
): Figure {
  return {
    label,
    picture: `/static/images/tiles/${picture}.svg`,
    page,
    load() {
      // Testing for a promise spares a ready query the delay that an `await` would bring.
      const sent = query()
      // What does not have to wait goes together with all else that the page asks.
      return mapped(sent instanceof Promise ? sent.then(sent => getFrom(path, sent)) : getFrom(path, sent), read)
    },
  }
}

/**
 * A function and not an object, so that the id is read when a figure loads and not when this
 * module is imported.
 */
const team = () => ({ orgId: getOrgId() })

/**
 * Stands in the lists of all three roles, as `faults` does, so a change here shows for everybody.
 */
const safety = figure(
  '现场安全',
  'site-safety',
  'vpageA/secondaryPage/siteSafety/index',
  '/InspectionScreen/countInspection',
  ({ total }) => ({ value: total }),
  () => ({ countType: 1 }),
)
/**
 * The answer is the list of devices itself, so two devices give 2.
 */
const faults = figure(
  '设备异常',
  'device-fault',
  'vpageA/secondaryPage/equipmentAbnormality/index',
  '/DeviceCheckResult/deviceAbnormal',
  devices => ({ value: devices.length }),
)

/**
 * The type demands a list for every role, so a new role does not compile without one. The same
 * label may ask different paths: the member's 今日考核 has to fetch the working day first, while the
 * district's uses `today()` at once.
 */
export const figures: Record<Role, Figure[]> = {
  [Role.leader]: [
    figure(
      '今日出勤',
      'attendance',
      'vpageA/salary/index',
      '/TeamCulture/findByOrgId',
      ({ dutyNum, allNum }) => ({ value: dutyNum, of: allNum }),
      team,
    ),
    figure('班组任务', 'team-tasks', 'vpageA/renwu/index', '/Task/countYear', ({ yearNum }) => ({ value: yearNum })),
    safety,
    faults,
  ],
  [Role.member]: [
    figure(
      '今日考核',
      'daily-assessment',
      'vpageA/secondaryPage/assessmenToday/weekindex',
      '/DailyAssess/findAll',
      ([first]) => first && { value: first.score },
      async () => ({ assessDate: (await dataOf(workingDay())).shiftDay, membersId: getUserId() }),
    ),
    safety,
    faults,
  ],
  [Role.district]: [
    figure(
      '今日出勤',
      'attendance',
      'vpageA/salary/index',
      '/TeamCulture/findByOrgId',
      ({ dutyNum, teamAllNum }) => ({ value: dutyNum, of: teamAllNum }),
      team,
    ),
    figure('班组任务', 'team-tasks', 'vpageA/renwu/index', '/DailyTask/groupCount', value => ({ value })),
    figure(
      '今日考核',
      'daily-assessment',
      'vpageA/secondaryPage/assessmenToday/index',
      '/DailyAssess/dailyAssessNum',
      ({ dailyPerson, sumPerson }) => ({ value: dailyPerson, of: sumPerson }),
      () => ({ assessDate: today() }),
    ),
    figure('项目计划', 'project-plan', 'vpageA/plan/statistics', '/Plan/countYear', ({ yearNum }) => ({
      value: yearNum,
    })),
    safety,
    faults,
  ],
}
