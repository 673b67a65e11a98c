UPDATE issue_task AS task SET status = 0, until = NULL, created_time = older.created_time FROM issue_task AS older
  WHERE task.status = 1 AND older.status = 0 AND older.problem_id = task.problem_id AND older.id < task.id
    AND older.task_type % 3 > 0 AND task.task_type % 3 > 0;

UPDATE issue_task AS task SET status = 2, until = coalesce(task.until, next.since),
    worker_id = iif(task.worker_id = next.worker_id, coalesce(started_by, task.worker_id), task.worker_id)
  FROM issue_task AS next LEFT JOIN application ON source_id = next.problem_id
  WHERE next.problem_id = task.problem_id AND next.id > task.id AND next.task_type % 3 > 0 AND task.task_type % 3 > 0;
