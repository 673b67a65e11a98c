/*
 * Fills a database of any schema state with a few linked records: a team, its people, tasks,
 * issues and a leave under approval. The schema is read first, and `rows` is told through `knows`
 * what exists, so that it can word some values accordingly. Tables and columns that the schema
 * lacks are then dropped on insertion. The constants at the top are spread into several rows, and
 * whatever a row names after the spread wins.
 */
import { IssueTaskStatus } from '../../contract/issues/kinds'
import { client } from '../core/database'
import { schemaOf } from '../core/schema'

/**
 * Null is stored as NULL, while a column that a row leaves out gets the default of its table. The
 * `issue_task` row `left` relies on that for its status.
 */
type Row = Record<string, string | number | null>

const given = { begin_time: '2026-01-05', end_time: '2026-01-09', member_ids: '["user-B"]', unit: '米' }
/**
 * Shared by the tasks of all three levels, whose numbers have to agree. The finished day did 2, so
 * the `sub_task` stands at 2 of 5 and the `team_task`, which overrides `task_num`, at 2 of 10,
 * which is its `schedule` of 20.
 */
const work = { ...given, org_id: 'team', type: 0, task_name: '铺轨', director_id: 'user-A', task_num: 5, weight: 50 }
const person = { password: '', org_id: 'team' }
const created_time = '2026-01-05 07:00:00'
/**
 * Both issues share this and add their id, team and who rectifies it. One of them names a team
 * that has no row.
 */
const issue = {
  kind: 'hidden',
  client: 2,
  status: 5,
  submitter_id: 'user-C',
  created_time,
  check_date: '2026-01-05',
  description: '顶板淋水',
  allocator_id: 'user-C',
  rectify_time: '2026-01-05',
}
/**
 * `steps` is missing here because its form depends on the schema: objects with an `orgId` where
 * the table `approval_step` exists, lists of user ids where it does not.
 */
const application = {
  flow_class: '请假申请',
  apply_state: 1,
  created_time,
  submitted_time: created_time,
  round: 1,
}

/**
 * For tests of updates: a team amid its work, in the words of any state. Each gets the tables and columns that it
 * knows, so a new column is added here only if older rows may not lack it, and a new meaning if it has one.
 */
const rows = (knows: (table: string, column?: string) => boolean): [table: string, row: Row][] => [
  ['org', { id: 'district', label: '综采区', organization_level: '车间' }],
  ['org', { id: 'team', label: '采煤一班', parent_id: 'district', organization_level: '班组' }],
  ['user', { ...person, id: 'user-A', job_number: 'A', name: '赵一', role: 1 }],
  ['user', { ...person, id: 'user-B', job_number: 'B', name: '钱二', role: 1 }],
  ['user', { ...person, id: 'user-C', job_number: 'C', name: '孙三', role: 2 }],

  [
    'team_task',
    {
      ...work,
      id: 'task',
      status: 1,
      task_num: 10,
      completed_num: 2,
      schedule: 20,
      created_by: 'user-C',
      created_time,
    },
  ],
  ['task_team', { task_id: 'task', org_id: 'team', place: 0 }],
  ['sub_task', { ...work, id: 'work', team_task_id: 'task', status: 1, completed_num: 2, created_time }],
  ...[
    { id: 'done', daily_time: '2026-01-05', status: 4, completed_num: 2, verify_completed_num: 2 },
    { id: 'open', daily_time: '2026-01-06', status: 1, completed_num: null, verify_completed_num: null },
  ].map((day): [string, Row] => [
    'daily_task',
    { ...work, ...day, sub_task_id: 'work', assign_id: 'user-C', created_time },
  ]),

  ['issue', { ...issue, id: 'issue', team_id: 'team', rectify_user_id: 'user-A' }],
  // Once, a refused result stayed done.
  [
    'issue_task',
    {
      id: 'result',
      problem_id: 'issue',
      task_type: 1,
      status: knows('issue_task', 'since') ? IssueTaskStatus.open : IssueTaskStatus.done,
      worker_id: 'user-A',
      created_time,
      since: '2026-01-05',
    },
  ],

  [
    'leave',
    {
      id: 'leave',
      user_id: 'user-A',
      leave_type_id: '',
      begin_time: '2026-01-12',
      end_time: '2026-01-13',
      leave_days: 2,
      leave_reason: '探亲',
      flie_path: '[]',
    },
  ],
  ...[
    { id: 'application', instance_id: 'instance', source_id: 'leave', created_by: 'user-A' },
    // People and teams were deleted that others still name.
    { id: 'left', instance_id: 'left', source_id: 'left', created_by: 'user-deleted' },
  ].map((of): [string, Row] => [
    'application',
    { ...application, ...of, steps: knows('approval_step') ? '[{"orgId":"team"}]' : '[["user-C"]]' },
  ]),
  ['issue', { ...issue, id: 'left', team_id: 'team-deleted', rectify_user_id: 'user-B' }],
  [
    'issue_task',
    { id: 'left', problem_id: 'left', task_type: 1, worker_id: 'user-B', created_time, since: '2026-01-05' },
  ],
  ['approval_candidate', { task_id: 'left', application_id: 'left', user_id: 'user-C', create_time: created_time }],
  [
    'approval_candidate',
    { task_id: 'step', application_id: 'application', user_id: 'user-C', create_time: created_time },
  ],
  [
    'approval_step',
    {
      task_id: 'step',
      application_id: 'application',
      org_id: 'team',
      involved: '["user-A"]',
      create_time: created_time,
    },
  ],
]

/**
 * The ids are fixed and nothing is deleted first, so the database must not hold these rows yet.
 * There is no transaction here: if an insert fails, the rows before it stay unless the caller has
 * opened one.
 */
export function fillSmallMine(): void {
  const schema = schemaOf(client)
  // Without a column this asks about the table alone. The table is checked first, so `get` has an
  // entry whenever the columns are looked up.
  const knows = (table: string, column?: string) =>
    schema.has(table) && (!column || schema.get(table)!.columns.some(({ name }) => name === column))
  for (const [table, row] of rows(knows)) {
    // Names and values below are both taken from this list, which keeps each placeholder in line
    // with its column. Where `issue_task` has no `since`, for instance, that pair is gone from
    // both.
    const known = Object.entries(row).filter(([column]) => knows(table, column))
    const names = known.map(([column]) => `"${column}"`)
    // An unknown table knows none of its columns, so the list is empty and the row is skipped.
    if (names.length)
      client
        .prepare(`INSERT INTO "${table}" (${names.join()}) VALUES (${names.map(() => '?').join()})`)
        .run(...known.map(([, value]) => value))
  }
}
