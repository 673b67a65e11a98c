CREATE TABLE `application` (
	`id` text PRIMARY KEY NOT NULL,
	`instance_id` text NOT NULL,
	`flow_class` text NOT NULL,
	`source_id` text NOT NULL,
	`apply_state` integer NOT NULL,
	`created_by` text NOT NULL,
	`created_time` text NOT NULL,
	`submitted_time` text NOT NULL,
	`round` integer DEFAULT 0 NOT NULL,
	`steps` text NOT NULL,
	`steps_done` integer DEFAULT 0 NOT NULL,
	`summary` text DEFAULT '' NOT NULL
);

CREATE TABLE `approval_candidate` (
	`id` integer PRIMARY KEY NOT NULL,
	`task_id` text NOT NULL,
	`application_id` text NOT NULL,
	`user_id` text NOT NULL,
	`create_time` text NOT NULL,
	`is_open` integer DEFAULT 1 NOT NULL
);

CREATE TABLE `approval_event` (
	`id` integer PRIMARY KEY NOT NULL,
	`application_id` text NOT NULL,
	`round` integer NOT NULL,
	`user_id` text NOT NULL,
	`time` text NOT NULL,
	`result` text NOT NULL,
	`comments` text NOT NULL
);

CREATE TABLE `attendance` (
	`id` text PRIMARY KEY NOT NULL,
	`user_id` text NOT NULL,
	`org_id` text NOT NULL,
	`date` text NOT NULL,
	`shift_type` text DEFAULT '' NOT NULL,
	`attendance_id` text NOT NULL,
	`created_time` text NOT NULL
);

CREATE TABLE `attendance_type` (
	`id` text PRIMARY KEY NOT NULL,
	`name` text NOT NULL,
	`state` integer NOT NULL,
	`is_default` integer NOT NULL,
	`sort` integer NOT NULL
);

CREATE TABLE `banner` (
	`id` text PRIMARY KEY NOT NULL,
	`banner` text NOT NULL,
	`link` text DEFAULT '' NOT NULL,
	`is_disable` integer DEFAULT 1 NOT NULL,
	`sort` integer DEFAULT 0 NOT NULL
);

CREATE TABLE `check_standard` (
	`id` text PRIMARY KEY NOT NULL,
	`device_id` text NOT NULL,
	`sort` integer NOT NULL,
	`check_body` text NOT NULL,
	`check_standard` text DEFAULT '' NOT NULL,
	`check_cycle` text NOT NULL
);

CREATE TABLE `course` (
	`id` text PRIMARY KEY NOT NULL,
	`org_id` text NOT NULL,
	`knowledge_base_type_id` text NOT NULL,
	`name` text NOT NULL,
	`author` text DEFAULT '' NOT NULL,
	`cover` text DEFAULT '' NOT NULL,
	`introduction` text DEFAULT '' NOT NULL,
	`type` integer DEFAULT 0 NOT NULL,
	`file_type` integer DEFAULT 1 NOT NULL,
	`body` text DEFAULT '' NOT NULL,
	`created_time` text NOT NULL
);

CREATE TABLE `course_type` (
	`id` text PRIMARY KEY NOT NULL,
	`org_id` text NOT NULL,
	`name` text NOT NULL,
	`sort` integer DEFAULT 0 NOT NULL
);

CREATE TABLE `daily_score` (
	`id` text PRIMARY KEY NOT NULL,
	`members_id` text NOT NULL,
	`org_id` text NOT NULL,
	`assess_date` text NOT NULL,
	`score` real NOT NULL
);

CREATE TABLE `daily_task` (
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
	`verify_by` text,
	`verify_time` text
);

CREATE TABLE `daily_task_goods` (
	`id` text PRIMARY KEY NOT NULL,
	`daily_task_id` text NOT NULL,
	`place` integer NOT NULL,
	`goods_id` text NOT NULL,
	`goods_code` text NOT NULL,
	`name` text NOT NULL,
	`specs_model` text DEFAULT '' NOT NULL,
	`unit` text NOT NULL,
	`price` real NOT NULL,
	`category_id` text DEFAULT '' NOT NULL,
	`category_name` text DEFAULT '' NOT NULL,
	`num` real NOT NULL,
	`verify_num` real
);

