-- A check counts when the last of it was looked at. Until now it counted when somebody had looked at the first.
UPDATE due_check SET counts_on = last_day WHERE visit_id IS NOT NULL AND skipped <> '[]';

UPDATE due_check SET counts_on = coalesce(
  (
    SELECT max(looked.day) FROM (
      SELECT min(visit.day) AS day
      FROM device_visit AS visit, json_each(visit.seen) AS seen
      JOIN check_standard AS standard ON standard.id = json_extract(seen.value, '$.standardId')
      WHERE visit.device_id = due_check.device_id AND visit.day BETWEEN due_check.first_day AND due_check.last_day
        AND json_extract(seen.value, '$.isNormal') IS NOT NULL AND standard.check_cycle = due_check.check_cycle
      GROUP BY standard.id
    ) AS looked
  ),
  counts_on
)
WHERE skipped = '[]' AND visit_id IN (SELECT id FROM device_visit WHERE seen LIKE '%"isNormal":null%');
