CREATE TABLE `new_exam_attempt` (
	`id` text PRIMARY KEY NOT NULL,
	`paper_id` text NOT NULL,
	`user_id` text NOT NULL,
	`answers` text NOT NULL,
	`score` real NOT NULL,
	`seconds` integer NOT NULL,
	`finish_status` integer NOT NULL,
	`finish_time` text NOT NULL,
	`follows` text DEFAULT '' NOT NULL,
	`answered_time` text DEFAULT '' NOT NULL,
	`is_reviewed` integer DEFAULT 0 NOT NULL
);

INSERT INTO `new_exam_attempt` (`id`, `paper_id`, `user_id`, `answers`, `score`, `seconds`, `finish_status`, `finish_time`, `follows`, `answered_time`, `is_reviewed`) SELECT `id`, `paper_id`, `user_id`, `answers`, `score`, `seconds`, `finish_status`, `finish_time`, '', '', 0 FROM `exam_attempt`;

DROP TABLE `exam_attempt`;

ALTER TABLE `new_exam_attempt` RENAME TO `exam_attempt`;
