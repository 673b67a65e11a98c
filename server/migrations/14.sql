CREATE TABLE `new_daily_task` (
	`id` text PRIMARY KEY NOT NULL,
	`sub_task_id` text NOT NULL,
	`org_id` text NOT NULL,
	`type` integer NOT NULL,
	`status` integer NOT NULL,
	`daily_time` text NOT NULL,
	`task_name` text NOT NULL,
	`begin_time` text NOT NULL,
	`end_time` text NOT NULL,
	`director_id` text NOT NULL,
	`member_ids` text DEFAULT '[]' NOT NULL,
	`task_num` real NOT NULL,
	`unit` text NOT NULL,
	`weight` real NOT NULL,
	`assign_id` text NOT NULL,
	`created_time` text NOT NULL,
	`completed_num` real,
	`completed_hours` real,
	`precautions` text DEFAULT '' NOT NULL,
	`verify_completed_num` real,
	`verify_completed_hours` real,
	`verify_precautions` text DEFAULT '' NOT NULL,
	`verify_by` text,
	`verify_time` text,
	`report_time` text,
	`is_shared` integer DEFAULT 1 NOT NULL,
	`is_left_open` integer DEFAULT 0 NOT NULL
);

INSERT INTO `new_daily_task` (`id`, `sub_task_id`, `org_id`, `type`, `status`, `daily_time`, `task_name`, `begin_time`, `end_time`, `director_id`, `member_ids`, `task_num`, `unit`, `weight`, `assign_id`, `created_time`, `completed_num`, `completed_hours`, `precautions`, `verify_completed_num`, `verify_completed_hours`, `verify_precautions`, `verify_by`, `verify_time`, `is_shared`, `is_left_open`) SELECT `id`, `sub_task_id`, `org_id`, `type`, `status`, `daily_time`, `task_name`, `begin_time`, `end_time`, `director_id`, `member_ids`, `task_num`, `unit`, `weight`, `assign_id`, `created_time`, `completed_num`, `completed_hours`, `precautions`, `verify_completed_num`, `verify_completed_hours`, `verify_precautions`, `verify_by`, `verify_time`, 1, 0 FROM `daily_task`;

DROP TABLE `daily_task`;

ALTER TABLE `new_daily_task` RENAME TO `daily_task`;

CREATE INDEX `daily_task_assign` ON `daily_task` (`assign_id`,`status`,`daily_time`,`id`);

CREATE INDEX `daily_task_director` ON `daily_task` (`director_id`,`status`,`daily_time`,`id`,`sub_task_id`);

CREATE INDEX `daily_task_list` ON `daily_task` (`org_id`,`daily_time`,`id`,`sub_task_id`,`status`,`type`,`task_name`,`director_id`,`member_ids`);

CREATE INDEX `daily_task_state` ON `daily_task` (`org_id`,`status`,`daily_time`,`id`,`sub_task_id`);

CREATE INDEX `daily_task_sub` ON `daily_task` (`sub_task_id`,`status`);

-- Days and months that were done stay done. Compared as one value: with two, the time grows with the square of the rows.
UPDATE daily_task SET is_shared = 0 WHERE org_id || ' ' || daily_time NOT IN (
  SELECT org_id || ' ' || daily_time FROM daily_task WHERE (status <> 5 OR completed_num IS NOT NULL)
    AND NOT EXISTS (SELECT 1 FROM daily_score WHERE members_id = director_id AND assess_date = daily_time)
    AND NOT EXISTS (
      SELECT 1 FROM monthly_score WHERE members_id = director_id AND month = substr(daily_time, 1, 7) AND actual_score > 0
    )
);
