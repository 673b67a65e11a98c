/*
 * Turns a submitted form into a stored issue and sets its rectification going. The reporter's role
 * decides which fields are read and what follows: a leader's report goes straight on to allocate
 * with the same form, while others open a task for the team's leaders to decide on.
 */
import { InspectStatus } from '../../../contract/core/recordModel'
import { Role } from '../../../contract/core/roles'
import type { IssueReport } from '../../../contract/issues/endpoints'
import { rectifiedKinds, Stage, type Rectified, type RectifiedKind } from '../../../contract/issues/kinds'
import { db } from '../../core/database'
import { now, today } from '../../core/dates'
import { filled, pastDay } from '../../core/forms'
import { newId } from '../../core/ids'
import { must } from '../../core/refusal'
import type { Me } from '../../core/session'
import { codeOf, leadersOf } from '../directory/service'
import { pictures } from './pictures'
import { allocate } from './rectification'
import { peopleOfReport, planOfReport, teamOfReport } from './scope'
import { openTask } from './steps'
import { issues } from './tables'

/**
 * Puts an issue on record. Forms also send what they do not show, with its presets: taken is only
 * what a reporter of this role is asked. A leader decides at once, for others their leaders do.
 */
export function report(kind: Rectified, sent: IssueReport, me: Me): void {
  // day is the name of the form field that holds the day of the check for this kind; if that field
  // is missing, today is taken. A kind without typeDict skips the check of type.
  const { typeDict, typeLabel = '', descriptionLabel, day }: RectifiedKind = rectifiedKinds[kind]
  const isMember = me.role === Role.member
  const isQuality = kind === 'quality'
  // returning gives back the stored row, whose new id the decision or the task refers to.
  const issue = db
    .insert(issues)
    .values({
      id: newId(),
      kind,
      client: me.role,
      status: InspectStatus.Wait.value,
      submitterId: me.id,
      teamId: teamOfReport(me, sent.teamId, '请选择整改班组'),
      createdTime: now(),
      ...planOfReport(me, isQuality ? must(sent.planId, '所属计划不能为空') : sent.planId),
      type: typeDict && codeOf(typeDict, sent.type, `${typeLabel}不能为空`),
      urgencyDegree: isMember ? '' : codeOf('urgency_degree', sent.urgencyDegree, '紧急程度不能为空'),
      checkLevel: codeOf('check_level', sent.checkLevel, '检查级别不能为空'),
      checkDate: pastDay(sent[day] ?? today(), '检查时间不能晚于今天'),
      description: filled(sent.description, `${descriptionLabel}不能为空`),
      dealResult: isMember || kind === 'hidden' ? '' : sent.dealResult?.trim(),
      fileList: pictures(sent.fileList),
      ...(isQuality && {
        exDirectorName: sent.exDirectorName?.trim(),
        directorIds: peopleOfReport(me, sent.directorList),
      }),
      ...(me.role === Role.district && {
        rectifyPeriod: String(must(sent.rectifyPeriod, '整改期限不能为空')),
        rectifyRequire: filled(sent.rectifyRequire, '整改要求不能为空'),
      }),
    })
    .returning()
    .get()

  if (me.role === Role.leader) return allocate(issue, sent, me)
  // Without a leader nobody could decide on the task opened next, so the reporter is told to have
  // one appointed.
  must(leadersOf(issue.teamId).length > 0, '该班组没有班组长，无法分派整改，请联系管理员指定班组长')
  openTask(issue, Stage.assign, '', me)
}