CREATE TABLE `device` (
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
	`unit` text DEFAULT '' NOT NULL,
	`device_performance` text DEFAULT '' NOT NULL,
	`operation_time` text DEFAULT '' NOT NULL,
	`manufacturer` text DEFAULT '' NOT NULL,
	`factory_code` text DEFAULT '' NOT NULL,
	`produce_date` text DEFAULT '' NOT NULL,
	`use_site` text DEFAULT '' NOT NULL
);

CREATE TABLE `device_category` (
	`id` text PRIMARY KEY NOT NULL,
	`category_name` text NOT NULL,
	`category_code` text NOT NULL
);

CREATE TABLE `device_check` (
	`id` text PRIMARY KEY NOT NULL,
	`device_id` text NOT NULL,
	`check_cycle` text NOT NULL,
	`check_date` text NOT NULL,
	`is_checked` integer DEFAULT 0 NOT NULL,
	`check_user_id` text,
	`actual_check_time` text,
	`signature_url` text DEFAULT '' NOT NULL
);

CREATE TABLE `device_check_item` (
	`id` text PRIMARY KEY NOT NULL,
	`check_id` text NOT NULL,
	`standard_id` text NOT NULL,
	`sort` integer NOT NULL,
	`check_body` text NOT NULL,
	`check_standard` text DEFAULT '' NOT NULL,
	`is_normal` integer,
	`description` text DEFAULT '' NOT NULL,
	`img_list` text DEFAULT '[]' NOT NULL,
	`is_handle` integer DEFAULT 0 NOT NULL,
	`handle_by` text,
	`handle_time` text,
	`handle_result` text DEFAULT '' NOT NULL,
	`handle_img_list` text DEFAULT '[]' NOT NULL
);

CREATE TABLE `device_task` (
	`id` text PRIMARY KEY NOT NULL,
	`task_type` text NOT NULL,
	`is_handle` integer DEFAULT 0 NOT NULL,
	`device_id` text NOT NULL,
	`liable_id` text NOT NULL,
	`created_by` text DEFAULT '' NOT NULL,
	`created_time` text NOT NULL,
	`check_id` text DEFAULT '' NOT NULL,
	`expect_num` integer
);

CREATE TABLE `dict_item` (
	`id` text PRIMARY KEY NOT NULL,
	`dict_key` text NOT NULL,
	`value` text NOT NULL,
	`label` text NOT NULL,
	`sort` integer DEFAULT 0 NOT NULL
);

CREATE TABLE `distribution` (
	`id` text PRIMARY KEY NOT NULL,
	`knowledge_base_id` text NOT NULL,
	`package_id` text DEFAULT '' NOT NULL,
	`title` text DEFAULT '' NOT NULL,
	`end_time` text NOT NULL,
	`issued_by` text NOT NULL,
	`org_id` text NOT NULL,
	`created_time` text NOT NULL
);

CREATE TABLE `distribution_user` (
	`distribution_id` text NOT NULL,
	`user_id` text NOT NULL,
	`state` integer DEFAULT 0 NOT NULL,
	PRIMARY KEY(`distribution_id`, `user_id`)
);

CREATE TABLE `exam_paper` (
	`id` text PRIMARY KEY NOT NULL,
	`paper_type_id` text NOT NULL,
	`title` text NOT NULL,
	`validity_time_start` text NOT NULL,
	`validity_time_end` text NOT NULL,
	`fixed_time_start` text,
	`fraction` real NOT NULL,
	`duration` integer NOT NULL,
	`mode` text DEFAULT '0' NOT NULL,
	`create_type` text DEFAULT '0' NOT NULL,
	`repeat_answer` integer DEFAULT 0 NOT NULL,
	`created_time` text NOT NULL
);

CREATE TABLE `exam_taker` (
	`paper_id` text NOT NULL,
	`user_id` text NOT NULL,
	`user_paper_id` text,
	`score` real,
	`finish_time` text,
	PRIMARY KEY(`paper_id`, `user_id`)
);

