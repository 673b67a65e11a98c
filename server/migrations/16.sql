CREATE TABLE `device_stay` (
	`device_id` text NOT NULL,
	`team_id` text NOT NULL,
	`last_day` text NOT NULL,
	PRIMARY KEY(`device_id`, `last_day`)
);

CREATE INDEX `device_stay_team` ON `device_stay` (`team_id`);
