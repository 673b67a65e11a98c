DROP TABLE `device_check`;

DROP TABLE `device_check_item`;

DROP INDEX `issue_submitter`;

DROP INDEX `issue_task_problem`;

DROP INDEX `leave_user`;

DROP INDEX `task_team_org`;

CREATE TABLE `album` (
	`id` text PRIMARY KEY NOT NULL,
	`title` text NOT NULL,
	`introduction` text DEFAULT '' NOT NULL,
	`map_url` text NOT NULL,
	`begin_time` text NOT NULL,
	`end_time` text NOT NULL,
	`created_time` text NOT NULL,
	`created_by` text NOT NULL,
	`browse_times` integer DEFAULT 0 NOT NULL
);

CREATE TABLE `new_attendance` (
	`id` text PRIMARY KEY NOT NULL,
	`user_id` text NOT NULL,
	`org_id` text NOT NULL,
	`date` text NOT NULL,
	`shift_type` text DEFAULT '' NOT NULL,
	`attendance_id` text NOT NULL,
	`mentality_is_normal` integer,
	`attendance_mentality_list` text DEFAULT '[]' NOT NULL,
	`mentality_remark` text DEFAULT '' NOT NULL,
	`created_by` text DEFAULT '' NOT NULL,
	`created_time` text NOT NULL,
	`updated_by` text DEFAULT '' NOT NULL,
	`updated_time` text DEFAULT '' NOT NULL
);

INSERT INTO `new_attendance` (`id`, `user_id`, `org_id`, `date`, `shift_type`, `attendance_id`, `attendance_mentality_list`, `mentality_remark`, `created_by`, `created_time`, `updated_by`, `updated_time`) SELECT `id`, `user_id`, `org_id`, `date`, `shift_type`, `attendance_id`, '[]', '', '', `created_time`, '', '' FROM `attendance`;

DROP TABLE `attendance`;

ALTER TABLE `new_attendance` RENAME TO `attendance`;

CREATE TABLE `new_attendance_type` (
	`id` text PRIMARY KEY NOT NULL,
	`name` text NOT NULL,
	`state` integer NOT NULL,
	`is_default` integer NOT NULL,
	`at_work` integer DEFAULT 0 NOT NULL,
	`sort` integer NOT NULL
);

INSERT INTO `new_attendance_type` (`id`, `name`, `state`, `is_default`, `at_work`, `sort`) SELECT `id`, `name`, `state`, `is_default`, 0, `sort` FROM `attendance_type`;

DROP TABLE `attendance_type`;

ALTER TABLE `new_attendance_type` RENAME TO `attendance_type`;

CREATE TABLE `new_course` (
	`id` text PRIMARY KEY NOT NULL,
	`org_id` text NOT NULL,
	`knowledge_base_type_id` text NOT NULL,
	`author` text DEFAULT '' NOT NULL,
	`introduction` text DEFAULT '' NOT NULL,
	`type` integer DEFAULT 0 NOT NULL,
	`user_learned_num` integer DEFAULT 0 NOT NULL,
	`name` text NOT NULL,
	`cover` text DEFAULT '' NOT NULL,
	`file_type` integer DEFAULT 1 NOT NULL,
	`source` integer DEFAULT 0 NOT NULL,
	`url` text DEFAULT '' NOT NULL,
	`body` text DEFAULT '' NOT NULL,
	`is_publish` integer DEFAULT 1 NOT NULL,
	`created_time` text NOT NULL
);

INSERT INTO `new_course` (`id`, `org_id`, `knowledge_base_type_id`, `author`, `introduction`, `type`, `user_learned_num`, `name`, `cover`, `file_type`, `source`, `url`, `body`, `is_publish`, `created_time`) SELECT `id`, `org_id`, `knowledge_base_type_id`, `author`, `introduction`, `type`, 0, `name`, `cover`, `file_type`, 0, '', `body`, 1, `created_time` FROM `course`;

DROP TABLE `course`;

ALTER TABLE `new_course` RENAME TO `course`;

CREATE TABLE `course_chapter` (
	`id` text PRIMARY KEY NOT NULL,
	`knowledge_base_id` text NOT NULL,
	`name` text NOT NULL,
	`cover` text DEFAULT '' NOT NULL,
	`file_type` integer DEFAULT 1 NOT NULL,
	`source` integer DEFAULT 0 NOT NULL,
	`url` text DEFAULT '' NOT NULL,
	`body` text DEFAULT '' NOT NULL,
	`is_publish` integer DEFAULT 1 NOT NULL,
	`created_time` text NOT NULL
);

