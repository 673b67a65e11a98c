-- An earlier update had made the new columns of daily work and rectifications without filling them. What was made since is complete.
CREATE TEMP TABLE emptied AS
SELECT DISTINCT team_task.id AS of_task, plan_list_id AS of_item, team_task.plan_id AS of_plan
FROM daily_task JOIN sub_task ON sub_task.id = sub_task_id JOIN team_task ON team_task.id = team_task_id
WHERE daily_task.begin_time = '';

UPDATE daily_task SET task_name = given.task_name, begin_time = given.begin_time, end_time = given.end_time,
  member_ids = given.member_ids, task_num = given.task_num, unit = given.unit, weight = given.weight
FROM sub_task AS given WHERE given.id = sub_task_id AND daily_task.begin_time = '';

UPDATE sub_task SET weight = min(weight, cast(10000 * task_num / whole + 1e-6 AS integer) / 100.0)
FROM (SELECT id AS task_id, task_num AS whole, unit AS own_unit FROM team_task WHERE task_num > 0)
WHERE task_id = team_task_id AND own_unit IN ('', unit) AND (is_deleted = 1 OR status NOT IN (0, 1))
  AND team_task_id IN (SELECT of_task FROM emptied);

UPDATE team_task SET schedule = done, completed_num = round(task_num * done / 100, 2), status = iif(done >= 100, 2, status)
FROM (SELECT team_task_id, min(100, round(sum(weight * min(1, completed_num / task_num)), 2)) AS done,
  min(unit) AS one, max(unit) AS other FROM sub_task
  WHERE completed_num > 0 OR (is_deleted = 0 AND status IN (0, 1)) GROUP BY team_task_id)
WHERE team_task_id = id AND status = 1 AND task_num > 0 AND (one <> other OR unit NOT IN ('', one))
  AND id IN (SELECT of_task FROM emptied);

UPDATE plan_item SET completed_num = done, operation_status = iif(done >= task_num, 2, operation_status)
FROM (SELECT plan_list_id, round(sum(min(completed_num, task_num)), 2) AS done FROM team_task GROUP BY plan_list_id)
WHERE plan_list_id = id AND done > completed_num AND id IN (SELECT of_item FROM emptied);

UPDATE plan SET plan_schedule = done, plan_status = iif(done >= 100 AND plan_status IN (1, 2), plan_status + 3, plan_status)
FROM (SELECT plan_id, round(sum(weight * min(1, completed_num / task_num)), 2) AS done FROM plan_item GROUP BY plan_id)
WHERE plan_id = id AND done > plan_schedule AND id IN (SELECT of_plan FROM emptied);

DROP TABLE emptied;

-- Refused results are owed again; whose worker has left waits for the leader.
UPDATE issue_task SET status = 0, until = NULL, worker_id = iif(worker_id IN (SELECT id FROM user WHERE is_disabled = 1), '', worker_id)
WHERE since = '' AND status = 1 AND task_type % 3 > 0 AND problem_id IN (SELECT id FROM issue WHERE status = 5);

UPDATE issue_task SET since = substr(created_time, 1, 10) WHERE since = '';

UPDATE issue_task SET until = max(since, coalesce((SELECT substr(rectify_time, 1, 10) FROM issue WHERE id = problem_id), since))
WHERE status = 1 AND until IS NULL;

-- Work that went on to somebody else was owed until then.
UPDATE issue_task SET until = max(since, coalesce((SELECT min(next.since) FROM issue_task AS next
  WHERE next.problem_id = issue_task.problem_id AND next.id > issue_task.id AND next.task_type % 3 > 0), since))
WHERE status = 2 AND coalesce(until, '') = '';

UPDATE application SET apply_state = 5
WHERE apply_state = 4 AND flow_class LIKE '%申请' AND created_by IN (SELECT id FROM user WHERE is_disabled = 1);

DELETE FROM stock_lock WHERE source_id IN (SELECT source_id FROM application WHERE apply_state = 5);

INSERT OR IGNORE INTO signature SELECT signature_url, id FROM user WHERE signature_url <> '';

INSERT OR IGNORE INTO signature SELECT signature_url, user_id FROM learning_signature;
