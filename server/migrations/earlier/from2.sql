CREATE TABLE `answer` (
	`id` integer PRIMARY KEY NOT NULL,
	`name` text NOT NULL,
	`words` text NOT NULL,
	`answer` text,
	`time` integer NOT NULL
);

CREATE TABLE `new_application` (
	`id` text PRIMARY KEY NOT NULL,
	`instance_id` text NOT NULL,
	`flow_class` text NOT NULL,
	`source_id` text NOT NULL,
	`apply_state` integer NOT NULL,
	`created_by` text NOT NULL,
	`started_by` text,
	`created_time` text NOT NULL,
	`submitted_time` text NOT NULL,
	`round` integer DEFAULT 0 NOT NULL,
	`steps` text NOT NULL,
	`steps_done` integer DEFAULT 0 NOT NULL,
	`summary` text DEFAULT '' NOT NULL
);

INSERT INTO `new_application` (`id`, `instance_id`, `flow_class`, `source_id`, `apply_state`, `created_by`, `created_time`, `submitted_time`, `round`, `steps`, `steps_done`, `summary`) SELECT `id`, `instance_id`, `flow_class`, `source_id`, `apply_state`, `created_by`, `created_time`, `submitted_time`, `round`, `steps`, `steps_done`, `summary` FROM `application`;

DROP TABLE `application`;

ALTER TABLE `new_application` RENAME TO `application`;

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
	`verify_time` text
);

INSERT INTO `new_daily_task` (`id`, `sub_task_id`, `org_id`, `type`, `status`, `daily_time`, `task_name`, `begin_time`, `end_time`, `director_id`, `member_ids`, `task_num`, `unit`, `weight`, `assign_id`, `created_time`, `completed_num`, `completed_hours`, `precautions`, `verify_completed_num`, `verify_completed_hours`, `verify_precautions`, `verify_by`, `verify_time`) SELECT `id`, `sub_task_id`, `org_id`, `type`, `status`, `daily_time`, '', '', '', `director_id`, '[]', 0, '', 0, `assign_id`, `created_time`, `completed_num`, `completed_hours`, `precautions`, `verify_completed_num`, `verify_completed_hours`, `verify_precautions`, `verify_by`, `verify_time` FROM `daily_task`;

DROP TABLE `daily_task`;

ALTER TABLE `new_daily_task` RENAME TO `daily_task`;

CREATE TABLE `new_device` (
	`id` text PRIMARY KEY NOT NULL,
	`device_code` text NOT NULL,
	`device_name` text NOT NULL,
	`device_number` text DEFAULT '' NOT NULL,
	`specs_model` text DEFAULT '' NOT NULL,
	`category_id` text DEFAULT '' NOT NULL,
	`device_status` integer DEFAULT 0 NOT NULL,
	`org_id` text NOT NULL,
	`team_id` text NOT NULL,
	`liable_id` text NOT NULL,
	`is_check` integer DEFAULT 1 NOT NULL,
	`unit` text DEFAULT '' NOT NULL,
	`device_performance` text DEFAULT '' NOT NULL,
	`device_map` text DEFAULT '' NOT NULL,
	`operation_time` text DEFAULT '' NOT NULL,
	`manufacturer` text DEFAULT '' NOT NULL,
	`factory_code` text DEFAULT '' NOT NULL,
	`produce_date` text DEFAULT '' NOT NULL,
	`use_site` text DEFAULT '' NOT NULL,
	`description` text DEFAULT '' NOT NULL,
	`info_file_list` text DEFAULT '[]' NOT NULL,
	`case_file_list` text DEFAULT '[]' NOT NULL,
	`created_time` text DEFAULT '' NOT NULL,
	`last_visit_id` text DEFAULT '' NOT NULL,
	`last_visit_time` text DEFAULT '' NOT NULL
);

INSERT INTO `new_device` (`id`, `device_code`, `device_name`, `device_number`, `specs_model`, `category_id`, `device_status`, `org_id`, `team_id`, `liable_id`, `is_check`, `unit`, `device_performance`, `device_map`, `operation_time`, `manufacturer`, `factory_code`, `produce_date`, `use_site`, `description`, `info_file_list`, `case_file_list`, `created_time`, `last_visit_id`, `last_visit_time`) SELECT `id`, `device_code`, `device_name`, `device_number`, `specs_model`, `category_id`, `device_status`, `org_id`, `team_id`, `liable_id`, `is_check`, `unit`, `device_performance`, `device_map`, `operation_time`, `manufacturer`, `factory_code`, `produce_date`, `use_site`, `description`, `info_file_list`, `case_file_list`, `created_time`, '', '' FROM `device`;

DROP TABLE `device`;

ALTER TABLE `new_device` RENAME TO `device`;

CREATE TABLE `device_visit` (
	`id` text PRIMARY KEY NOT NULL,
	`device_id` text NOT NULL,
	`day` text NOT NULL,
	`check_time` text NOT NULL,
	`check_user_id` text NOT NULL,
	`signature_url` text DEFAULT '' NOT NULL,
	`seen` text DEFAULT '[]' NOT NULL,
	`fault_num` integer DEFAULT 0 NOT NULL
);

