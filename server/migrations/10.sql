CREATE TABLE `new_exam_taker` (
	`paper_id` text NOT NULL,
	`user_id` text NOT NULL,
	`started_time` text,
	`follows` text DEFAULT '' NOT NULL,
	`user_paper_id` text,
	`score` real,
	`finish_time` text,
	PRIMARY KEY(`paper_id`, `user_id`)
);

INSERT INTO `new_exam_taker` (`paper_id`, `user_id`, `started_time`, `follows`, `user_paper_id`, `score`, `finish_time`) SELECT `paper_id`, `user_id`, `started_time`, '', `user_paper_id`, `score`, `finish_time` FROM `exam_taker`;

DROP TABLE `exam_taker`;

ALTER TABLE `new_exam_taker` RENAME TO `exam_taker`;

CREATE INDEX `exam_attempt_user` ON `exam_attempt` (`user_id`,`paper_id`);

CREATE INDEX `exam_taker_user` ON `exam_taker` (`user_id`,`finish_time`);

UPDATE exam_taker SET follows = coalesce(user_paper_id, '') WHERE started_time IS NOT NULL;