CREATE TABLE `goods` (
	`id` text PRIMARY KEY NOT NULL,
	`code` text NOT NULL,
	`name` text NOT NULL,
	`specs_model` text DEFAULT '' NOT NULL,
	`unit` text NOT NULL,
	`price` real NOT NULL,
	`category_id` text NOT NULL
);

CREATE TABLE `goods_category` (
	`id` text PRIMARY KEY NOT NULL,
	`label` text NOT NULL,
	`parent_id` text,
	`path` text NOT NULL,
	`sort` integer DEFAULT 0 NOT NULL
);

CREATE TABLE `handover` (
	`id` text PRIMARY KEY NOT NULL,
	`task_status` integer DEFAULT 0 NOT NULL,
	`plan_id` text NOT NULL,
	`plan_name` text NOT NULL,
	`on_duty_date` text NOT NULL,
	`on_duty_class` text NOT NULL,
	`on_duty_team_id` text NOT NULL,
	`created_by` text NOT NULL,
	`created_time` text NOT NULL,
	`next_shift_date` text NOT NULL,
	`next_shift_class` text NOT NULL,
	`next_shift_team_id` text NOT NULL,
	`next_shift_director_id` text NOT NULL,
	`description` text DEFAULT '' NOT NULL,
	`task_list` text NOT NULL,
	`tool_list` text NOT NULL
);

CREATE TABLE `issue` (
	`id` text PRIMARY KEY NOT NULL,
	`kind` text NOT NULL,
	`client` integer NOT NULL,
	`status` integer NOT NULL,
	`submitter_id` text NOT NULL,
	`team_id` text NOT NULL,
	`created_time` text NOT NULL,
	`plan_id` text DEFAULT '' NOT NULL,
	`plan_name` text DEFAULT '' NOT NULL,
	`type` text DEFAULT '' NOT NULL,
	`urgency_degree` text DEFAULT '' NOT NULL,
	`check_level` text DEFAULT '' NOT NULL,
	`check_date` text NOT NULL,
	`description` text DEFAULT '' NOT NULL,
	`deal_result` text DEFAULT '' NOT NULL,
	`file_list` text DEFAULT '[]' NOT NULL,
	`ex_director_name` text DEFAULT '' NOT NULL,
	`director_ids` text DEFAULT '[]' NOT NULL,
	`rectify_period` text,
	`rectify_require` text DEFAULT '' NOT NULL,
	`allocator_id` text,
	`is_rectify` integer DEFAULT 0 NOT NULL,
	`keep_reason` text DEFAULT '' NOT NULL,
	`way` integer,
	`rectify_leader_id` text,
	`team_rectify_period` text,
	`team_rectify_require` text DEFAULT '' NOT NULL,
	`rectify_time` text,
	`rectify_result` text DEFAULT '' NOT NULL,
	`result_des` text DEFAULT '' NOT NULL,
	`rectify_user_id` text,
	`rectify_file_list` text DEFAULT '[]' NOT NULL,
	`apply_status` integer
);

CREATE TABLE `issue_helper` (
	`problem_id` text NOT NULL,
	`user_id` text NOT NULL,
	`place` integer NOT NULL,
	PRIMARY KEY(`problem_id`, `user_id`)
);

CREATE TABLE `issue_task` (
	`id` text PRIMARY KEY NOT NULL,
	`problem_id` text NOT NULL,
	`task_type` integer NOT NULL,
	`status` integer DEFAULT 0 NOT NULL,
	`worker_id` text DEFAULT '' NOT NULL,
	`created_time` text NOT NULL
);

CREATE TABLE `leave` (
	`id` text PRIMARY KEY NOT NULL,
	`user_id` text NOT NULL,
	`leave_type_id` text NOT NULL,
	`begin_time` text NOT NULL,
	`end_time` text NOT NULL,
	`leave_days` integer NOT NULL,
	`leave_reason` text NOT NULL,
	`flie_path` text NOT NULL
);

