-- A day on which only single people were moved has no schedule. A published one names several people at once.
DELETE FROM schedule WHERE begin_time = end_time AND begin_time BETWEEN date(created_time, '-1 day') AND date(created_time)
  AND org_id IN (SELECT id FROM org WHERE organization_level = '班组')
  AND (SELECT count(*) FROM planned_shift WHERE scheduling_id = schedule.id AND created_time <= datetime(schedule.created_time, '+2 seconds')) < 2;

UPDATE planned_shift SET scheduling_id = '' WHERE scheduling_id NOT IN (SELECT id FROM schedule);