CREATE TABLE `course_collect` (
	`user_id` text NOT NULL,
	`knowledge_base_id` text NOT NULL,
	`created_time` text NOT NULL,
	PRIMARY KEY(`user_id`, `knowledge_base_id`)
);

CREATE TABLE `daily_answer` (
	`id` text PRIMARY KEY NOT NULL,
	`user_id` text NOT NULL,
	`date` text NOT NULL,
	`exam_id` text NOT NULL,
	`exam_option` text DEFAULT '' NOT NULL,
	`answer` integer NOT NULL
);

CREATE TABLE `daily_collected` (
	`id` text PRIMARY KEY NOT NULL,
	`user_id` text NOT NULL,
	`exam_id` text NOT NULL,
	`date` text NOT NULL
);

CREATE TABLE `daily_question` (
	`id` text PRIMARY KEY NOT NULL,
	`sort` integer NOT NULL,
	`type` integer NOT NULL,
	`source_type` integer NOT NULL,
	`title` text NOT NULL,
	`options` text DEFAULT '[]' NOT NULL,
	`corrects` text DEFAULT '[]' NOT NULL,
	`answer_key` text DEFAULT '' NOT NULL,
	`created_by` text DEFAULT '' NOT NULL
);

CREATE TABLE `new_daily_score` (
	`id` text PRIMARY KEY NOT NULL,
	`members_id` text NOT NULL,
	`assess_date` text NOT NULL,
	`score` real NOT NULL,
	`description` text DEFAULT '' NOT NULL
);

INSERT INTO `new_daily_score` (`id`, `members_id`, `assess_date`, `score`, `description`) SELECT `id`, `members_id`, `assess_date`, `score`, '' FROM `daily_score`;

DROP TABLE `daily_score`;

ALTER TABLE `new_daily_score` RENAME TO `daily_score`;

CREATE TABLE `new_daily_task` (
	`id` text PRIMARY KEY NOT NULL,
	`sub_task_id` text NOT NULL,
	`org_id` text NOT NULL,
	`type` integer NOT NULL,
	`status` integer NOT NULL,
	`daily_time` text NOT NULL,
	`director_id` text NOT NULL,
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

INSERT INTO `new_daily_task` (`id`, `sub_task_id`, `org_id`, `type`, `status`, `daily_time`, `director_id`, `assign_id`, `created_time`, `completed_num`, `completed_hours`, `precautions`, `verify_completed_num`, `verify_completed_hours`, `verify_precautions`, `verify_by`, `verify_time`) SELECT `id`, `sub_task_id`, `org_id`, `type`, `status`, `daily_time`, `director_id`, `assign_id`, `created_time`, `completed_num`, `completed_hours`, `precautions`, `verify_completed_num`, `verify_completed_hours`, '', `verify_by`, `verify_time` FROM `daily_task`;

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
	`last_check_id` text DEFAULT '' NOT NULL,
	`last_check_time` text DEFAULT '' NOT NULL
);

INSERT INTO `new_device` (`id`, `device_code`, `device_name`, `device_number`, `specs_model`, `category_id`, `device_status`, `org_id`, `team_id`, `liable_id`, `is_check`, `unit`, `device_performance`, `device_map`, `operation_time`, `manufacturer`, `factory_code`, `produce_date`, `use_site`, `description`, `info_file_list`, `case_file_list`, `created_time`, `last_check_id`, `last_check_time`) SELECT `id`, `device_code`, `device_name`, `device_number`, `specs_model`, `category_id`, `device_status`, `org_id`, `team_id`, `liable_id`, 1, `unit`, `device_performance`, '', `operation_time`, `manufacturer`, `factory_code`, `produce_date`, `use_site`, '', '[]', '[]', '', '', '' FROM `device`;

DROP TABLE `device`;

ALTER TABLE `new_device` RENAME TO `device`;

