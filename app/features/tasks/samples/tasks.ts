/** Made-up tasks: members can look at the pages for issuing tasks, but not use them. */
export const plan = '3104综采工作面回采'
export const operations = ['ZC010101-采煤机割煤', 'ZC0201-两巷超前支护']

const about = {
  planCode: '',
  planLabel: '',
  beginTime: '2026-03-02',
  endTime: '2026-03-20',
  taskNum: 10,
  completedNum: 5,
  schedule: 50,
}

export const tasks = Array.from({ length: 8 }, (_, index) => ({
  ...about,
  id: String(index + 1),
  taskName: '运输巷皮带机延伸',
  type: (index + 1) % 2,
  status: index % 4,
}))

export const assigned = {
  ...about,
  taskName: '安装皮带机中间架',
  members: '李志强、张海涛',
  taskNum: 3,
  taskContent: '中间架平直牢固，托辊转动灵活，螺栓紧固齐全。',
  remark: '注意顶板',
}
export const assignedTasks = [
  { ...assigned, id: '1', type: 1, status: 0 },
  { ...assigned, id: '2', type: 0, status: 1 },
]
