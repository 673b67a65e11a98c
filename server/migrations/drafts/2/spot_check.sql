-- Each check had its own time, signature and faults. Those that were handed in together are one visit now.
CREATE TEMP TABLE done AS
SELECT *, 'visit-' || device_id || strftime('-%Y%m%d%H%M%S', actual_check_time) AS visit_id,
  lead(check_user_id) OVER later AS next_by, lead(actual_check_time) OVER later AS next_time
FROM spot_check WHERE is_checked = 1 WINDOW later AS (PARTITION BY device_id, check_cycle ORDER BY actual_check_time);

CREATE INDEX temp.done_id ON done (id);

INSERT INTO device_visit (id, device_id, day, check_time, check_user_id, signature_url, fault_num, seen)
SELECT visit_id, done.device_id, date(actual_check_time), actual_check_time, check_user_id, max(signature_url), count(old.id),
  json_group_array(json_object('standardId', standard.id,
    'isNormal', CASE WHEN old.id IS NOT NULL THEN 1 WHEN standard.id IN (SELECT value FROM json_each(skipped)) THEN NULL ELSE 0 END,
    'description', old.description, 'imgList', json(coalesce(old.img_list, '[]')), 'faultId', old.id))
FROM done JOIN check_standard AS standard ON standard.device_id = done.device_id AND standard.check_cycle = done.check_cycle
  LEFT JOIN device_fault AS old ON old.check_id = done.id AND old.standard_id = standard.id
GROUP BY visit_id;

INSERT INTO due_check (id, device_id, check_cycle, first_day, last_day, counts_on, visit_id, skipped)
SELECT id, device_id, check_cycle, first_day, last_day, counts_on, (SELECT visit_id FROM done WHERE done.id = spot_check.id), skipped
FROM spot_check;

-- What was looked at again has ended then.
INSERT INTO fault (id, device_id, standard_id, visit_id, found_by, found_time, description, img_list, is_handle, handle_by,
  handle_by_name, handle_time, handle_result, handle_img_list)
SELECT old.id, old.device_id, standard_id, visit_id, check_user_id, actual_check_time, description, img_list, NOT is_open,
  CASE WHEN is_handle OR is_open THEN handle_by ELSE next_by END,
  CASE WHEN is_handle OR is_open THEN handle_by_name ELSE coalesce((SELECT name FROM user WHERE id = next_by), '') END,
  CASE WHEN is_handle OR is_open THEN handle_time ELSE next_time END, handle_result, handle_img_list
FROM device_fault AS old JOIN done ON done.id = check_id;

UPDATE device SET (last_visit_id, last_visit_time) = (SELECT id, check_time FROM device_visit
  WHERE device_id = device.id ORDER BY check_time DESC LIMIT 1)
WHERE id IN (SELECT device_id FROM device_visit);

UPDATE device_task SET source_id = (SELECT visit_id FROM done WHERE id = source_id)
WHERE task_type = '2' AND source_id IN (SELECT id FROM done);

DROP TABLE done;