CREATE TABLE `device_fault` (
	`id` text PRIMARY KEY NOT NULL,
	`check_id` text NOT NULL,
	`device_id` text NOT NULL,
	`standard_id` text NOT NULL,
	`description` text DEFAULT '' NOT NULL,
	`img_list` text DEFAULT '[]' NOT NULL,
	`is_open` integer DEFAULT 1 NOT NULL,
	`is_handle` integer DEFAULT 0 NOT NULL,
	`handle_by` text,
	`handle_by_name` text DEFAULT '' NOT NULL,
	`handle_time` text,
	`handle_result` text DEFAULT '' NOT NULL,
	`handle_img_list` text DEFAULT '[]' NOT NULL
);

CREATE TABLE `new_device_task` (
	`id` text PRIMARY KEY NOT NULL,
	`task_type` text NOT NULL,
	`is_handle` integer DEFAULT 0 NOT NULL,
	`device_id` text NOT NULL,
	`liable_id` text NOT NULL,
	`created_by` text DEFAULT '' NOT NULL,
	`created_time` text NOT NULL,
	`source_id` text DEFAULT '' NOT NULL,
	`expect_num` integer
);

INSERT INTO `new_device_task` (`id`, `task_type`, `is_handle`, `device_id`, `liable_id`, `created_by`, `created_time`, `source_id`, `expect_num`) SELECT `id`, `task_type`, `is_handle`, `device_id`, `liable_id`, `created_by`, `created_time`, '', `expect_num` FROM `device_task`;

DROP TABLE `device_task`;

ALTER TABLE `new_device_task` RENAME TO `device_task`;

CREATE TABLE `new_distribution` (
	`id` text PRIMARY KEY NOT NULL,
	`kind` text DEFAULT 'course' NOT NULL,
	`knowledge_base_id` text NOT NULL,
	`package_id` text DEFAULT '' NOT NULL,
	`title` text DEFAULT '' NOT NULL,
	`end_time` text NOT NULL,
	`min_duration` integer DEFAULT 60 NOT NULL,
	`issued_by` text NOT NULL,
	`org_id` text NOT NULL,
	`created_time` text NOT NULL
);

INSERT INTO `new_distribution` (`id`, `kind`, `knowledge_base_id`, `package_id`, `title`, `end_time`, `min_duration`, `issued_by`, `org_id`, `created_time`) SELECT `id`, 'course', `knowledge_base_id`, `package_id`, `title`, `end_time`, 60, `issued_by`, `org_id`, `created_time` FROM `distribution`;

DROP TABLE `distribution`;

ALTER TABLE `new_distribution` RENAME TO `distribution`;

CREATE TABLE `new_distribution_user` (
	`distribution_id` text NOT NULL,
	`user_id` text NOT NULL,
	`state` integer DEFAULT 0 NOT NULL,
	`learned_time` text DEFAULT '' NOT NULL,
	PRIMARY KEY(`distribution_id`, `user_id`)
);

INSERT INTO `new_distribution_user` (`distribution_id`, `user_id`, `state`, `learned_time`) SELECT `distribution_id`, `user_id`, `state`, '' FROM `distribution_user`;

DROP TABLE `distribution_user`;

ALTER TABLE `new_distribution_user` RENAME TO `distribution_user`;

CREATE TABLE `exam_attempt` (
	`id` text PRIMARY KEY NOT NULL,
	`paper_id` text NOT NULL,
	`user_id` text NOT NULL,
	`answers` text NOT NULL,
	`score` real NOT NULL,
	`seconds` integer NOT NULL,
	`finish_status` integer NOT NULL,
	`finish_time` text NOT NULL
);

CREATE TABLE `exam_question` (
	`id` text PRIMARY KEY NOT NULL,
	`paper_id` text NOT NULL,
	`sort` integer NOT NULL,
	`type` integer NOT NULL,
	`title` text NOT NULL,
	`fraction` real NOT NULL,
	`questionoption` text DEFAULT '[]' NOT NULL,
	`rightanswer` text DEFAULT '[]' NOT NULL,
	`answeranalysis` text DEFAULT '' NOT NULL
);

CREATE TABLE `new_exam_taker` (
	`paper_id` text NOT NULL,
	`user_id` text NOT NULL,
	`started_time` text,
	`user_paper_id` text,
	`score` real,
	`finish_time` text,
	PRIMARY KEY(`paper_id`, `user_id`)
);

