-- What was refused holds no goods any more, until it is sent again.
DELETE FROM stock_lock WHERE source_id IN (SELECT source_id FROM application WHERE apply_state = 4);
