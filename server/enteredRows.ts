/*
 * Holds a list of SQL conditions that pick out wrongly entered rows; faultsOfRows runs them all
 * and turns each one that finds rows into a line of text. The short strings at the top are split
 * into table and column names and grow into rules for ids, links, lists and dates, and the more
 * particular rules are written out after them. Small SQL fragments for people in use and for
 * levels of units are shared between rules. Rows are only read and nothing is kept between calls,
 * so a corrected row is gone from the next answer.
 */
import { DeviceStatus } from '../contract/core/checkModel'
import { libraryKinds } from '../contract/library/kinds'
import { client } from './core/database'

/**
 * Tables whose id is checked for its characters and length. The GLOB finds a single character
 * outside the set anywhere in the id, so '一班' is wrong, and so is 'a b' for its space. The text is
 * split at runs of white space, so line breaks are free, but a blank at either end would add a
 * table without a name.
 */
const ids = `org user device_category device check_standard maintain_plan goods_category goods stock_goods
  operation_category operation operation_standard tool_category tool course_type course course_chapter paper_type
  exam_paper exam_question daily_question library_category library_item library_chapter honour innovation manuscript
  banner shift_system shift schedule_group`.split(/\s+/)

/** Which column names a record of which table. An empty one names none. */
const links =
  `org.parent_id=org org.schedule_id=shift_system schedule_group.org_id=org schedule_group.system_id=shift_system
  shift.system_id=shift_system user.org_id=org
  device.category_id=device_category device.org_id=org device.team_id=org device.liable_id=user
  check_standard.device_id=device maintain_plan.device_id=device
  goods_category.parent_id=goods_category goods.category_id=goods_category stock_goods.org_id=org
  operation_category.parent_id=operation_category operation.category_id=operation_category
  operation.parent_id=operation operation.standard_id=operation_standard tool.type_id=tool_category
  course_type.org_id=org course.org_id=org course.knowledge_base_type_id=course_type
  course_chapter.knowledge_base_id=course exam_paper.paper_type_id=paper_type exam_question.paper_id=exam_paper
  library_item.org_id=org library_item.category_id=library_category library_chapter.expertise_id=library_item
  honour.user_id=user innovation.user_id=user innovation.org_id=org manuscript.org_id=org`.split(/\s+/)

/**
 * Columns that must hold a JSON array. json_type raises an error on malformed text, so the rule
 * asks json_valid first and otherwise falls back to ''. 'a.pdf' and NULL both end as '' and an
 * object as 'object', none of which is 'array'.
 */
const lists = `device.info_file_list device.case_file_list exam_question.questionoption exam_question.rightanswer
  daily_question.options daily_question.corrects library_item.files operation_standard.goods_list
  operation_standard.file_list innovation.map_list innovation.file_list`.split(/\s+/)

/**
 * A day must come back from SQLite's date() unchanged. '2026-02-30' comes back as '2026-03-02' and
 * '2026-1-5' as NULL; IS NOT counts both as different, where <> would let the NULL pass. Empty and
 * NULL columns are accepted.
 */
const days = 'maintain_plan.due_day honour.award_time innovation.report_time'.split(' ')
/**
 * The same round trip through datetime(), which writes seconds too: '2026-01-31 08:00' returns as
 * '2026-01-31 08:00:00' and is therefore named.
 */
const times = `exam_paper.validity_time_start exam_paper.validity_time_end exam_paper.fixed_time_start
  exam_paper.created_time course.created_time course_chapter.created_time library_item.publish_time
  library_item.created_time library_chapter.created_time manuscript.publish_time device.created_time`.split(/\s+/)

/**
 * Goes into `NOT IN (...)` as it stands, so a value added here needs its own quotes.
 */
const cycles = "'每天', '每周', '每月', '每季度', '每年'"
/**
 * Ends inside a WHERE, so whoever uses it goes on with AND or GROUP BY, not with a second WHERE.
 */
const inUse = 'user WHERE is_disabled = 0'
/**
 * Gives NULL where no unit has the id, so `IS NOT '车间'` counts a missing unit as wrong while `IN
 * (...)` lets it pass. Rules on org itself must hand in `org.parent_id`, because a bare parent_id
 * would mean the column of `above`.
 */
const levelOf = (id: string) => `(SELECT organization_level FROM org above WHERE above.id = ${id})`

/**
 * GROUP BY 1 groups by the expression handed in. With upper(job_number), 'A1001' and 'a1001' form
 * one group of two and 'A1001' is returned, so the caller must compare the same expression with
 * the result.
 */
const repeated = (number: string) => `SELECT ${number} FROM ${inUse} GROUP BY 1 HAVING count(*) > 1`