CREATE TABLE `message` (
	`id` text PRIMARY KEY NOT NULL,
	`receiver_id` text NOT NULL,
	`type` integer NOT NULL,
	`title` text NOT NULL,
	`context` text NOT NULL,
	`key_extend` text DEFAULT '' NOT NULL,
	`send_time` text NOT NULL,
	`is_read` integer DEFAULT 0 NOT NULL
);

CREATE TABLE `monthly_score` (
	`members_id` text NOT NULL,
	`org_id` text NOT NULL,
	`month` text NOT NULL,
	`actual_score` real NOT NULL,
	PRIMARY KEY(`members_id`, `month`)
);

CREATE TABLE `operation` (
	`id` text PRIMARY KEY NOT NULL,
	`category_id` text NOT NULL,
	`parent_id` text,
	`label` text NOT NULL,
	`operation_code` text NOT NULL,
	`sort` integer DEFAULT 0 NOT NULL,
	`weight` real DEFAULT 0 NOT NULL,
	`rank` integer DEFAULT 1 NOT NULL,
	`standard_id` text NOT NULL
);

CREATE TABLE `operation_category` (
	`id` text PRIMARY KEY NOT NULL,
	`label` text NOT NULL,
	`parent_id` text,
	`sort` integer DEFAULT 0 NOT NULL
);

CREATE TABLE `operation_standard` (
	`id` text PRIMARY KEY NOT NULL,
	`operation_standard` text DEFAULT '' NOT NULL,
	`safety_standard` text DEFAULT '' NOT NULL,
	`note` text DEFAULT '' NOT NULL,
	`description` text DEFAULT '' NOT NULL,
	`time_quota` real DEFAULT 0 NOT NULL,
	`goods_list` text DEFAULT '[]' NOT NULL,
	`file_list` text DEFAULT '[]' NOT NULL
);

CREATE TABLE `org` (
	`id` text PRIMARY KEY NOT NULL,
	`label` text NOT NULL,
	`parent_id` text,
	`organization_level` text NOT NULL,
	`sort` integer DEFAULT 0 NOT NULL,
	`is_schedule` integer DEFAULT 0 NOT NULL,
	`schedule_id` text
);

CREATE TABLE `overtime` (
	`id` text PRIMARY KEY NOT NULL,
	`user_id` text NOT NULL,
	`plan_id` text,
	`begin_time` text NOT NULL,
	`end_time` text NOT NULL,
	`overtime_hours` real NOT NULL,
	`overtime_reason` text NOT NULL,
	`flie_path` text NOT NULL
);

CREATE TABLE `paper_type` (
	`id` text PRIMARY KEY NOT NULL,
	`name` text NOT NULL,
	`sort` integer DEFAULT 0 NOT NULL
);

CREATE TABLE `plan` (
	`id` text PRIMARY KEY NOT NULL,
	`org_id` text NOT NULL,
	`plan_code` text NOT NULL,
	`plan_name` text NOT NULL,
	`plan_status` integer DEFAULT 0 NOT NULL,
	`director_ids` text NOT NULL,
	`director_name` text NOT NULL,
	`plan_num` real,
	`unit` text DEFAULT '' NOT NULL,
	`begin_time` text NOT NULL,
	`end_time` text NOT NULL,
	`description` text DEFAULT '' NOT NULL,
	`plan_schedule` real DEFAULT 0 NOT NULL,
	`created_by` text NOT NULL,
	`created_time` text NOT NULL
);

CREATE TABLE `plan_item` (
	`id` text PRIMARY KEY NOT NULL,
	`plan_id` text NOT NULL,
	`place` integer NOT NULL,
	`is_standard` integer NOT NULL,
	`operation_id` text DEFAULT '' NOT NULL,
	`operation_code` text DEFAULT '' NOT NULL,
	`operation_label` text NOT NULL,
	`operation_status` integer DEFAULT 0 NOT NULL,
	`task_num` real NOT NULL,
	`allocated_num` real DEFAULT 0 NOT NULL,
	`completed_num` real DEFAULT 0 NOT NULL,
	`unit` text NOT NULL,
	`weight` real NOT NULL,
	`begin_time` text NOT NULL,
	`end_time` text NOT NULL,
	`operation_standard` text DEFAULT '' NOT NULL,
	`safety_standard` text DEFAULT '' NOT NULL,
	`note` text DEFAULT '' NOT NULL,
	`description` text DEFAULT '' NOT NULL
);

