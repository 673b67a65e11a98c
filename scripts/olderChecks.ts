// Checks of devices used to be one row for each period, with a row for each item. Now a visit keeps what was seen,
// and a fault lives on until it is put right.

const visitId = `'visit-' || device_check.device_id || strftime('-%Y%m%d%H%M%S', actual_check_time)`

/** Each look at an item, with who has looked at the same one next. */
const looks = `SELECT item.*, device_id, check_user_id, actual_check_time, ${visitId} AS visit_id,
    lead(check_user_id) OVER later AS next_by, lead(actual_check_time) OVER later AS next_time
  FROM device_check_item AS item JOIN device_check ON device_check.id = check_id
  WHERE is_checked = 1 AND is_normal IS NOT NULL
  WINDOW later AS (PARTITION BY standard_id ORDER BY actual_check_time)`

/** What carries the rows of the first release over. */
export const olderChecks = [
  `INSERT INTO device_visit (id, device_id, day, check_time, check_user_id, signature_url, fault_num, seen)
SELECT ${visitId}, device_id, date(actual_check_time), actual_check_time, check_user_id, max(signature_url),
  sum(coalesce(is_normal, 0)), json_group_array(json_object('standardId', standard_id, 'isNormal', is_normal,
    'description', description, 'imgList', json(img_list), 'faultId', CASE is_normal WHEN 1 THEN item.id END))
FROM device_check JOIN device_check_item AS item ON check_id = device_check.id
WHERE is_checked = 1 GROUP BY device_id, actual_check_time`,

  `INSERT OR IGNORE INTO due_check (id, device_id, check_cycle, first_day, last_day, counts_on, visit_id, skipped)
SELECT id, device_id, check_cycle, check_date, last_day, CASE is_checked WHEN 1 THEN date(actual_check_time) ELSE last_day END,
  CASE is_checked WHEN 1 THEN ${visitId} END,
  (SELECT json_group_array(standard_id) FROM device_check_item WHERE check_id = device_check.id AND is_checked = 1 AND is_normal IS NULL)
FROM (SELECT *, date(check_date, CASE check_cycle WHEN '每周' THEN '+7 days' WHEN '每月' THEN '+1 month'
  WHEN '每季度' THEN '+3 months' WHEN '每年' THEN '+1 year' ELSE '+1 day' END, '-1 day') AS last_day FROM device_check) AS device_check`,

  `INSERT INTO fault (id, device_id, standard_id, visit_id, found_by, found_time, description, img_list, is_handle, handle_by,
  handle_by_name, handle_time, handle_result, handle_img_list)
SELECT look.id, device_id, standard_id, visit_id, check_user_id, actual_check_time, description, img_list,
  is_handle = 1 OR next_time IS NOT NULL, coalesce(handle_by, next_by), coalesce(user.name, ''),
  coalesce(handle_time, next_time), handle_result, handle_img_list
FROM (${looks}) AS look LEFT JOIN user ON user.id = coalesce(handle_by, next_by) WHERE is_normal = 1`,

  `UPDATE device SET (last_visit_id, last_visit_time) = (SELECT id, check_time FROM device_visit
  WHERE device_id = device.id ORDER BY check_time DESC LIMIT 1)
WHERE id IN (SELECT device_id FROM device_visit)`,

  // To-dos open by themselves, but for those about faults.
  'DELETE FROM device_task',
  `INSERT INTO device_task (id, task_type, device_id, liable_id, created_by, created_time, source_id, expect_num)
SELECT 'task-' || visit_id || '-faults', '2', device.id, liable_id, found_by, found_time, visit_id, count(*)
FROM fault JOIN device ON device.id = device_id WHERE is_handle = 0 GROUP BY visit_id`,
]
