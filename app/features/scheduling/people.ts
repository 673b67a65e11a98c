/*
 * Connects the schedule of a team's people to the server, as one implementation of `Kind`. Reading
 * turns stored entries into grid rows with a cell for every day; publishing turns a plan's rows
 * back into one record with a flat list of entries. User and team come from the session at the
 * moment of each call.
 */
import type { PersonScheduling } from '../../../contract/scheduling/endpoints'
import { $api } from '../../core/api'
import { getMonthBetween } from '../../core/dates'
import { getOrgId, getUserId } from '../../core/session'
import { mapped } from '../../core/useAnswer'
import { entriesOf, shiftsIn, storedRows } from './grid'
import type { Kind, Plan } from './kinds'

/**
 * Void cells are left out by `entriesOf`, while `num` still counts every row. `loaded` lists what
 * the cell held in each known grid, in their order, with an empty type where a grid lacks it. For
 * a change the stored fields are spread last, so the entry keeps its first `createdBy` instead of
 * taking the current user's.
 */
function personRecord({ startDate, endDate, rows, system, known, isChange }: Plan): PersonScheduling {
  const createdBy = getUserId()
  const { classType = '', classTypeId = '' } = system ?? {}
  const loaded = shiftsIn(known)
  return {
    createdBy,
    beginTime: startDate,
    endTime: endDate,
    orgId: getOrgId(),
    classType,
    classTypeId,
    description: '',
    num: rows.length,
    updatedBy: '',
    updatedTime: '',
    personSchedulingDetailList: entriesOf(rows, (row, cell) => ({
      shiftType: cell.shiftType,
      beginTime: cell.beginTime ?? '',
      endTime: cell.endTime ?? '',
      code: row.jobNumber ?? '',
      userId: row.id,
      name: row.name,
      date: cell.date,
      classTypeId,
      createdBy,
      loaded: loaded(row.id, cell.date),
      ...(isChange && {
        createdBy: cell.createdBy ?? '',
        id: cell.id ?? '',
        schedulingId: cell.schedulingId ?? '',
        createdTime: cell.createdTime ?? '',
        attendanceTypeId: cell.attendanceTypeId ?? '',
      }),
    })),
  }
}

/**
 * The first value that is not empty, so one entry without a name or number does not blank the
 * whole row; an empty string if none has it.
 */
const firstOf = <Entry>(entries: Entry[], read: (entry: Entry) => string) => entries.map(read).find(Boolean) ?? ''

export const people: Kind = {
  noun: '人员',
  unit: '人',
  key: 'jobNumber',
  choose: { title: '人员选择', grid: '人员选择' },
  ownSystem: true,

  statuses: (beginTime, endTime) =>
    $api.get('/PersonSchedulingDetail/lastMonthAndNextMonthSchedule', { beginTime, endTime }),
  shiftsOn: (date, personSchedulingId) =>
    mapped($api.get('/PersonSchedulingDetail/listSchedulingByDate', { personSchedulingId, date }), shifts =>
      shifts.map(({ persons, ...shift }) => ({ ...shift, names: persons })),
    ),
  candidates: () =>
    mapped($api.get('/User/query', { orgId: getOrgId() }), users =>
      users.map(({ id, name, jobNumber }) => ({ id, name, jobNumber })),
    ),
  // The record's keys become the row ids, which `personRecord` later sends as `userId`. Rows are
  // marked `disabled` because they are stored already; `withChanges` uses that mark to tell them
  // from added ones.
  view: (beginTime, endTime, isChange) =>
    mapped(
      $api.get('/PersonScheduling/view', { orgId: getOrgId(), beginTime, endTime, ...(isChange && { isCancel: 0 }) }),
      ({ personSchedulingDetailList, resultList }) => ({
        counts: resultList,
        rows: storedRows(personSchedulingDetailList, getMonthBetween(beginTime, endTime), (id, entries) => ({
          id,
          name: firstOf(entries, ({ name }) => name),
          jobNumber: firstOf(entries, ({ code }) => code),
          disabled: true,
        })),
      }),
    ),
  publish: plan =>
    $api.payload(plan.isChange ? '/PersonScheduling/updateApp' : '/PersonScheduling/add', personRecord(plan)),
}
