-- Where a machine had changed hands in the database, what was open stayed with its former keeper.
UPDATE device_task SET liable_id = device.liable_id
FROM device WHERE device.id = device_task.device_id AND device_task.is_handle = 0;
