-- People and teams whose rows were deleted are named by what was open: nobody could decide on it any more.
UPDATE issue_task SET status = 0, until = NULL WHERE status = 1 AND task_type % 3 > 0 AND problem_id IN (
  SELECT source_id FROM application WHERE apply_state IN (1, 2) AND NOT EXISTS (SELECT 1 FROM user WHERE id = created_by));

UPDATE application SET apply_state = 5 WHERE apply_state IN (1, 2) AND NOT EXISTS (
  SELECT 1 FROM user LEFT JOIN issue ON issue.id = source_id JOIN org ON org.id = coalesce(team_id, user.org_id)
  WHERE user.id = created_by);

UPDATE approval_candidate SET is_open = 0 WHERE application_id IN (SELECT id FROM application WHERE apply_state = 5);

CREATE TABLE `approval_step` (
	`task_id` text PRIMARY KEY NOT NULL,
	`application_id` text NOT NULL,
	`org_id` text NOT NULL,
	`user_id` text,
	`involved` text DEFAULT '[]' NOT NULL,
	`create_time` text NOT NULL,
	`is_open` integer DEFAULT 1 NOT NULL
);

CREATE INDEX `approval_step_application` ON `approval_step` (`application_id`);

CREATE INDEX `approval_step_org` ON `approval_step` (`org_id`,`is_open`);

UPDATE application SET steps = asked FROM (
    SELECT of_id, json_group_array(json_object('orgId', iif(is_above, parent_id, unit_id), 'userId', person)) AS asked FROM (
      SELECT application.id AS of_id, coalesce(team_id, user.org_id) AS unit_id,
        iif(issue.id IS NULL, role = 2 OR (role = 1 AND step.key = 1),
          iif(client = 3, step.key = json_array_length(steps) - 1, created_by = allocator_id)) AS is_above,
        iif(client = 3 AND step.key = json_array_length(steps) - 1, submitter_id,
          iif(created_by <> allocator_id, allocator_id, NULL)) AS person
      FROM application JOIN json_each(steps) AS step JOIN user ON user.id = created_by LEFT JOIN issue ON issue.id = source_id
      WHERE apply_state IN (1, 2) ORDER BY application.id, step.key)
    JOIN org ON org.id = unit_id GROUP BY of_id)
  WHERE id = of_id;

UPDATE application SET steps = '[]' WHERE apply_state NOT IN (1, 2);

INSERT INTO approval_step (task_id, application_id, org_id, create_time, is_open)
  SELECT task_id, application_id, max(org_id), min(create_time), max(is_open)
  FROM approval_candidate JOIN user ON user.id = user_id GROUP BY task_id;

UPDATE approval_step SET org_id = steps ->> ('$[' || steps_done || '].orgId'), user_id = steps ->> ('$[' || steps_done || '].userId'),
    involved = (SELECT json_group_array(who) FROM (
      SELECT created_by AS who UNION SELECT rectify_user_id FROM issue WHERE id = source_id AND rectify_user_id IS NOT NULL
      UNION SELECT event.user_id FROM approval_event AS event
        WHERE event.application_id = application.id AND event.round = application.round AND result <> ''))
  FROM application WHERE application.id = application_id AND is_open = 1;

DROP TABLE `approval_candidate`;