CREATE TABLE `new_distribution_user` (
	`distribution_id` text NOT NULL,
	`user_id` text NOT NULL,
	`state` integer DEFAULT 0 NOT NULL,
	`opened_time` text DEFAULT '' NOT NULL,
	`learned_time` text DEFAULT '' NOT NULL,
	PRIMARY KEY(`distribution_id`, `user_id`)
);

INSERT INTO `new_distribution_user` (`distribution_id`, `user_id`, `state`, `opened_time`, `learned_time`) SELECT `distribution_id`, `user_id`, `state`, '', `learned_time` FROM `distribution_user`;

DROP TABLE `distribution_user`;

ALTER TABLE `new_distribution_user` RENAME TO `distribution_user`;

CREATE TABLE `due_check` (
	`id` text PRIMARY KEY NOT NULL,
	`device_id` text NOT NULL,
	`check_cycle` text NOT NULL,
	`first_day` text NOT NULL,
	`last_day` text NOT NULL,
	`counts_on` text NOT NULL,
	`visit_id` text,
	`liable_id` text,
	`skipped` text DEFAULT '[]' NOT NULL
);

CREATE TABLE `new_exam_question` (
	`id` text PRIMARY KEY NOT NULL,
	`paper_id` text NOT NULL,
	`sort` integer NOT NULL,
	`type` integer NOT NULL,
	`title` text NOT NULL,
	`fraction` real NOT NULL,
	`questionoption` text DEFAULT '[]' NOT NULL,
	`rightanswer` text DEFAULT '[]' NOT NULL,
	`wanted` integer DEFAULT 0 NOT NULL,
	`answeranalysis` text DEFAULT '' NOT NULL
);

INSERT INTO `new_exam_question` (`id`, `paper_id`, `sort`, `type`, `title`, `fraction`, `questionoption`, `rightanswer`, `wanted`, `answeranalysis`) SELECT `id`, `paper_id`, `sort`, `type`, `title`, `fraction`, `questionoption`, `rightanswer`, 0, `answeranalysis` FROM `exam_question`;

DROP TABLE `exam_question`;

ALTER TABLE `new_exam_question` RENAME TO `exam_question`;

CREATE TABLE `fault` (
	`id` text PRIMARY KEY NOT NULL,
	`device_id` text NOT NULL,
	`standard_id` text NOT NULL,
	`visit_id` text NOT NULL,
	`found_by` text NOT NULL,
	`found_time` text NOT NULL,
	`description` text DEFAULT '' NOT NULL,
	`img_list` text DEFAULT '[]' NOT NULL,
	`is_handle` integer DEFAULT 0 NOT NULL,
	`handle_by` text,
	`handle_by_name` text DEFAULT '' NOT NULL,
	`handle_time` text,
	`handle_result` text DEFAULT '' NOT NULL,
	`handle_img_list` text DEFAULT '[]' NOT NULL
);

CREATE TABLE `new_issue_task` (
	`id` text PRIMARY KEY NOT NULL,
	`problem_id` text NOT NULL,
	`task_type` integer NOT NULL,
	`status` integer DEFAULT 0 NOT NULL,
	`worker_id` text DEFAULT '' NOT NULL,
	`created_time` text NOT NULL,
	`since` text DEFAULT '' NOT NULL,
	`until` text
);

INSERT INTO `new_issue_task` (`id`, `problem_id`, `task_type`, `status`, `worker_id`, `created_time`, `since`) SELECT `id`, `problem_id`, `task_type`, `status`, `worker_id`, `created_time`, '' FROM `issue_task`;

DROP TABLE `issue_task`;

ALTER TABLE `new_issue_task` RENAME TO `issue_task`;

CREATE TABLE `new_pan_file` (
	`id` text PRIMARY KEY NOT NULL,
	`file_name` text NOT NULL,
	`extend_name` text DEFAULT '' NOT NULL,
	`is_dir` integer DEFAULT 0 NOT NULL,
	`file_path` text NOT NULL,
	`file_size` integer DEFAULT 0 NOT NULL,
	`upload_time` text NOT NULL,
	`stored` text DEFAULT '' NOT NULL,
	`thumbnail` text DEFAULT '' NOT NULL,
	`secret` text DEFAULT (hex(randomblob(16))) NOT NULL
);

INSERT INTO `new_pan_file` (`id`, `file_name`, `extend_name`, `is_dir`, `file_path`, `file_size`, `upload_time`, `stored`, `thumbnail`, `secret`) SELECT `id`, `file_name`, `extend_name`, `is_dir`, `file_path`, `file_size`, `upload_time`, `stored`, `thumbnail`, hex(randomblob(16)) FROM `pan_file`;

DROP TABLE `pan_file`;

ALTER TABLE `new_pan_file` RENAME TO `pan_file`;

CREATE TABLE `reminder` (
	`message_id` text PRIMARY KEY NOT NULL
);

CREATE TABLE `signature` (
	`url` text PRIMARY KEY NOT NULL,
	`user_id` text NOT NULL
);