INSERT INTO `new_exam_taker` (`paper_id`, `user_id`, `user_paper_id`, `score`, `finish_time`) SELECT `paper_id`, `user_id`, `user_paper_id`, `score`, `finish_time` FROM `exam_taker`;

DROP TABLE `exam_taker`;

ALTER TABLE `new_exam_taker` RENAME TO `exam_taker`;

CREATE TABLE `honour` (
	`id` text PRIMARY KEY NOT NULL,
	`user_id` text NOT NULL,
	`award_time` text NOT NULL,
	`honor_name` text NOT NULL,
	`honor_level` text DEFAULT '' NOT NULL
);

CREATE TABLE `in_storage_order` (
	`id` text PRIMARY KEY NOT NULL,
	`order_num` text NOT NULL,
	`user_id` text NOT NULL,
	`org_id` text NOT NULL,
	`name` text NOT NULL,
	`person_id` text NOT NULL,
	`receive_team_id` text DEFAULT '' NOT NULL,
	`description` text DEFAULT '' NOT NULL,
	`lines` text NOT NULL
);

CREATE TABLE `innovation` (
	`id` text PRIMARY KEY NOT NULL,
	`user_id` text NOT NULL,
	`org_id` text NOT NULL,
	`participants` text DEFAULT '' NOT NULL,
	`report_time` text NOT NULL,
	`innovate_category` text DEFAULT '' NOT NULL,
	`awards` text DEFAULT '' NOT NULL,
	`effective_money` real DEFAULT 0 NOT NULL,
	`description` text DEFAULT '' NOT NULL,
	`map_list` text DEFAULT '[]' NOT NULL,
	`file_list` text DEFAULT '[]' NOT NULL
);

CREATE TABLE `learning_signature` (
	`distribution_id` text NOT NULL,
	`user_id` text NOT NULL,
	`part_id` text NOT NULL,
	`signature_url` text NOT NULL,
	`created_time` text NOT NULL,
	PRIMARY KEY(`distribution_id`, `user_id`, `part_id`)
);

CREATE TABLE `library_category` (
	`id` text PRIMARY KEY NOT NULL,
	`type` integer NOT NULL,
	`label` text NOT NULL,
	`sort` integer NOT NULL
);

CREATE TABLE `library_chapter` (
	`id` text PRIMARY KEY NOT NULL,
	`expertise_id` text NOT NULL,
	`place` integer NOT NULL,
	`name` text NOT NULL,
	`author` text DEFAULT '' NOT NULL,
	`cover` text DEFAULT '' NOT NULL,
	`url` text DEFAULT '' NOT NULL,
	`is_outside` integer DEFAULT 0 NOT NULL,
	`body` text DEFAULT '' NOT NULL,
	`is_publish` integer DEFAULT 1 NOT NULL,
	`created_time` text NOT NULL
);

CREATE TABLE `library_collect` (
	`item_id` text NOT NULL,
	`user_id` text NOT NULL,
	`created_time` text NOT NULL,
	PRIMARY KEY(`item_id`, `user_id`)
);

CREATE TABLE `library_comment` (
	`id` text PRIMARY KEY NOT NULL,
	`source_id` text NOT NULL,
	`user_id` text NOT NULL,
	`body` text NOT NULL,
	`created_time` text NOT NULL
);

CREATE TABLE `library_item` (
	`id` text PRIMARY KEY NOT NULL,
	`kind` text NOT NULL,
	`org_id` text NOT NULL,
	`category_id` text DEFAULT '' NOT NULL,
	`is_video` integer DEFAULT 0 NOT NULL,
	`is_series` integer DEFAULT 0 NOT NULL,
	`recommended` integer DEFAULT 0 NOT NULL,
	`explanation` text DEFAULT '' NOT NULL,
	`files` text DEFAULT '[]' NOT NULL,
	`publish_time` text NOT NULL,
	`name` text NOT NULL,
	`author` text DEFAULT '' NOT NULL,
	`cover` text DEFAULT '' NOT NULL,
	`url` text DEFAULT '' NOT NULL,
	`is_outside` integer DEFAULT 0 NOT NULL,
	`body` text DEFAULT '' NOT NULL,
	`is_publish` integer DEFAULT 1 NOT NULL,
	`created_time` text NOT NULL
);

