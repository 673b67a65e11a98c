-- For a mine of your own, after units and people (README, "With a mine of your own"), while the server is stopped:
--   sqlite3 -bail teams.db < ../scripts/starter.sql
-- One record of each kind that no page creates, in the order in which they need each other: 'd1' is a district, 't1' one
-- of its teams, as in the README. Change the words, then repeat the rows for whatever else the mine has.
-- Ids, here and of units and people: only a-z, 0-9 and '-', at most 64. Moments: '2026-01-31 08:00:00'. Days: '2026-01-31'.
BEGIN;

-- Shifts. 'shift-system-1': 早班 中班 夜班. 'shift-system-2': 白班 晚班. 'shift-system-3' (四六制) has none until they stand in
-- the table shift, where the hours of the others can be changed, too:
-- INSERT INTO shift (id, system_id, name, begin_time, end_time, sort) VALUES ('s3-1', 'shift-system-3', '一班', '00:00', '06:00', 1), …
UPDATE org SET is_schedule = 1, schedule_id = 'shift-system-1' WHERE organization_level = '班组';
INSERT INTO schedule_group (id, org_id, system_id)
  SELECT id, id, schedule_id FROM org WHERE is_schedule = 1;

-- Operations and their standards: plans are made of them.
INSERT INTO operation_category (id, label) VALUES ('work-1', '回采作业');
INSERT INTO operation_standard (id, operation_standard, safety_standard) VALUES
  ('standard-1', '开机前检查截齿、喷雾、油位。', '滚筒5米范围内严禁人员进入。');
INSERT INTO operation (id, category_id, label, operation_code, standard_id) VALUES
  ('operation-1', 'work-1', '采煤机割煤', 'ZC0101', 'standard-1');

-- Goods. path: the ids from the top category down to this one, each between commas.
INSERT INTO goods_category (id, label, parent_id, path) VALUES
  ('goods-1', '支护材料', NULL, ',goods-1,'), ('goods-11', '锚杆锚索', 'goods-1', ',goods-1,goods-11,');
INSERT INTO goods (id, code, name, specs_model, unit, price, category_id) VALUES
  ('g1', 'WZ010101', '螺纹钢锚杆', 'MSGLW-500/22×2400', '根', 42.5, 'goods-11');
-- What a team has on its shelf. What comes later is entered in the app (物资入库).
INSERT INTO stock_goods (id, org_id, goods_code, price, num) VALUES ('s1', 't1', 'WZ010101', 42.5, 100);

-- Tools that shifts hand over.
INSERT INTO tool_category (id, label) VALUES ('tools-1', '安全仪器');
INSERT INTO tool (id, type_id, code, name, unit) VALUES ('tool-1', 'tools-1', 'GJ0101', '甲烷检测报警仪', '台');

-- Devices. org_id: the district. team_id: the team. liable_id: whoever looks after it, of this team or another one of the district.
INSERT INTO device_category (id, category_name, category_code) VALUES ('machines-1', '采掘设备', 'CJ');
INSERT INTO device (id, device_code, device_name, specs_model, category_id, org_id, team_id, liable_id, created_time) VALUES
  ('device-1', 'CMJ-001', '采煤机', 'MG750/1940-WD', 'machines-1', 'd1', 't1', (SELECT id FROM user WHERE org_id = 't1' ORDER BY role LIMIT 1),
   datetime('now', '+8 hours'));
-- Cycles: 每天 每周 每月 每季度 每年, nothing else.
INSERT INTO check_standard (id, device_id, sort, check_body, check_standard, check_cycle) VALUES
  ('check-1', 'device-1', 1, '润滑系统', '油位在刻度范围内，无渗漏', '每天'),
  ('check-2', 'device-1', 2, '电气部分', '电缆无破损，防爆面清洁', '每周');
INSERT INTO maintain_plan (id, device_id, maintain_cycle, due_day) VALUES
  ('maintain-1', 'device-1', '每月', date('now', '+8 hours'));

-- Courses. org_id: the district whose teams learn them.
INSERT INTO course_type (id, org_id, name) SELECT 'courses-' || id, id, '安全规程' FROM org WHERE organization_level = '车间';
INSERT INTO course (id, org_id, knowledge_base_type_id, name, author, body, created_time) VALUES
  ('course-1', 'd1', 'courses-d1', '顶板管理专题', '安全科', '<p>进入工作面先敲帮问顶。</p>', datetime('now', '+8 hours'));
