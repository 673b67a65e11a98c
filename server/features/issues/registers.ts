/*
 * Keeps two registers, of violations and of accidents, in one table whose rows are told apart by
 * kind. Both get the same three reading endpoints from reading, which picks the rows a user may
 * see and leaves their shape to violations or accidents. The two add handlers check the form and
 * map it to the common columns, and enter writes the row.
 */
import { familyOf } from '../../../contract/core/family'
import type { PageResult, Paging } from '../../../contract/core/schema'
import type { Accident, issues as endpoints, Violation } from '../../../contract/issues/endpoints'
import { registers, type Register } from '../../../contract/issues/kinds'
import { db } from '../../core/database'
import { now } from '../../core/dates'
import { filled, pastDay } from '../../core/forms'
import { newId } from '../../core/ids'
import { mapPage, pageOf } from '../../core/paging'
import { must, refuse } from '../../core/refusal'
import { findRow } from '../../core/rows'
import type { Handlers, Me, Only } from '../../core/session'
import { codeOf, mustLead, orgNames } from '../directory/service'
import { peopleByIds } from './people'
import { pictures } from './pictures'
import { newest, ofTeams, ownTeams, peopleOfReport, planOfReport, teamOfReport, visible, type YearQuery } from './scope'
import { registerEntries } from './tables'

type Entry = typeof registerEntries.$inferSelect

/** Leaders and districts keep the registers. */
function enter(entry: Omit<typeof registerEntries.$inferInsert, 'id' | 'createdTime' | 'submitterId'>, me: Me): void {
  // The handlers build the entry before calling this, so mistakes in the form are reported ahead
  // of a missing right to the team.
  mustLead(entry.teamId, me)
  // id, submitter and time are set here, after the spread, and the parameter type keeps callers
  // from passing them.
  db.insert(registerEntries)
    .values({ ...entry, id: newId(), submitterId: me.id, createdTime: now() })
    .run()
}

/** The register's lists and records, as `show` turns them into what travels. */
const reading = <Kind extends Register, Row>(kind: Kind, show: (entries: Entry[]) => Row[]) =>
  familyOf(registers[kind].family as (typeof registers)[Kind]['family'], {
    'GET pageQuery': (paging: Paging, me: Me): PageResult<Row> =>
      mapPage(pageOf(registerEntries, ofTeams(kind, ownTeams(me)), paging, newest(registerEntries)), show),
    'GET findById'({ id }: { id: string }, me: Me): Row {
      const entry = findRow(registerEntries, id)
      // An entry of the other register or of a foreign team is refused just like an unknown id.
      // show works on lists, so the single entry is wrapped and taken out again.
      return entry?.kind === kind && ownTeams(me).includes(entry.teamId) ? show([entry])[0]! : refuse('记录不存在')
    },
    'GET queryInYearApp': ({ year, teamIdList, size }: YearQuery, me: Me): Row[] =>
      show(
        db
          .select()
          .from(registerEntries)
          .where(ofTeams(kind, visible(me, teamIdList), year))
          .orderBy(...newest(registerEntries))
          .limit(size)
          .all(),
      ),
  })

function violations(entries: Entry[]): Violation[] {
  const teams = orgNames()
  // One lookup serves all entries. An id without a user is left out of userNames.
  const people = peopleByIds(entries.flatMap(({ violatorIds }) => violatorIds))
  return entries.map(entry => ({
    ...entry,
    teamName: teams.get(entry.teamId) ?? '',
    occurTime: entry.day,
    disposeResult: entry.handling,
    userNames: people.names(entry.violatorIds),
  }))
}

/**
 * Undoes the mapping of the add handler: what the form calls reason is stored as description and
 * goes out as reason again, and disposeRes likewise comes from handling.
 */
function accidents(entries: Entry[]): Accident[] {
  const teams = orgNames()
  return entries.map(entry => ({
    ...entry,
    teamName: teams.get(entry.teamId) ?? '',
    accidentTime: entry.day,
    reason: entry.description,
    disposeRes: entry.handling,
  }))
}

/**
 * Each add checks its fields in the order written, and the first failure gives the message: if
 * both the day and the description are wrong, the user reads about the day. An empty userList
 * turns into false, which must refuses, so a violation needs at least one person.
 */
export const registerHandlers: Handlers<
  Only<typeof endpoints, `${string} /${'ThreeViolateRecord' | 'AccidentRecord'}/${string}`>
> = {
  ...reading('three', violations),
  ...reading('accident', accidents),

  'POST /ThreeViolateRecord/add': (sent, me) =>
    enter(
      {
        kind: 'three',
        teamId: teamOfReport(me, sent.teamId, '请选择违规班组'),
        ...planOfReport(me, sent.planId),
        nature: codeOf('three_violations_nature', sent.nature, '三违性质不能为空'),
        type: codeOf(registers.three.typeDict, sent.type, '三违类型不能为空'),
        checkLevel: codeOf('check_level', sent.checkLevel, '检查级别不能为空'),
        day: pastDay(sent.occurTime, '检查时间不能晚于今天'),
        violatorIds: peopleOfReport(me, must(sent.userList.length > 0 && sent.userList, '请选择违规人员')),
        description: filled(sent.description, '三违描述不能为空'),
        handling: filled(sent.disposeResult, '处理结果不能为空'),
        punishBasis: sent.punishBasis?.trim(),
        fileList: pictures(sent.fileList),
      },
      me,
    ),

  'POST /AccidentRecord/add': (sent, me) =>
    enter(
      {
        kind: 'accident',
        teamId: teamOfReport(me, sent.teamId, '请选择事故班组'),
        ...planOfReport(me, sent.planId),
        type: codeOf(registers.accident.typeDict, sent.type, '事故类型不能为空'),
        day: pastDay(sent.accidentTime, '事故时间不能晚于今天'),
        description: filled(sent.reason, '事故描述不能为空'),
        handling: filled(sent.disposeRes, '处理情况不能为空'),
        fileList: pictures(sent.fileList),
      },
      me,
    ),
}