CREATE TABLE `plan_operation` (
	`id` text PRIMARY KEY NOT NULL,
	`source_id` text NOT NULL,
	`operation_id` text NOT NULL,
	`standard_id` text NOT NULL
);

CREATE TABLE `register_entry` (
	`id` text PRIMARY KEY NOT NULL,
	`kind` text NOT NULL,
	`submitter_id` text NOT NULL,
	`team_id` text NOT NULL,
	`created_time` text NOT NULL,
	`plan_id` text DEFAULT '' NOT NULL,
	`plan_name` text DEFAULT '' NOT NULL,
	`type` text DEFAULT '' NOT NULL,
	`day` text NOT NULL,
	`description` text DEFAULT '' NOT NULL,
	`handling` text DEFAULT '' NOT NULL,
	`file_list` text DEFAULT '[]' NOT NULL,
	`nature` text DEFAULT '' NOT NULL,
	`check_level` text DEFAULT '' NOT NULL,
	`violator_ids` text DEFAULT '[]' NOT NULL,
	`punish_basis` text DEFAULT '' NOT NULL
);

CREATE TABLE `release` (
	`platform` text PRIMARY KEY NOT NULL,
	`version` text NOT NULL,
	`note` text NOT NULL,
	`url` text NOT NULL
);

CREATE TABLE `session` (
	`id` text PRIMARY KEY NOT NULL,
	`user_id` text NOT NULL,
	`push_address` text,
	`used_time` integer NOT NULL
);

CREATE TABLE `status_change` (
	`id` text PRIMARY KEY NOT NULL,
	`source_id` text NOT NULL,
	`from_status` integer NOT NULL,
	`to_status` integer NOT NULL,
	`remark` text DEFAULT '' NOT NULL,
	`user_id` text NOT NULL,
	`created_time` text NOT NULL
);

CREATE TABLE `stock_goods` (
	`id` text PRIMARY KEY NOT NULL,
	`org_id` text NOT NULL,
	`goods_code` text NOT NULL,
	`price` real NOT NULL,
	`num` real NOT NULL,
	`return_num` real DEFAULT 0 NOT NULL
);

CREATE TABLE `stock_lock` (
	`source_id` text NOT NULL,
	`stock_goods_id` text NOT NULL,
	`num` real NOT NULL,
	PRIMARY KEY(`source_id`, `stock_goods_id`)
);

CREATE TABLE `sub_task` (
	`id` text PRIMARY KEY NOT NULL,
	`team_task_id` text NOT NULL,
	`org_id` text NOT NULL,
	`type` integer NOT NULL,
	`status` integer DEFAULT 0 NOT NULL,
	`is_deleted` integer DEFAULT 0 NOT NULL,
	`task_name` text NOT NULL,
	`operation_id` text,
	`begin_time` text NOT NULL,
	`end_time` text NOT NULL,
	`director_id` text NOT NULL,
	`member_ids` text NOT NULL,
	`task_num` real NOT NULL,
	`completed_num` real DEFAULT 0 NOT NULL,
	`unit` text NOT NULL,
	`weight` real NOT NULL,
	`created_time` text NOT NULL,
	`operation_standard` text DEFAULT '' NOT NULL,
	`safety_standard` text DEFAULT '' NOT NULL,
	`note` text DEFAULT '' NOT NULL,
	`description` text DEFAULT '' NOT NULL
);

CREATE TABLE `task_team` (
	`task_id` text NOT NULL,
	`org_id` text NOT NULL,
	`place` integer NOT NULL,
	PRIMARY KEY(`task_id`, `org_id`)
);

CREATE TABLE `team_culture` (
	`org_id` text PRIMARY KEY NOT NULL,
	`team_emblem` text DEFAULT '' NOT NULL,
	`team_idea` text DEFAULT '' NOT NULL,
	`team_goal` text DEFAULT '' NOT NULL
);

