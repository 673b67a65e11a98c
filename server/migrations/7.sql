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
	`published_since` text DEFAULT '' NOT NULL,
	`created_time` text NOT NULL
);

INSERT INTO `new_course` (`id`, `org_id`, `knowledge_base_type_id`, `author`, `introduction`, `type`, `user_learned_num`, `name`, `cover`, `file_type`, `source`, `url`, `body`, `is_publish`, `published_since`, `created_time`) SELECT `id`, `org_id`, `knowledge_base_type_id`, `author`, `introduction`, `type`, `user_learned_num`, `name`, `cover`, `file_type`, `source`, `url`, `body`, `is_publish`, '', `created_time` FROM `course`;

DROP TABLE `course`;

ALTER TABLE `new_course` RENAME TO `course`;

CREATE TABLE `new_course_chapter` (
	`id` text PRIMARY KEY NOT NULL,
	`knowledge_base_id` text NOT NULL,
	`name` text NOT NULL,
	`cover` text DEFAULT '' NOT NULL,
	`file_type` integer DEFAULT 1 NOT NULL,
	`source` integer DEFAULT 0 NOT NULL,
	`url` text DEFAULT '' NOT NULL,
	`body` text DEFAULT '' NOT NULL,
	`is_publish` integer DEFAULT 1 NOT NULL,
	`published_since` text DEFAULT '' NOT NULL,
	`created_time` text NOT NULL
);

INSERT INTO `new_course_chapter` (`id`, `knowledge_base_id`, `name`, `cover`, `file_type`, `source`, `url`, `body`, `is_publish`, `published_since`, `created_time`) SELECT `id`, `knowledge_base_id`, `name`, `cover`, `file_type`, `source`, `url`, `body`, `is_publish`, '', `created_time` FROM `course_chapter`;

DROP TABLE `course_chapter`;

ALTER TABLE `new_course_chapter` RENAME TO `course_chapter`;

CREATE TABLE `new_library_chapter` (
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
	`published_since` text DEFAULT '' NOT NULL,
	`created_time` text NOT NULL
);

INSERT INTO `new_library_chapter` (`id`, `expertise_id`, `place`, `name`, `author`, `cover`, `url`, `is_outside`, `body`, `is_publish`, `published_since`, `created_time`) SELECT `id`, `expertise_id`, `place`, `name`, `author`, `cover`, `url`, `is_outside`, `body`, `is_publish`, '', `created_time` FROM `library_chapter`;

DROP TABLE `library_chapter`;

ALTER TABLE `new_library_chapter` RENAME TO `library_chapter`;

CREATE TABLE `new_library_item` (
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
	`published_since` text DEFAULT '' NOT NULL,
	`created_time` text NOT NULL
);

INSERT INTO `new_library_item` (`id`, `kind`, `org_id`, `category_id`, `is_video`, `is_series`, `recommended`, `explanation`, `files`, `publish_time`, `name`, `author`, `cover`, `url`, `is_outside`, `body`, `is_publish`, `published_since`, `created_time`) SELECT `id`, `kind`, `org_id`, `category_id`, `is_video`, `is_series`, `recommended`, `explanation`, `files`, `publish_time`, `name`, `author`, `cover`, `url`, `is_outside`, `body`, `is_publish`, '', `created_time` FROM `library_item`;

DROP TABLE `library_item`;

ALTER TABLE `new_library_item` RENAME TO `library_item`;

CREATE INDEX `course_of_type` ON `course` (`knowledge_base_type_id`,`created_time`);

CREATE INDEX `course_publish` ON `course` (`is_publish`,`published_since`);

CREATE INDEX `course_chapter_course` ON `course_chapter` (`knowledge_base_id`,`created_time`);

CREATE INDEX `course_chapter_publish` ON `course_chapter` (`is_publish`,`published_since`);

CREATE INDEX `library_chapter_publish` ON `library_chapter` (`is_publish`,`published_since`);

CREATE INDEX `library_chapter_series` ON `library_chapter` (`expertise_id`,`place`);

CREATE INDEX `library_item_kind` ON `library_item` (`kind`,`is_publish`,`publish_time`);

CREATE INDEX `library_item_publish` ON `library_item` (`is_publish`,`published_since`);

UPDATE course SET published_since = created_time WHERE is_publish = 1;

UPDATE library_item SET published_since = created_time WHERE is_publish = 1;

-- Whoever has learned a series without one of its chapters did so before that was published. The server notes it as new.
UPDATE course_chapter SET published_since = created_time WHERE is_publish = 1 AND NOT EXISTS (
  SELECT 1 FROM distribution AS issue JOIN distribution_user AS receiver ON receiver.distribution_id = issue.id
  WHERE issue.knowledge_base_id = course_chapter.knowledge_base_id AND receiver.state = 1 AND NOT EXISTS (
    SELECT 1 FROM learning_signature AS signature WHERE signature.distribution_id = issue.id
      AND signature.user_id = receiver.user_id AND signature.part_id = course_chapter.id));

UPDATE library_chapter SET published_since = created_time WHERE is_publish = 1 AND NOT EXISTS (
  SELECT 1 FROM distribution AS issue JOIN distribution_user AS receiver ON receiver.distribution_id = issue.id
  WHERE issue.knowledge_base_id = library_chapter.expertise_id AND receiver.state = 1 AND NOT EXISTS (
    SELECT 1 FROM study WHERE study.distribution_id = issue.id
      AND study.user_id = receiver.user_id AND study.chapter_id = library_chapter.id));