-- A document has source 2, a video (MP4) file_type 0. Put the files into the folder 'files' beside teams.db.
INSERT INTO course (id, org_id, knowledge_base_type_id, name, author, file_type, source, url, created_time) VALUES
  ('course-2', 'd1', 'courses-d1', '综采工作面作业规程', '技术科', 1, 2, '/files/作业规程.pdf', datetime('now', '+8 hours')),
  ('course-3', 'd1', 'courses-d1', '自救器的使用', '安全科', 0, 0, '/files/自救器.mp4', datetime('now', '+8 hours'));

-- Exams. type: 0 one answer, 1 several, 2 right or wrong, 3 blanks, 4 words. Right answers are known by their key.
-- Only who stands in exam_taker gets the paper: add people who come later.
INSERT INTO paper_type (id, name) VALUES ('papers-1', '安全考试');
INSERT INTO exam_paper (id, paper_type_id, title, validity_time_start, validity_time_end, fraction, duration, created_time) VALUES
  ('paper-1', 'papers-1', '安全生产应知应会考试', date('now', '+8 hours') || ' 00:00:00', date('now', '+8 hours', '+30 days') || ' 23:59:59',
   20, 30, datetime('now', '+8 hours'));
INSERT INTO exam_question (id, paper_id, sort, type, title, fraction, questionoption, rightanswer) VALUES
  ('question-1', 'paper-1', 1, 0, '敲帮问顶时，操作人员应当站在什么位置？', 10,
   '[{"key":"1","value":"待处理顶板的正下方"},{"key":"2","value":"支护完好、退路畅通的地点"}]', '[{"key":"2","value":"支护完好、退路畅通的地点"}]');
-- Words are marked by keywords: an answer has to contain them as they stand here, so each is one short word, never a sentence.
-- wanted: how many of them are enough for all points; 0: all.
INSERT INTO exam_question (id, paper_id, sort, type, title, fraction, wanted, questionoption, rightanswer)
  SELECT 'question-2', 'paper-1', 2, 4, '井下透水有哪些预兆？请写出两种。', 10, 2, keywords, keywords
  FROM (SELECT '[{"key":"1","value":"挂汗"},{"key":"2","value":"挂红"},{"key":"3","value":"变冷"},{"key":"4","value":"水叫"}]' AS keywords);
INSERT INTO exam_taker (paper_id, user_id) SELECT 'paper-1', id FROM user;

-- The question of the day: all in turn.
INSERT INTO daily_question (id, sort, type, source_type, title, options, corrects) VALUES
  ('daily-1', 1, 2, 0, '井下不得带电检修电气设备。',
   '[{"key":"1","value":"正确"},{"key":"2","value":"错误"}]', '[{"key":"1","value":"正确"}]');

-- The library. kind: skillDisclose, expertise, accidentCases, docLearning.
INSERT INTO library_category (id, type, label, sort) VALUES ('docs-1', 0, '管理制度', 1), ('skills-1', 1, '安全技能', 1);
INSERT INTO library_item (id, kind, org_id, category_id, name, body, publish_time, created_time)
  SELECT 'library-' || kind, kind, 'd1', category, name, '<p>' || name || '</p>', datetime('now', '+8 hours'), datetime('now', '+8 hours')
  FROM (SELECT 'skillDisclose' AS kind, '' AS category, '工作面回采技术交底' AS name
    UNION ALL SELECT 'expertise', 'skills-1', '瓦斯检查的正确方法'
    UNION ALL SELECT 'accidentCases', '', '顶板事故案例'
    UNION ALL SELECT 'docLearning', 'docs-1', '井下交接班制度');

-- Team life. honor_level, innovate_category and awards: values of dict_item.
INSERT INTO team_culture (org_id, team_idea, team_goal) VALUES ('t1', '人人讲安全，个个会应急', '全年安全生产零事故');
INSERT INTO honour (id, user_id, award_time, honor_name, honor_level)
  SELECT 'honour-1', id, date('now'), '岗位技术能手', '4' FROM user WHERE org_id = 't1' ORDER BY role LIMIT 1;
INSERT INTO innovation (id, user_id, org_id, report_time, innovate_category, awards, description)
  SELECT 'innovation-1', id, org_id, date('now'), '1', '2', '制作托辊更换专用工具。' FROM user WHERE org_id = 't1' ORDER BY role LIMIT 1;
-- News is a web page (source 1, type 1), here the file 'files/news-1.html' beside teams.db, or a video (source 0, type 2, video_url).
INSERT INTO manuscript (id, name, publish_time, org_id, source, type, manuscript_url) VALUES
  ('news-1', '连续安全生产1000天', datetime('now', '+8 hours'), 'd1', 1, 1, '/files/news-1.html');

COMMIT;