CREATE TABLE `maintain_plan` (
	`id` text PRIMARY KEY NOT NULL,
	`device_id` text NOT NULL,
	`maintain_cycle` text NOT NULL,
	`last_maintain_time` text,
	`due_day` text NOT NULL
);

CREATE TABLE `maintain_record` (
	`id` text PRIMARY KEY NOT NULL,
	`device_id` text NOT NULL,
	`maintain_time` text NOT NULL,
	`description` text NOT NULL,
	`img_list` text DEFAULT '[]' NOT NULL,
	`file_list` text DEFAULT '[]' NOT NULL,
	`maintain_user_id` text NOT NULL,
	`created_time` text NOT NULL,
	`updated_time` text
);

CREATE TABLE `manuscript` (
	`id` text PRIMARY KEY NOT NULL,
	`name` text NOT NULL,
	`publish_time` text NOT NULL,
	`org_id` text NOT NULL,
	`author` text DEFAULT '' NOT NULL,
	`source` integer NOT NULL,
	`type` integer NOT NULL,
	`video_url` text DEFAULT '' NOT NULL,
	`manuscript_url` text DEFAULT '' NOT NULL
);

CREATE TABLE `mentality` (
	`id` text PRIMARY KEY NOT NULL,
	`name` text NOT NULL,
	`state` integer NOT NULL,
	`sort` integer NOT NULL
);

CREATE TABLE `moment` (
	`id` text PRIMARY KEY NOT NULL,
	`album_id` text NOT NULL,
	`created_by` text NOT NULL,
	`created_time` text NOT NULL,
	`files` text NOT NULL,
	`cover` text DEFAULT '' NOT NULL
);

CREATE TABLE `new_monthly_score` (
	`members_id` text NOT NULL,
	`month` text NOT NULL,
	`actual_score` real NOT NULL,
	`description` text DEFAULT '' NOT NULL,
	PRIMARY KEY(`members_id`, `month`)
);

INSERT INTO `new_monthly_score` (`members_id`, `month`, `actual_score`, `description`) SELECT `members_id`, `month`, `actual_score`, '' FROM `monthly_score`;

DROP TABLE `monthly_score`;

ALTER TABLE `new_monthly_score` RENAME TO `monthly_score`;

CREATE TABLE `pan_collection` (
	`user_id` text NOT NULL,
	`user_file_id` text NOT NULL,
	PRIMARY KEY(`user_id`, `user_file_id`)
);

CREATE TABLE `pan_file` (
	`id` text PRIMARY KEY NOT NULL,
	`file_name` text NOT NULL,
	`extend_name` text DEFAULT '' NOT NULL,
	`is_dir` integer DEFAULT 0 NOT NULL,
	`file_path` text NOT NULL,
	`file_size` integer DEFAULT 0 NOT NULL,
	`upload_time` text NOT NULL,
	`stored` text DEFAULT '' NOT NULL,
	`thumbnail` text DEFAULT '' NOT NULL,
	`share_batch_num` text
);

CREATE TABLE `pan_token` (
	`id` text PRIMARY KEY NOT NULL,
	`session_id` text NOT NULL
);

CREATE TABLE `planned_shift` (
	`id` text PRIMARY KEY NOT NULL,
	`scheduling_id` text NOT NULL,
	`org_id` text NOT NULL,
	`who_id` text NOT NULL,
	`date` text NOT NULL,
	`shift_type` text NOT NULL,
	`begin_time` text DEFAULT '' NOT NULL,
	`end_time` text DEFAULT '' NOT NULL,
	`class_type_id` text DEFAULT '' NOT NULL,
	`created_by` text NOT NULL,
	`created_time` text NOT NULL
);

CREATE TABLE `question_report` (
	`id` text PRIMARY KEY NOT NULL,
	`exam_id` text NOT NULL,
	`user_id` text NOT NULL,
	`wrong_type` integer NOT NULL,
	`wrong_content` text DEFAULT '' NOT NULL,
	`created_time` text NOT NULL
);

CREATE TABLE `replacement` (
	`id` text PRIMARY KEY NOT NULL,
	`device_id` text NOT NULL,
	`replace_time` text NOT NULL,
	`replace_user_id` text,
	`unit_id` text NOT NULL,
	`replace_money` real NOT NULL,
	`updated_by` text NOT NULL,
	`updated_time` text NOT NULL
);

