-- People and teams whose rows were deleted are named by what was open: nobody could decide on it any more.
UPDATE issue_task SET status = 0, until = NULL WHERE status = 1 AND task_type % 3 > 0 AND problem_id IN (
  SELECT source_id FROM application WHERE apply_state IN (1, 2) AND NOT EXISTS (SELECT 1 FROM user WHERE id = created_by));

UPDATE application SET apply_state = 5 WHERE apply_state IN (1, 2) AND NOT EXISTS (
  SELECT 1 FROM user LEFT JOIN issue ON issue.id = source_id JOIN org ON org.id = coalesce(team_id, user.org_id)
  WHERE user.id = created_by);

UPDATE approval_candidate SET is_open = 0 WHERE application_id IN (SELECT id FROM application WHERE apply_state = 5);