CREATE TABLE `team_task` (
	`id` text PRIMARY KEY NOT NULL,
	`org_id` text NOT NULL,
	`type` integer NOT NULL,
	`status` integer DEFAULT 0 NOT NULL,
	`task_name` text NOT NULL,
	`plan_id` text,
	`plan_list_id` text,
	`begin_time` text NOT NULL,
	`end_time` text NOT NULL,
	`task_num` real,
	`completed_num` real DEFAULT 0 NOT NULL,
	`schedule` real DEFAULT 0 NOT NULL,
	`unit` text DEFAULT '' NOT NULL,
	`introduction` text DEFAULT '' NOT NULL,
	`created_by` text NOT NULL,
	`created_time` text NOT NULL,
	`finish_time` text,
	`operation_standard` text DEFAULT '' NOT NULL,
	`safety_standard` text DEFAULT '' NOT NULL,
	`note` text DEFAULT '' NOT NULL,
	`description` text DEFAULT '' NOT NULL
);

CREATE TABLE `unit` (
	`id` text PRIMARY KEY NOT NULL,
	`unit` text NOT NULL,
	`sort` integer DEFAULT 0 NOT NULL
);

CREATE TABLE `user` (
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
	`is_disabled` integer DEFAULT 0 NOT NULL
);

CREATE INDEX `application_creator` ON `application` (`created_by`,`created_time`);

CREATE UNIQUE INDEX `application_instance` ON `application` (`instance_id`);

CREATE UNIQUE INDEX `application_source` ON `application` (`source_id`);

CREATE INDEX `approval_candidate_application` ON `approval_candidate` (`application_id`,`user_id`);

CREATE INDEX `approval_candidate_task` ON `approval_candidate` (`task_id`);

CREATE INDEX `approval_candidate_user` ON `approval_candidate` (`user_id`,`is_open`);

CREATE INDEX `approval_event_application` ON `approval_event` (`application_id`);

CREATE INDEX `attendance_day` ON `attendance` (`org_id`,`date`);

CREATE INDEX `attendance_user` ON `attendance` (`user_id`,`date`);

CREATE INDEX `check_standard_device` ON `check_standard` (`device_id`,`sort`);

CREATE INDEX `course_type_org` ON `course_type` (`org_id`,`sort`);

CREATE INDEX `daily_score_day` ON `daily_score` (`org_id`,`assess_date`);

CREATE INDEX `daily_score_member` ON `daily_score` (`members_id`,`assess_date`);

CREATE INDEX `daily_task_assign` ON `daily_task` (`assign_id`,`status`,`daily_time`,`id`);

CREATE INDEX `daily_task_director` ON `daily_task` (`director_id`,`status`,`daily_time`,`id`);

CREATE INDEX `daily_task_list` ON `daily_task` (`org_id`,`daily_time`,`id`,`sub_task_id`,`status`,`type`);

CREATE INDEX `daily_task_state` ON `daily_task` (`org_id`,`status`,`daily_time`,`id`,`sub_task_id`);

CREATE INDEX `daily_task_sub` ON `daily_task` (`sub_task_id`,`status`);

CREATE INDEX `daily_task_goods_task` ON `daily_task_goods` (`daily_task_id`,`place`);

CREATE INDEX `device_liable` ON `device` (`liable_id`);

CREATE INDEX `device_org` ON `device` (`org_id`);

CREATE INDEX `device_team` ON `device` (`team_id`);

CREATE INDEX `device_check_device` ON `device_check` (`device_id`,`check_cycle`,`check_date`);

CREATE INDEX `device_check_item_check` ON `device_check_item` (`check_id`,`sort`);

CREATE INDEX `device_check_item_open` ON `device_check_item` (`is_normal`,`is_handle`);

CREATE INDEX `device_check_item_standard` ON `device_check_item` (`standard_id`,`is_normal`);

CREATE INDEX `device_task_check` ON `device_task` (`check_id`);

CREATE INDEX `device_task_creator` ON `device_task` (`created_by`);