CREATE TABLE `replacement_goods` (
	`id` text PRIMARY KEY NOT NULL,
	`replacement_id` text NOT NULL,
	`sort` integer NOT NULL,
	`goods_name` text NOT NULL,
	`goods_code` text DEFAULT '' NOT NULL,
	`category_name` text DEFAULT '' NOT NULL,
	`specs_model` text DEFAULT '' NOT NULL,
	`unit` text DEFAULT '' NOT NULL,
	`price` real NOT NULL,
	`replace_num` real NOT NULL
);

CREATE TABLE `return_order` (
	`id` text PRIMARY KEY NOT NULL,
	`order_num` text NOT NULL,
	`user_id` text NOT NULL,
	`org_id` text NOT NULL,
	`name` text NOT NULL,
	`person_id` text NOT NULL,
	`receive_team_id` text DEFAULT '' NOT NULL,
	`description` text DEFAULT '' NOT NULL,
	`lines` text NOT NULL
);

CREATE TABLE `schedule` (
	`id` text PRIMARY KEY NOT NULL,
	`org_id` text NOT NULL,
	`begin_time` text NOT NULL,
	`end_time` text NOT NULL,
	`created_by` text NOT NULL,
	`created_time` text NOT NULL
);

CREATE TABLE `schedule_group` (
	`id` text PRIMARY KEY NOT NULL,
	`org_id` text NOT NULL,
	`scheduling_team_id` text DEFAULT '' NOT NULL,
	`scheduling_team_name` text DEFAULT '' NOT NULL,
	`system_id` text NOT NULL,
	`sort` integer DEFAULT 0 NOT NULL
);

CREATE TABLE `shift` (
	`id` text PRIMARY KEY NOT NULL,
	`system_id` text NOT NULL,
	`name` text NOT NULL,
	`begin_time` text NOT NULL,
	`end_time` text NOT NULL,
	`sort` integer NOT NULL
);

CREATE TABLE `shift_system` (
	`id` text PRIMARY KEY NOT NULL,
	`name` text NOT NULL
);

CREATE TABLE `spot_check` (
	`id` text PRIMARY KEY NOT NULL,
	`device_id` text NOT NULL,
	`check_cycle` text NOT NULL,
	`first_day` text NOT NULL,
	`last_day` text NOT NULL,
	`counts_on` text NOT NULL,
	`is_checked` integer DEFAULT 0 NOT NULL,
	`check_user_id` text,
	`actual_check_time` text,
	`signature_url` text DEFAULT '' NOT NULL,
	`fault_num` integer DEFAULT 0 NOT NULL,
	`skipped` text DEFAULT '[]' NOT NULL
);

CREATE TABLE `study` (
	`id` text PRIMARY KEY NOT NULL,
	`user_id` text NOT NULL,
	`kind` text DEFAULT 'course' NOT NULL,
	`item_id` text NOT NULL,
	`chapter_id` text DEFAULT '' NOT NULL,
	`distribution_id` text DEFAULT '' NOT NULL,
	`study_duration` integer NOT NULL,
	`created_time` text NOT NULL
);

CREATE TABLE `team_like` (
	`source_id` text NOT NULL,
	`user_id` text NOT NULL,
	`created_time` text NOT NULL,
	PRIMARY KEY(`source_id`, `user_id`)
);

CREATE TABLE `tool` (
	`id` text PRIMARY KEY NOT NULL,
	`type_id` text NOT NULL,
	`code` text NOT NULL,
	`name` text NOT NULL,
	`specs_model` text DEFAULT '' NOT NULL,
	`unit` text NOT NULL
);

CREATE TABLE `tool_category` (
	`id` text PRIMARY KEY NOT NULL,
	`parent_id` text,
	`label` text NOT NULL
);

CREATE TABLE `transfer_order` (
	`id` text PRIMARY KEY NOT NULL,
	`order_num` text NOT NULL,
	`user_id` text NOT NULL,
	`org_id` text NOT NULL,
	`name` text NOT NULL,
	`person_id` text NOT NULL,
	`receive_team_id` text DEFAULT '' NOT NULL,
	`description` text DEFAULT '' NOT NULL,
	`lines` text NOT NULL
);

