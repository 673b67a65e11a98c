CREATE TABLE `new_leave` (
	`id` text PRIMARY KEY NOT NULL,
	`user_id` text NOT NULL,
	`leave_type_id` text NOT NULL,
	`begin_time` text NOT NULL,
	`end_time` text NOT NULL,
	`leave_days` integer NOT NULL,
	`leave_reason` text NOT NULL,
	`flie_path` text NOT NULL,
	`keeps_duty` integer DEFAULT 0 NOT NULL
);

INSERT INTO `new_leave` (`id`, `user_id`, `leave_type_id`, `begin_time`, `end_time`, `leave_days`, `leave_reason`, `flie_path`, `keeps_duty`) SELECT `id`, `user_id`, `leave_type_id`, `begin_time`, `end_time`, `leave_days`, `leave_reason`, `flie_path`, 0 FROM `leave`;

DROP TABLE `leave`;

ALTER TABLE `new_leave` RENAME TO `leave`;

CREATE INDEX `leave_user` ON `leave` (`user_id`,`end_time`,`begin_time`);

-- What had been decided left the days as they were signed.
UPDATE "leave" SET "keeps_duty" = 1 WHERE "id" IN (SELECT "source_id" FROM "application" WHERE "apply_state" = 3);

-- Nobody can report more of what is done. Whose shift began after the one that finished it had nothing left to do.
UPDATE "daily_task" SET "status" = 5, "is_left_open" = coalesce((
	SELECT "daily_task"."daily_time" || coalesce((
		SELECT "begin_time" FROM "planned_shift" WHERE "who_id" = "daily_task"."director_id" AND "date" = "daily_task"."daily_time"
	), '') <= max("done"."daily_time" || coalesce("planned_shift"."begin_time", ''))
	FROM "daily_task" AS "done"
	LEFT JOIN "planned_shift" ON "who_id" = "done"."director_id" AND "date" = "done"."daily_time"
	WHERE "done"."sub_task_id" = "daily_task"."sub_task_id" AND "done"."status" = 4 AND "done"."verify_completed_num" > 0
), 0)
WHERE "status" = 1 AND "sub_task_id" IN (SELECT "id" FROM "sub_task" WHERE "status" = 2);
