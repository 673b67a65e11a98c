CREATE INDEX `due_check_liable` ON `due_check` (`liable_id`,`counts_on`);