CREATE TABLE `new_user` (
	`id` text PRIMARY KEY NOT NULL,
	`name` text NOT NULL,
	`job_number` text NOT NULL,
	`contact_info` text DEFAULT '' NOT NULL,
	`password` text NOT NULL,
	`role` integer NOT NULL,
	`org_id` text NOT NULL,
	`avatar` text DEFAULT '' NOT NULL,
	`signature` text DEFAULT '' NOT NULL,
	`signature_url` text DEFAULT '' NOT NULL,
	`gender` text DEFAULT '' NOT NULL,
	`birth_date` text DEFAULT '' NOT NULL,
	`post` text DEFAULT '' NOT NULL,
	`is_disabled` integer DEFAULT 0 NOT NULL
);

INSERT INTO `new_user` (`id`, `name`, `job_number`, `contact_info`, `password`, `role`, `org_id`, `avatar`, `signature`, `signature_url`, `gender`, `birth_date`, `post`, `is_disabled`) SELECT `id`, `name`, `job_number`, `contact_info`, `password`, `role`, `org_id`, `avatar`, `signature`, `signature_url`, `gender`, `birth_date`, '', `is_disabled` FROM `user`;

DROP TABLE `user`;

ALTER TABLE `new_user` RENAME TO `user`;

CREATE INDEX `album_creator` ON `album` (`created_by`);

CREATE INDEX `attendance_day` ON `attendance` (`org_id`,`date`);

CREATE UNIQUE INDEX `attendance_person` ON `attendance` (`user_id`,`date`);

CREATE INDEX `course_of_type` ON `course` (`knowledge_base_type_id`,`created_time`);

CREATE INDEX `course_chapter_course` ON `course_chapter` (`knowledge_base_id`,`created_time`);

CREATE UNIQUE INDEX `daily_answer_day` ON `daily_answer` (`user_id`,`date`);

CREATE UNIQUE INDEX `daily_collected_question` ON `daily_collected` (`user_id`,`exam_id`);

CREATE UNIQUE INDEX `daily_score_member` ON `daily_score` (`members_id`,`assess_date`);

CREATE INDEX `daily_task_assign` ON `daily_task` (`assign_id`,`status`,`daily_time`,`id`);

CREATE INDEX `daily_task_director` ON `daily_task` (`director_id`,`status`,`daily_time`,`id`,`sub_task_id`);

CREATE INDEX `daily_task_list` ON `daily_task` (`org_id`,`daily_time`,`id`,`sub_task_id`,`status`,`type`);

CREATE INDEX `daily_task_state` ON `daily_task` (`org_id`,`status`,`daily_time`,`id`,`sub_task_id`);

CREATE INDEX `daily_task_sub` ON `daily_task` (`sub_task_id`,`status`);

CREATE INDEX `device_last_check` ON `device` (`last_check_time`);

CREATE INDEX `device_liable` ON `device` (`liable_id`);

CREATE INDEX `device_org` ON `device` (`org_id`);

CREATE INDEX `device_team` ON `device` (`team_id`,`device_code`);

CREATE INDEX `device_fault_check` ON `device_fault` (`check_id`);

CREATE INDEX `device_fault_open` ON `device_fault` (`is_open`,`device_id`);

CREATE INDEX `device_task_created` ON `device_task` (`created_by`,`created_time`);

CREATE INDEX `device_task_device` ON `device_task` (`device_id`,`is_handle`);

CREATE INDEX `device_task_open` ON `device_task` (`liable_id`,`is_handle`,`created_time`);

CREATE INDEX `device_task_source` ON `device_task` (`source_id`);

CREATE INDEX `device_task_waiting` ON `device_task` (`is_handle`,`task_type`,`source_id`);

CREATE INDEX `distribution_course` ON `distribution` (`knowledge_base_id`);

CREATE INDEX `distribution_issuer` ON `distribution` (`issued_by`,`end_time`);

CREATE INDEX `distribution_package` ON `distribution` (`package_id`);

CREATE INDEX `distribution_user_user` ON `distribution_user` (`user_id`,`state`);

CREATE INDEX `exam_question_paper` ON `exam_question` (`paper_id`,`sort`);

CREATE INDEX `exam_taker_user` ON `exam_taker` (`user_id`,`finish_time`);

CREATE INDEX `honour_user` ON `honour` (`user_id`,`award_time`);

CREATE UNIQUE INDEX `in_storage_order_num` ON `in_storage_order` (`order_num`);

