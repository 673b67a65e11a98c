/*
 * Adapts scheduling by whole teams to the common Kind shape. The readers pass their answers
 * through mapped, so that stored plans, candidates and the shifts of a day leave here in the form
 * of rows and names. Publishing goes the other way: teamRecord turns a Plan back into one record
 * with nested details.
 */
import type { GroupclientScheduling } from '../../../contract/scheduling/endpoints'
import { groupName } from '../../../contract/scheduling/shifts'
import { $api } from '../../core/api'
import { getMonthBetween } from '../../core/dates'
import { getOrgId, getUserId } from '../../core/session'
import { mapped } from '../../core/useAnswer'
import { entriesOf, shiftsIn, storedRows } from './grid'
import type { Kind, Plan } from './kinds'

/**
 * A row's id is sent as orgTeamId and its orgId as teamId; view reads teamId back into orgId, so
 * both places have to change together.
 */
function teamRecord({ startDate, endDate, rows, system, known, isChange }: Plan): GroupclientScheduling {
  const user = getUserId()
  const loaded = shiftsIn(known)
  // Spread into the record and into each detail. In a change it holds updatedBy alone, so the
  // createdBy kept from the cell does not clash with it.
  const editor = isChange ? { updatedBy: user } : { createdBy: user }
  return {
    ...editor,
    beginTime: startDate,
    endTime: endDate,
    orgId: getOrgId(),
    team: rows.map(({ name }) => name).join(','),
    description: '',
    classType: system?.classType ?? '',
    classTypeId: system?.classTypeId ?? '',
    groupclientSchedulingDetails: entriesOf(rows, (row, cell) => ({
      beginTime: cell.beginTime ?? '',
      endTime: cell.endTime ?? '',
      date: cell.date,
      classTypeId: cell.classTypeId ?? '',
      shiftType: cell.shiftType,
      orgTeamId: row.id,
      teamId: row.orgId ?? '',
      schedulingTeamId: row.schedulingTeamId ?? '',
      teamName: row.name,
      ...editor,
      loaded: loaded(row.id, cell.date),
      ...(isChange && {
        createdBy: cell.createdBy ?? '',
        id: cell.id ?? '',
        schedulingId: cell.schedulingId ?? '',
        createdTime: cell.createdTime ?? '',
      }),
    })),
  }
}

export const teams: Kind = {
  noun: '班组',
  unit: '组',
  key: 'id',
  choose: { title: '选择班组', grid: '班组管理' },
  ownSystem: false,

  statuses: (beginTime, endTime) =>
    $api.get('/GroupclientSchedulingDetail/lastMonthAndNextMonthSchedule', { beginTime, endTime }),
  shiftsOn: date =>
    mapped($api.get('/GroupclientSchedulingDetail/listSchedulingByDate', { date }), shifts =>
      shifts.map(({ teamList, ...shift }) => ({ ...shift, names: teamList })),
    ),
  candidates: () =>
    mapped($api.get('/Schgroup/findSchTeam', { orgId: getOrgId() }), groups =>
      groups.map(group => ({
        id: group.id,
        name: groupName(group),
        orgId: group.orgId,
        schedulingTeamId: group.schedulingTeamId,
      })),
    ),
  // Name and ids of a row come from the first entry of its group, so a group must hold at least
  // one entry.
  view: (beginTime, endTime) =>
    mapped(
      $api.get('/GroupclientScheduling/view', { orgId: getOrgId(), beginTime, endTime }),
      ({ groupclientSchedulingDetailList }) => ({
        rows: storedRows(groupclientSchedulingDetailList, getMonthBetween(beginTime, endTime), (id, [entry]) => ({
          id,
          name: entry!.teamName,
          orgId: entry!.teamId,
          schedulingTeamId: entry!.schedulingTeamId,
          disabled: true,
        })),
      }),
    ),
  // teamRecord looks at the same isChange, so the ids of stored entries go out with the update and
  // are left out when a plan is added.
  publish: plan =>
    plan.isChange
      ? $api.put('/GroupclientScheduling/update', teamRecord(plan))
      : $api.payload('/GroupclientScheduling/add', teamRecord(plan)),
}