CREATE INDEX `device_task_liable` ON `device_task` (`liable_id`,`is_handle`);

CREATE INDEX `dict_item_key` ON `dict_item` (`dict_key`,`sort`);

CREATE INDEX `distribution_course` ON `distribution` (`knowledge_base_id`);

CREATE INDEX `distribution_issuer` ON `distribution` (`issued_by`,`end_time`);

CREATE INDEX `distribution_package` ON `distribution` (`package_id`);

CREATE INDEX `distribution_user_user` ON `distribution_user` (`user_id`,`state`);

CREATE INDEX `exam_paper_type` ON `exam_paper` (`paper_type_id`);

CREATE INDEX `exam_taker_user` ON `exam_taker` (`user_id`,`finish_time`);

CREATE INDEX `goods_category_code` ON `goods` (`category_id`,`code`);

CREATE UNIQUE INDEX `goods_code` ON `goods` (`code`);

CREATE INDEX `goods_category_parent` ON `goods_category` (`parent_id`,`sort`);

CREATE INDEX `handover_creator` ON `handover` (`created_by`);

CREATE INDEX `handover_next` ON `handover` (`next_shift_director_id`,`task_status`);

CREATE INDEX `issue_submitter` ON `issue` (`submitter_id`);

CREATE INDEX `issue_team` ON `issue` (`kind`,`team_id`,`created_time`);

CREATE INDEX `issue_helper_user` ON `issue_helper` (`user_id`);

CREATE INDEX `issue_task_problem` ON `issue_task` (`problem_id`);

CREATE INDEX `issue_task_worker` ON `issue_task` (`worker_id`,`status`);

CREATE INDEX `leave_user` ON `leave` (`user_id`,`begin_time`);

CREATE INDEX `message_receiver` ON `message` (`receiver_id`,`type`,`id`);

CREATE INDEX `message_unread` ON `message` (`receiver_id`,`is_read`);

CREATE INDEX `monthly_score_month` ON `monthly_score` (`org_id`,`month`);

CREATE INDEX `operation_category_rank` ON `operation` (`category_id`,`rank`,`sort`);

CREATE INDEX `org_parent` ON `org` (`parent_id`);

CREATE INDEX `overtime_user` ON `overtime` (`user_id`,`begin_time`);

CREATE INDEX `plan_begin` ON `plan` (`org_id`,`begin_time`);

CREATE UNIQUE INDEX `plan_code` ON `plan` (`org_id`,`plan_code`);

CREATE INDEX `plan_status` ON `plan` (`plan_status`,`end_time`);

CREATE INDEX `plan_item_plan` ON `plan_item` (`plan_id`,`place`);

CREATE UNIQUE INDEX `plan_operation_source` ON `plan_operation` (`source_id`,`operation_id`);

CREATE INDEX `register_entry_team` ON `register_entry` (`kind`,`team_id`,`created_time`);

CREATE INDEX `session_push` ON `session` (`push_address`);

CREATE INDEX `session_user` ON `session` (`user_id`);

CREATE INDEX `status_change_source` ON `status_change` (`source_id`);

CREATE UNIQUE INDEX `stock_goods_row` ON `stock_goods` (`org_id`,`goods_code`,`price`);

CREATE INDEX `stock_lock_goods` ON `stock_lock` (`stock_goods_id`);

CREATE INDEX `sub_task_task` ON `sub_task` (`team_task_id`);

CREATE INDEX `sub_task_waiting` ON `sub_task` (`org_id`,`status`);

CREATE INDEX `task_team_org` ON `task_team` (`org_id`);

CREATE INDEX `team_task_item` ON `team_task` (`plan_list_id`,`created_time`);

CREATE INDEX `team_task_plan` ON `team_task` (`plan_id`,`created_time`);

CREATE UNIQUE INDEX `unit_name` ON `unit` (`unit`);

CREATE INDEX `user_contact_info` ON `user` (`contact_info`);

CREATE INDEX `user_job_number` ON `user` (`job_number`);

CREATE INDEX `user_org` ON `user` (`org_id`,`role`);