CREATE INDEX `in_storage_order_org` ON `in_storage_order` (`org_id`,`id`);

CREATE INDEX `innovation_user` ON `innovation` (`user_id`,`report_time`);

CREATE INDEX `issue_day` ON `issue` (`kind`,`check_date`);

CREATE INDEX `issue_submitter` ON `issue` (`submitter_id`,`id`);

CREATE INDEX `issue_task_problem` ON `issue_task` (`problem_id`,`task_type`,`created_time`,`id`);

CREATE INDEX `leave_user` ON `leave` (`user_id`,`end_time`,`begin_time`);

CREATE INDEX `library_chapter_series` ON `library_chapter` (`expertise_id`,`place`);

CREATE INDEX `library_comment_source` ON `library_comment` (`source_id`,`id`);

CREATE INDEX `library_item_kind` ON `library_item` (`kind`,`is_publish`,`publish_time`);

CREATE INDEX `maintain_plan_device` ON `maintain_plan` (`device_id`);

CREATE INDEX `maintain_plan_due` ON `maintain_plan` (`due_day`);

CREATE INDEX `maintain_record_device` ON `maintain_record` (`device_id`,`maintain_time`,`id`);

CREATE INDEX `maintain_record_user` ON `maintain_record` (`maintain_user_id`);

CREATE INDEX `moment_album` ON `moment` (`album_id`);

CREATE INDEX `moment_creator` ON `moment` (`created_by`);

CREATE INDEX `pan_file_folder` ON `pan_file` (`file_path`,`file_name`);

CREATE UNIQUE INDEX `planned_shift_day` ON `planned_shift` (`who_id`,`date`);

CREATE INDEX `planned_shift_org` ON `planned_shift` (`org_id`,`date`);

CREATE INDEX `register_entry_day` ON `register_entry` (`kind`,`day`);

CREATE INDEX `replacement_device` ON `replacement` (`device_id`,`replace_time`);

CREATE INDEX `replacement_unit` ON `replacement` (`unit_id`,`replace_time`);

CREATE INDEX `replacement_goods_of` ON `replacement_goods` (`replacement_id`,`sort`);

CREATE UNIQUE INDEX `return_order_num` ON `return_order` (`order_num`);

CREATE INDEX `return_order_org` ON `return_order` (`org_id`,`id`);

CREATE INDEX `schedule_org` ON `schedule` (`org_id`,`begin_time`);

CREATE INDEX `schedule_group_org` ON `schedule_group` (`org_id`,`sort`);

CREATE INDEX `shift_system_shifts` ON `shift` (`system_id`,`sort`);

CREATE INDEX `spot_check_counts` ON `spot_check` (`device_id`,`counts_on`);

CREATE INDEX `spot_check_cycle` ON `spot_check` (`check_cycle`,`first_day`);

CREATE INDEX `spot_check_due` ON `spot_check` (`device_id`,`last_day`);

CREATE INDEX `spot_check_visit` ON `spot_check` (`device_id`,`actual_check_time`,`id`);

CREATE INDEX `study_distribution` ON `study` (`distribution_id`,`user_id`);

CREATE INDEX `study_item` ON `study` (`item_id`,`user_id`);

CREATE INDEX `study_user` ON `study` (`user_id`,`created_time`,`kind`,`distribution_id`,`study_duration`);

CREATE INDEX `task_team_org` ON `task_team` (`org_id`,`task_id`);

CREATE UNIQUE INDEX `tool_code` ON `tool` (`code`);

CREATE UNIQUE INDEX `transfer_order_num` ON `transfer_order` (`order_num`);

CREATE INDEX `transfer_order_org` ON `transfer_order` (`org_id`,`id`);

CREATE INDEX `user_contact_info` ON `user` (`contact_info`);

CREATE INDEX `user_job_number` ON `user` (`job_number`);

CREATE INDEX `user_login` ON `user` (upper("job_number"));

CREATE INDEX `user_org` ON `user` (`org_id`,`role`);

DELETE FROM device_task;

UPDATE attendance_type SET at_work = 1 WHERE name IN ('出勤', '公出', '培训', '迟到');

INSERT INTO attendance_type SELECT 'attendance-type-rest', '休息', 0, 1, 0, 99 WHERE EXISTS (SELECT 1 FROM attendance_type);
