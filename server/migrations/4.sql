CREATE TABLE `stay` (
	`user_id` text NOT NULL,
	`org_id` text NOT NULL,
	`last_day` text NOT NULL,
	PRIMARY KEY(`user_id`, `last_day`)
);

CREATE INDEX `stay_org` ON `stay` (`org_id`,`last_day`);

-- Whoever left or changed teams before this was noted: his records tell where he was. Schedules reach beyond his last day.
INSERT INTO stay (user_id, org_id, last_day)
WITH work AS MATERIALIZED (
    SELECT user_id, org_id, date AS day, 1 AS source FROM attendance
    UNION ALL SELECT director_id, org_id, daily_time, 2 FROM daily_task WHERE status <> 5 OR completed_num IS NOT NULL
  ),
  person AS (SELECT id, CASE is_disabled WHEN 0 THEN org_id ELSE '' END AS unit FROM user),
  moved AS MATERIALIZED (
    SELECT id, unit, max(day) AS last_day FROM person JOIN work ON user_id = id GROUP BY id HAVING max(work.org_id <> unit)
  ),
  seen AS (
    SELECT user_id, org_id, day, source FROM work WHERE user_id IN (SELECT id FROM moved)
    UNION ALL SELECT who_id, org_id, date, 3 FROM planned_shift JOIN moved ON moved.id = who_id AND date < last_day
  ),
  daily AS (SELECT user_id, org_id, day, min(source) FROM seen GROUP BY user_id, day)
SELECT user_id, org_id, day FROM (
  SELECT user_id, org_id, day, lead(org_id, 1, unit) OVER (PARTITION BY user_id ORDER BY day) AS next_org
  FROM daily JOIN moved ON id = user_id
) WHERE org_id <> next_org;