/** What waits for a leader: tasks that are not over, and applications. */
const openWork = `SELECT org_id FROM team_task WHERE status < 2 UNION SELECT org_id FROM approval_step WHERE is_open = 1`

/** Unreadable lists are named already. */
const isUnanswerable = (
  options: string,
  rights: string,
) => `json_valid(${options}) AND json_valid(${rights}) AND NOT EXISTS (
  SELECT 1 FROM json_each(${options}) option, json_each(${rights}) correct WHERE option.type = 'object' AND correct.type = 'object'
  AND json_extract(option.value, '$.key') = json_extract(correct.value, '$.key'))`

/** So many rows of one fault are named. */
const MOST = 10

/** Which rows of a table are wrong, and what about them. */
type Rule = [table: string, fault: string, isWrong: string]

/** For each `table.column`. */
const each = (columns: string[], rule: (column: string) => [fault: string, isWrong: string]): Rule[] =>
  columns.map(name => {
    // 'device.info_file_list' becomes 'device' and 'info_file_list'. The cast checks nothing: a
    // name without a dot would put `undefined` into the SQL.
    const [table, column] = name.split('.') as [string, string]
    return [table, ...rule(column)]
  })

/**
 * A condition selects the rows at fault, and one that comes to NULL selects nothing. Lines are
 * told in this order. In the phone rule, hex(zeroblob(9)) is eighteen zeros; replacing each '00'
 * makes nine '[0-9]', which with '1[3-9]' match eleven digits. In the path rule, category 'b'
 * under a parent with the path ',a,' must have ',a,b,', and without a parent ',b,'. isUnanswerable
 * picks questions where no option shares its key with a right answer: options A and B with the
 * answer C are named, but one match is enough to pass.
 */