CREATE TABLE `study_clock` (
	`user_id` text PRIMARY KEY NOT NULL,
	`start_time` text NOT NULL,
	`reported` integer DEFAULT 0 NOT NULL,
	`reported_time` text DEFAULT '' NOT NULL
);

CREATE TABLE `new_sub_task` (
	`id` text PRIMARY KEY NOT NULL,
	`team_task_id` text NOT NULL,
	`org_id` text NOT NULL,
	`type` integer NOT NULL,
	`status` integer DEFAULT 0 NOT NULL,
	`is_deleted` integer DEFAULT 0 NOT NULL,
	`task_name` text NOT NULL,
	`begin_time` text NOT NULL,
	`end_time` text NOT NULL,
	`director_id` text NOT NULL,
	`member_ids` text DEFAULT '[]' NOT NULL,
	`task_num` real NOT NULL,
	`unit` text NOT NULL,
	`weight` real NOT NULL,
	`operation_id` text,
	`completed_num` real DEFAULT 0 NOT NULL,
	`created_time` text NOT NULL,
	`operation_standard` text DEFAULT '' NOT NULL,
	`safety_standard` text DEFAULT '' NOT NULL,
	`note` text DEFAULT '' NOT NULL,
	`description` text DEFAULT '' NOT NULL
);

INSERT INTO `new_sub_task` (`id`, `team_task_id`, `org_id`, `type`, `status`, `is_deleted`, `task_name`, `begin_time`, `end_time`, `director_id`, `member_ids`, `task_num`, `unit`, `weight`, `operation_id`, `completed_num`, `created_time`, `operation_standard`, `safety_standard`, `note`, `description`) SELECT `id`, `team_task_id`, `org_id`, `type`, `status`, `is_deleted`, `task_name`, `begin_time`, `end_time`, `director_id`, `member_ids`, `task_num`, `unit`, `weight`, `operation_id`, `completed_num`, `created_time`, `operation_standard`, `safety_standard`, `note`, `description` FROM `sub_task`;

DROP TABLE `sub_task`;

ALTER TABLE `new_sub_task` RENAME TO `sub_task`;

CREATE TABLE `upload` (
	`name` text PRIMARY KEY NOT NULL,
	`time` integer NOT NULL
);

CREATE UNIQUE INDEX `answer_name_unique` ON `answer` (`name`);

CREATE INDEX `application_creator` ON `application` (`created_by`,`created_time`);

CREATE UNIQUE INDEX `application_instance` ON `application` (`instance_id`);

CREATE UNIQUE INDEX `application_source` ON `application` (`source_id`);

CREATE INDEX `daily_task_assign` ON `daily_task` (`assign_id`,`status`,`daily_time`,`id`);

CREATE INDEX `daily_task_director` ON `daily_task` (`director_id`,`status`,`daily_time`,`id`,`sub_task_id`);

CREATE INDEX `daily_task_list` ON `daily_task` (`org_id`,`daily_time`,`id`,`sub_task_id`,`status`,`type`,`task_name`,`director_id`,`member_ids`);

CREATE INDEX `daily_task_state` ON `daily_task` (`org_id`,`status`,`daily_time`,`id`,`sub_task_id`);

CREATE INDEX `daily_task_sub` ON `daily_task` (`sub_task_id`,`status`);

CREATE INDEX `device_last_visit` ON `device` (`last_visit_time`);

CREATE INDEX `device_liable` ON `device` (`liable_id`);

CREATE INDEX `device_org` ON `device` (`org_id`);

CREATE INDEX `device_team` ON `device` (`team_id`,`device_code`);

CREATE INDEX `device_visit_day` ON `device_visit` (`device_id`,`day`);

CREATE INDEX `device_visit_time` ON `device_visit` (`device_id`,`check_time`,`id`);

CREATE INDEX `distribution_user_user` ON `distribution_user` (`user_id`,`state`);

CREATE INDEX `due_check_counts` ON `due_check` (`device_id`,`counts_on`);

CREATE INDEX `due_check_cycle` ON `due_check` (`check_cycle`,`first_day`);

CREATE INDEX `due_check_last_day` ON `due_check` (`device_id`,`last_day`);

CREATE UNIQUE INDEX `due_check_period` ON `due_check` (`device_id`,`check_cycle`,`first_day`);

CREATE INDEX `exam_question_paper` ON `exam_question` (`paper_id`,`sort`);

CREATE INDEX `fault_open` ON `fault` (`is_handle`,`device_id`);

CREATE INDEX `fault_visit` ON `fault` (`visit_id`);

CREATE INDEX `issue_task_problem` ON `issue_task` (`problem_id`,`task_type`,`created_time`,`id`);

CREATE INDEX `issue_task_worker` ON `issue_task` (`worker_id`,`status`);

CREATE INDEX `pan_file_folder` ON `pan_file` (`file_path`,`file_name`);

CREATE INDEX `sub_task_task` ON `sub_task` (`team_task_id`);

CREATE INDEX `sub_task_waiting` ON `sub_task` (`org_id`,`status`);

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

DROP TABLE `device_fault`;

DROP TABLE `spot_check`;
