CREATE TABLE `device_stay` (
	`device_id` text NOT NULL,
	`team_id` text NOT NULL,
	`last_day` text NOT NULL,
	PRIMARY KEY(`device_id`, `last_day`)
);

CREATE INDEX `device_stay_team` ON `device_stay` (`team_id`);

-- A task shows what was confirmed in its own unit, also beside work in others.
UPDATE "team_task" SET "completed_num" = "own"."num"
FROM (
	SELECT "team_task_id", "unit", round(sum("completed_num"), 2) AS "num" FROM "sub_task" GROUP BY "team_task_id", "unit"
) AS "own"
WHERE "own"."team_task_id" = "team_task"."id" AND "own"."unit" = "team_task"."unit" AND "own"."num" > 0
	AND "team_task"."task_num" IS NOT NULL AND "team_task"."completed_num" <> "own"."num";

UPDATE "plan_item" SET "completed_num" = (
	SELECT round(sum(min("completed_num", "task_num")), 2) FROM "team_task" WHERE "plan_list_id" = "plan_item"."id"
)
WHERE "id" IN (
	SELECT "team_task"."plan_list_id" FROM "team_task" JOIN "sub_task" ON "sub_task"."team_task_id" = "team_task"."id"
	WHERE "sub_task"."unit" <> "team_task"."unit"
);
