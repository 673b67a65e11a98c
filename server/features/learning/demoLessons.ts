/** The place of a lesson's type among the types. */
export const types = ['安全规程', '设备操作', '应急避险']
/**
 * These numbers are positions in `types` and have to follow its order. addCourses uses them to
 * find the type's id, so swapping two names there without swapping them here files lessons under
 * the wrong type.
 */
const [SAFETY, MACHINES, EMERGENCY] = [0, 1, 2]

/**
 * What a lesson and a chapter have in common, so that contentOf can render both. Names and points
 * go into the HTML unescaped, so a `<` in them would be read as markup.
 */
export interface Part {
  name: string
  /**
   * Without points the body is just the heading, as with the chapters that only play a video.
   */
  points?: string[]
  /** One of the files beside this one. */
  cover?: string
  /**
   * On a lesson this also decides that all its chapters are published.
   */
  video?: string
  document?: string
  /**
   * Names no target: links share the one page with the escape routes.
   */
  isLink?: true
}

export interface Lesson extends Part {
  author: string
  type: number
  /**
   * Required here, unlike in Part, because addCourses takes the first point as the introduction.
   * The type allows an empty list, but a lesson needs at least one.
   */
  points: string[]
  /** Of articles the last chapter is not published yet. */
  chapters?: Part[]
}

/**
 * The order counts, since a lesson's place gives its id and its age. The third becomes course-…-3
 * and the sixth course-…-6, and issued.test.ts relies on both, so new lessons belong at the end.
 */
export const lessons: Lesson[] = [
  {
    name: '《煤矿安全规程》顶板管理专题',
    author: '安全培训中心',
    type: SAFETY,
    cover: 'roof.svg',
    points: [
      '进入工作面先敲帮问顶，确认顶板完好后方可作业。',
      '严禁空顶作业；支架初撑力不低于规定值的80%。',
      '发现顶板来压、片帮、淋水增大，立即撤人并汇报。',
      '支护材料的规格、数量和位置与作业规程一致，缺一不可。',
    ],
  },
  {
    name: '采煤机操作与日常保养',
    author: '机电科',
    type: MACHINES,
    cover: 'shearer.svg',
    points: [
      '开机前检查截齿、油位、喷雾和急停按钮。',
      '启动前发出信号，确认滚筒5m范围内无人。',
      '停机后断开隔离开关，离合器打到零位并闭锁。',
    ],
    chapters: [
      { name: '开机前检查', points: ['截齿齐全、紧固。', '油位在油标的三分之二处。', '喷雾压力不低于规定值。'] },
      { name: '割煤与停机', points: ['启动前发出信号。', '滚筒5m范围内无人。', '停机后闭锁。'] },
      { name: '日常保养', points: ['每班清理机身浮煤。', '每周检查电缆夹板。'] },
      { name: '常见故障处理', points: ['牵引无力时先查油温和油位。'] },
    ],
  },
  {
    name: '入井准备：矿灯与自救器',
    author: '安全培训中心',
    type: SAFETY,
    cover: 'lamp.jpg',
    video: 'lamp.mp4',
    points: ['领用时检查矿灯亮度和自救器压力，不合格立即更换。自救器随身佩戴，不得拆封、坐压。'],
  },
  {
    name: '井下行走：通道与台阶',
    author: '安全培训中心',
    type: SAFETY,
    cover: 'walk.jpg',
    video: 'walk.mp4',
    points: ['走人行道，上下台阶扶好扶手；听到信号，立即进躲避硐。'],
  },
  {
    name: '井下防火：电气与易燃物',
    author: '安全培训中心',
    type: EMERGENCY,
    cover: 'fire.svg',
    points: ['电气设备周围20m内不得堆放易燃物。', '发现火情先断电，用干粉灭火器直接灭火并汇报。'],
  },
  {
    name: '压缩氧自救器佩戴实操',
    author: '矿山救护队',
    type: EMERGENCY,
    cover: 'wear.jpg',
    video: 'open.mp4',
    points: ['30秒内完成佩戴。每季度实操一次，不合格的重新培训。'],
    chapters: [
      { name: '打开自救器', cover: 'open.jpg', video: 'open.mp4' },
      { name: '佩戴与撤离', cover: 'wear.jpg', video: 'wear.mp4' },
      { name: '避灾路线', cover: 'route.svg', isLink: true, points: ['熟悉两条通往地面的路线。'] },
    ],
  },
  {
    name: '通风设施管理规定',
    author: '通风科',
    type: SAFETY,
    cover: 'air.svg',
    document: 'ventilation.pdf',
    points: ['风门、局部通风机和风筒的管理要求。'],
  },
  {
    name: '交接班现场检查指南',
    author: '生产科',
    type: MACHINES,
    cover: 'list.svg',
    document: 'handover.docx',
    points: ['交班前、交接时要检查什么，由谁签字。'],
  },
  {
    name: '灾害应急措施速查表',
    author: '调度室',
    type: EMERGENCY,
    document: 'emergency.xlsx',
    points: ['瓦斯、火灾、水害和冒顶的预兆与措施，附应急电话。'],
  },
  {
    name: '避灾路线',
    author: '调度室',
    type: EMERGENCY,
    cover: 'route.svg',
    isLink: true,
    points: ['两条通往地面的路线，每年演练一次。'],
  },
]