const rules: Rule[] = [
  ...ids.map((table): Rule => [
    table,
    'id 只能用字母、数字、“-”和“_”，最多64个',
    "id GLOB '*[^A-Za-z0-9_-]*' OR length(id) NOT BETWEEN 1 AND 64",
  ]),
  ...links.map((link): Rule => {
    // 'user.org_id=org' gives 'user', 'org_id' and 'org'.
    const [table, column, target] = link.split(/[.=]/) as [string, string, string]
    // An empty column passes, and so does NULL, because NULL <> '' is not true.
    return [
      table,
      `${column} 在表 ${target} 中不存在`,
      `${column} <> '' AND ${column} NOT IN (SELECT id FROM ${target})`,
    ]
  }),
  ...each(lists, column => [
    `${column} 应为 JSON 列表，例如 []`,
    `CASE WHEN json_valid(${column}) THEN json_type(${column}) ELSE '' END <> 'array'`,
  ]),
  ...each(days, column => [
    `${column} 应为日期，例如 2026-01-31`,
    `${column} <> '' AND date(${column}) IS NOT ${column}`,
  ]),
  ...each(times, column => [
    `${column} 应为时间，例如 2026-01-31 08:00:00`,
    `${column} <> '' AND datetime(${column}) IS NOT ${column}`,
  ]),

  ['org', 'organization_level 应为中心、车间或班组', "organization_level NOT IN ('中心', '车间', '班组')"],
  ['org', '班组的 parent_id 应为车间', `organization_level = '班组' AND ${levelOf('org.parent_id')} IS NOT '车间'`],
  [
    'org',
    '车间不能属于另一个车间，其计划会查不到',
    `organization_level = '车间' AND ${levelOf('org.parent_id')} IN ('车间', '班组')`,
  ],
  [
    'org',
    '车间有班组，却没有 role 为3的人，申请无人审批',
    `organization_level = '车间' AND id IN (SELECT parent_id FROM org) AND id NOT IN (SELECT org_id FROM ${inUse} AND role = 3)`,
  ],
  [
    'org',
    '班组没有 role 为2的人，却有未完成的工作',
    `organization_level = '班组' AND id NOT IN (SELECT org_id FROM ${inUse} AND role = 2) AND id IN (${openWork})`,
  ],
  ['org', 'is_schedule 为1时，schedule_id 不能为空', "is_schedule = 1 AND coalesce(schedule_id, '') = ''"],
  [
    'org',
    'is_schedule 为1的班组在 schedule_group 中没有记录',
    'is_schedule = 1 AND id NOT IN (SELECT org_id FROM schedule_group)',
  ],
  ...['begin_time', 'end_time'].map((column): Rule => [
    'shift',
    `${column} 应为时刻，例如 08:00`,
    `${column} <> '24:00' AND strftime('%H:%M', ${column}) IS NOT ${column}`,
  ]),

  ['user', 'role 应为1（组员）、2（班组长）或3（区队）', 'role NOT IN (1, 2, 3)'],
  [
    'user',
    'org_id 与 role 不符：区队属于车间，其他人属于班组',
    `is_disabled = 0 AND ${levelOf('org_id')} IS NOT iif(role = 3, '车间', '班组')`,
  ],
  ['user', 'job_number 应为1到11位，不含空格', "job_number LIKE '% %' OR length(job_number) NOT BETWEEN 1 AND 11"],
  [
    'user',
    'job_number 与他人重复，均无法登录',
    `is_disabled = 0 AND upper(job_number) IN (${repeated('upper(job_number)')})`,
  ],
  [
    'user',
    'contact_info 应为11位手机号，没有则留空',
    "contact_info <> '' AND contact_info NOT GLOB '1[3-9]' || replace(hex(zeroblob(9)), '00', '[0-9]')",
  ],
  [
    'user',
    'contact_info 与他人重复，只能用工号登录',
    `is_disabled = 0 AND contact_info <> '' AND contact_info IN (${repeated('contact_info')})`,
  ],
  ['user', 'password 应由 npm run password 生成', "password NOT GLOB '*:*' OR length(password) <> 97"],

  ['device', 'team_id 应为班组', `${levelOf('team_id')} IS NOT '班组'`],
  [
    'device',
    'liable_id 已离开，班组也没有人接手，点检和故障无人处理',
    `device_status <> ${DeviceStatus.SCRAP.value} AND liable_id IN (SELECT id FROM user WHERE is_disabled = 1) AND team_id NOT IN (SELECT org_id FROM ${inUse})`,
  ],
  ['check_standard', 'check_cycle 应为每天、每周、每月、每季度或每年', `check_cycle NOT IN (${cycles})`],
  ['maintain_plan', 'maintain_cycle 应为每天、每周、每月、每季度或每年', `maintain_cycle NOT IN (${cycles})`],

  ...['org', 'goods_category', 'operation_category', 'operation'].map((table): Rule => [
    table,
    '最上层的 parent_id 应为 NULL',
    "trim(parent_id) = ''",
  ]),
  [
    'goods_category',
    'path 应为从最上层到本层的 id，前后都有逗号',
    `path <> coalesce((SELECT path FROM goods_category above WHERE above.id = goods_category.parent_id), ',') || id || ','`,
  ],
  ['goods', 'price 最多两位小数', 'round(price, 2) <> price'],
  ['stock_goods', 'goods_code 在表 goods 中不存在', 'goods_code NOT IN (SELECT code FROM goods)'],

  ['course_type', 'org_id 应为车间', `${levelOf('org_id')} IS NOT '车间'`],
  ...['course', 'course_chapter'].map((table): Rule => [
    table,
    'url 中的文件不会显示：视频的 file_type 应为0，文档的 source 应为2，网页的 source 应为1',
    "url <> '' AND file_type = 1 AND source = 0",
  ]),
  ['exam_paper', '没有考题', 'id NOT IN (SELECT paper_id FROM exam_question)'],
  ['exam_paper', '在 exam_taker 中没有考生', 'id NOT IN (SELECT paper_id FROM exam_taker)'],
  ['exam_question', 'type 应为0到4', 'type NOT IN (0, 1, 2, 3, 4)'],
  ['exam_question', 'rightanswer 的 key 不在 questionoption 中', isUnanswerable('questionoption', 'rightanswer')],
  ['daily_question', 'corrects 的 key 不在 options 中', `source_type = 0 AND ${isUnanswerable('options', 'corrects')}`],
  [
    'library_item',
    `kind 应为 ${Object.keys(libraryKinds).join('、')}`,
    `kind NOT IN ('${Object.keys(libraryKinds).join("', '")}')`,
  ],
]

/** What people have entered into the database that the system cannot work with: a line for each kind of fault. */
export function faultsOfRows(): string[] {
  // A rule that finds no rows gives [], which flatMap drops, so data without faults yields an
  // empty array.
  return rules.flatMap(([table, fault, isWrong]) => {
    // Table and condition go into the statement as text, so rules must be built from constants and
    // not from anything entered. A table named in a rule needs an id column. The rows are all
    // read, not just the first ten, because the line tells how many there are.
    const rows = client.prepare(`SELECT id FROM "${table}" WHERE ${isWrong}`).all() as { id: string }[]
    const named = rows
      .slice(0, MOST)
      .map(({ id }) => id)
      .join('、')
    // With 12 rows, ten ids are followed by ' 等12条', which is the total and not the remainder.
    // With exactly ten, nothing is added.
    return rows.length ? `${table}：${fault}：${named}${rows.length > MOST ? ` 等${rows.length}条` : ''}` : []
  })
}
