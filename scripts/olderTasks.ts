/** Brings tasks and daily tasks of the last release to what this one makes of them. */
export const olderTasks = [
  // A daily task keeps what was given out on its day.
  `UPDATE daily_task SET task_name = given.task_name, begin_time = given.begin_time, end_time = given.end_time,
    member_ids = given.member_ids, task_num = given.task_num, unit = given.unit, weight = given.weight
    FROM sub_task given WHERE given.id = sub_task_id`,
  // What has ended keeps no more weight than its part of the quantity.
  `UPDATE sub_task SET weight = min(weight, cast(10000 * task_num / whole + 1e-6 AS integer) / 100.0)
    FROM (SELECT id AS task_id, task_num AS whole, unit AS own_unit FROM team_task WHERE task_num > 0)
    WHERE task_id = team_task_id AND own_unit IN ('', unit) AND (is_deleted = 1 OR status NOT IN (0, 1))`,
  // Tasks with work in different units advance by its weights, and their plans with them.
  `UPDATE team_task SET schedule = done, completed_num = round(task_num * done / 100, 2), status = iif(done >= 100, 2, status)
    FROM (SELECT team_task_id, min(100, round(sum(weight * min(1, completed_num / task_num)), 2)) AS done,
      min(unit) AS one, max(unit) AS other FROM sub_task
      WHERE completed_num > 0 OR (is_deleted = 0 AND status IN (0, 1)) GROUP BY team_task_id)
    WHERE team_task_id = id AND status = 1 AND task_num > 0 AND (one <> other OR unit NOT IN ('', one))`,
  `UPDATE plan_item SET completed_num = done, operation_status = iif(done >= task_num, 2, operation_status)
    FROM (SELECT plan_list_id, round(sum(min(completed_num, task_num)), 2) AS done FROM team_task GROUP BY plan_list_id)
    WHERE plan_list_id = id AND done > completed_num`,
  `UPDATE plan SET plan_schedule = done,
      plan_status = CASE WHEN done < 100 THEN plan_status WHEN plan_status = 1 THEN 4 WHEN plan_status = 2 THEN 5 ELSE plan_status END
    FROM (SELECT plan_id, round(sum(weight * min(1, completed_num / task_num)), 2) AS done FROM plan_item GROUP BY plan_id)
    WHERE plan_id = id AND done > plan_schedule`,
]
