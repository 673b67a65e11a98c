/*
 * Breaks rows straight in the database, then checks that faultsOfRows has a line for each break
 * and that the server still answers with such rows in it. The changes all stay in place until the
 * end, so each line is looked for among many others, and the requests afterwards meet the broken
 * device.
 */
import { expect, test } from 'vitest'
import { client } from './core/database'
import { faultsOfRows } from './enteredRows'
import { testServer } from './testing'

const { get } = await testServer()

test('what people entered wrongly is named by table and id, and keeps no list from the others', async () => {
  // Rows must start without faults, or a line found later could come from the seed data instead of
  // a change.
  expect(faultsOfRows()).toEqual([])
  const device = (client.prepare("SELECT id FROM device WHERE team_id = 'team-1-1'").all() as { id: string }[])[0]!.id
  // Where a pattern ends in ids and `$`, it also proves that no further row is named for that
  // fault.
  const breaks: [change: string, named: RegExp][] = [
    ["UPDATE org SET id = '一班' WHERE id = 'team-5-1'", /^org：id 只能用.*：一班$/],
    ["UPDATE org SET parent_id = 'district-2' WHERE id = 'district-3'", /^org：车间不能属于.*：district-3$/],
    ["UPDATE user SET is_disabled = 1 WHERE role = 3 AND org_id = 'district-4'", /^org：车间有班组.*：district-4$/],
    ["UPDATE user SET is_disabled = 1 WHERE id = 'user-C1002'", /^org：班组没有 role 为2.*：team-1-2$/],
    [
      "UPDATE user SET job_number = 'a1001' WHERE id = 'user-A1002'",
      /^user：job_number 与他人.*：user-A1001、user-A1002$/,
    ],
    ["UPDATE user SET contact_info = '138 0000 0000' WHERE id = 'user-A1003'", /^user：contact_info 应.*：user-A1003$/],
    [
      "UPDATE user SET contact_info = '13811112222' WHERE id IN ('user-A1004', 'user-A1005')",
      /^user：contact_info 与他人/,
    ],
    [`UPDATE device SET info_file_list = 'a.pdf' WHERE id = '${device}'`, /^device：info_file_list 应为 JSON/],
    [
      `UPDATE check_standard SET check_cycle = '每日' WHERE device_id = '${device}'`,
      /^check_standard：check_cycle 应为每天/,
    ],
    ["UPDATE course SET created_time = '2026-02-30 08:00:00' WHERE rowid = 1", /^course：created_time 应为时间/],
    [
      "UPDATE course SET url = '/files/a.pdf', file_type = 1, source = 0 WHERE rowid = 2",
      /^course：url 中的文件不会显示/,
    ],
    ["UPDATE user SET is_disabled = 1 WHERE org_id = 'team-1-2'", /^device：liable_id 已离开.*：device-6-1/],
    ["UPDATE goods SET category_id = 'none' WHERE rowid = 1", /^goods：category_id 在表 goods_category 中不存在/],
  ]
  for (const [change] of breaks) client.exec(change)
  const told = faultsOfRows()
  // The change and all the lines told serve as the message of a failure, because `some` alone
  // would only say false.
  for (const [change, named] of breaks)
    expect(
      told.some(line => named.test(line)),
      `${change}\n${told.join('\n')}`,
    ).toBe(true)

  const { content } = await get('C1001', 'GET /Device/pageQuery', { size: 1000 })
  expect(content.map(({ id }) => id)).toContain(device)
  expect(await get('C1001', 'GET /Device/find', { id: device })).toMatchObject({ id: device })

  // A unit that is gone leaves its records readable.
  for (const table of ['issue', 'register_entry']) client.exec(`UPDATE ${table} SET team_id = 'gone'`)
  // Whichever hidden issue is picked below is now C1001's own.
  client.exec("UPDATE issue SET submitter_id = 'user-C1001'")
  const { id } = client.prepare("SELECT id FROM issue WHERE kind = 'hidden'").all()[0] as { id: string }
  // No unit matches 'gone', so the name comes back empty and the request still succeeds.
  expect((await get('C1001', 'GET /HiddenDangerRecord/findById', { id })).teamName).toBe('')
})
