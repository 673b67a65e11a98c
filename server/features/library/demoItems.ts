/*
 * Holds the demo texts of the library as plain data, gathered by kind in `samples`. Places carry
 * meaning: that of a sample goes into its id, and `category` is a place within one group of
 * `categories`. Fragments such as `wear` and `website` are spread into samples, so that an address
 * and its flags stay together. Nothing is written here; the demo turns the data into rows.
 */
import type { LibraryKind } from '../../../contract/library/kinds'

/** Files of the knowledge base, which stand here under names of their own. */
const file = (name: string) => `/files/course-${name}`
/**
 * Each name gives a picture and a film, such as `/files/course-wear.jpg` and
 * `/files/course-wear.mp4`. The result is taken apart by position, so both lists of names must
 * keep the same order.
 */
const [wear, open, walk, lamp] = ['wear', 'open', 'walk', 'lamp'].map(name => ({
  cover: file(`${name}.jpg`),
  url: file(`${name}.mp4`),
  isVideo: 1,
}))
/** Drawn for articles, and stored together with them. */
export const covers = ['support', 'face', 'gas', 'route'] as const
/**
 * The type admits only names out of `covers`, the same list from which `addItems` has the pictures
 * drawn.
 */
const drawn = (name: (typeof covers)[number]) => ({ cover: `/files/cover-${name}.png` })
/**
 * Marked as outside although the path is a local one: the flag alone decides that `described`
 * sends it as `videoUrl` and not as `filePath`.
 */
const website = { url: file('routes.html'), isOutside: 1 }

/**
 * What items and chapters have in common. Fields are left out rather than set to null, so that the
 * presets of the columns apply; `points` become the paragraphs of `body`.
 */
export interface Part {
  name: string
  points?: string[]
  author?: string
  cover?: string
  url?: string
  isVideo?: number
  isOutside?: number
}
/**
 * A `category` of 0 is a real section, and only leaving it out means none. `recommended` above 0
 * puts expertise on the recommended list, lower numbers first.
 */
export interface Sample extends Part {
  category?: number
  recommended?: number
  explanation?: string
  files?: { fileName: string; filePath: string }[]
  /** The last one is not published yet. */
  chapters?: Part[]
}

/**
 * The second group serves `expertise`, the first the other kinds: `category: 1` is 管理制度 for a
 * document but 机电技术 for expertise. A label put in between would move the samples behind it to
 * other sections.
 */
export const categories = [
  ['作业规程', '管理制度', '应急预案'],
  ['采掘技术', '机电技术', '安全技能'],
]

/**
 * The first sample is the one that `issueItems` and `studyIssued` refer to, by place 0.
 */
const skills: Sample[] = [
  {
    name: '3108综采工作面回采作业技术交底',
    explanation: '工作面长180m，采高3.2m，直接顶为泥岩，局部有淋水。交底对象：生产一班、生产二班全体人员。',
    points: [
      '割煤后及时移架，端面距不大于340mm。',
      '过断层期间采高降到2.8m，超前20m加强支护。',
      '上下出口高度不低于1.8m，备用支护材料堆放在指定地点。',
    ],
    files: [
      { fileName: '3108工作面作业规程（修订版）.docx', filePath: file('handover.docx') },
      { fileName: '通风设施管理规定.pdf', filePath: file('ventilation.pdf') },
      { fileName: '应急措施速查表.xlsx', filePath: file('emergency.xlsx') },
    ],
  },
  {
    name: '刮板输送机更换溜槽技术交底',
    explanation: '更换机尾3节溜槽，计划用时4小时。',
    points: ['停电、闭锁、挂牌。', '起吊点由专人检查，起吊物下方严禁站人。'],
  },
  {
    name: '采煤机更换截割电机技术交底',
    explanation: '',
    points: ['滚筒落地，离合器打到零位。', '验电、放电后方可拆线。'],
  },
  {
    name: '两巷超前支护回撤技术交底',
    explanation: '回撤运输巷单体支柱。',
    points: ['先支后回，由里向外逐根回撤。', '回撤人员站在支护完好处。'],
  },
  { name: '移动变电站搬移技术交底', explanation: '整体外移60m。', points: ['绞车司机、信号工、把钩工持证上岗。'] },
]

/**
 * Places 1 and 5 are the series, and the demo issues them by these numbers, so new samples belong
 * at the end. The recommended list shows either films or articles, which is why 1 and 2 occur
 * twice: places 0 and 1 are films, 4 and 5 articles.
 */
const expertise: Sample[] = [
  {
    name: '压缩氧自救器佩戴全过程',
    author: '矿山救护队',
    category: 2,
    recommended: 1,
    ...wear,
    points: ['30秒内完成佩戴，撤离途中不得取下口具。'],
  },
  {
    name: '井下行走安全系列',
    author: '安全培训中心',
    category: 2,
    recommended: 2,
    ...walk,
    points: ['从领灯到到岗，每一步都有讲究。'],
    chapters: [
      { name: '领用矿灯与自救器', author: '李学文', ...lamp },
      { name: '走人行道，进躲避硐', author: '李学文', ...walk },
      { name: '打开自救器', author: '矿山救护队', ...open },
    ],
  },
  { name: '矿灯日常检查', author: '机电科', category: 1, ...lamp, points: ['亮度、充电插口、灯线，三处都要看。'] },
  { name: '避灾路线讲解', author: '调度室', category: 2, ...drawn('route'), isVideo: 1, ...website },
  {
    name: '液压支架常见故障判断',
    author: '机电科 赵振华',
    category: 1,
    recommended: 1,
    ...drawn('support'),
    points: ['立柱自降：先查液控单向阀，再查安全阀。', '推移无力：检查供液压力和管路是否憋压。'],
  },
  {
    name: '综采工作面质量标准化',
    author: '生产科',
    category: 0,
    recommended: 2,
    ...drawn('face'),
    points: ['三直、两平、一净、两畅通。'],
    chapters: [
      { name: '支架成直线', author: '生产科', points: ['偏差不超过±50mm，中心距偏差不超过±100mm。'] },
      { name: '输送机平、直、稳', author: '生产科', points: ['机头、机尾压柱齐全。'] },
      { name: '避灾路线', author: '调度室', ...website },
      { name: '文明生产', author: '生产科', points: ['浮煤清理到底，材料码放整齐并挂牌。'] },
    ],
  },
  {
    name: '瓦斯检查的正确方法',
    author: '通风科',
    category: 2,
    ...drawn('gas'),
    points: ['巷道上部、中部、下部各测一次，取最大值。'],
  },
  { name: '事故逃生路线图', author: '调度室', category: 2, ...drawn('route'), ...website },
]

/**
 * Places 0, 1 and 3 are issued to the team: a text, a film of our own and a film on a website.
 */
const accidents: Sample[] = [
  {
    name: '“4·17”顶板事故',
    points: [
      '经过：工作面机尾处空顶作业，冒落矸石将两名工人埋压。',
      '原因：未执行敲帮问顶，超前支护滞后。',
      '教训：严禁空顶作业，班组长必须先检查后安排工作。',
    ],
  },
  { name: '自救器使用不当造成的伤亡事故', ...wear, points: ['未按规定佩戴，撤离途中摘下口具。'] },
  { name: '斜巷跑车事故警示片', ...walk, points: ['行车时行人，是这起事故的直接原因。'] },
  { name: '瓦斯爆炸事故网上展馆', ...drawn('gas'), isVideo: 1, ...website },
  { name: '带式输送机伤人事故通报', ...website },
]

/**
 * A document has either a `url` or `points`. `described` derives `docType` from that: 0 for a file
 * of our own such as 通风设施管理规定, 1 for the web page.
 */
const documents: Sample[] = [
  { name: '交接班现场检查指南', category: 1, url: file('handover.docx') },
  { name: '灾害应急措施速查表', category: 2, url: file('emergency.xlsx') },
  { name: '通风设施管理规定', category: 1, url: file('ventilation.pdf') },
  { name: '避灾路线（调度室网页）', category: 2, ...website },
  { name: '班前会“五步法”', category: 1, points: ['点名、排查、交底、提问、宣誓。'] },
  { name: '综采工作面作业规程要点', category: 0, points: ['采高、支护、通风、运输四个部分，逐条考核。'] },
  { name: '入井人员须知', category: 1, points: ['严禁携带烟草和点火物品，严禁穿化纤衣服。'] },
  { name: '井下交接班制度', category: 1, points: ['现场交接，隐患不清不接，工具不全不接。'] },
  { name: '顶板管理二十条', category: 0, points: ['敲帮问顶，先支后回，严禁空顶。'] },
  { name: '水害应急预案', category: 2, points: ['发现挂汗、空气变冷，立即停止作业并撤人。'] },
  { name: '火灾应急预案', category: 2, points: ['迎着新鲜风流撤离，佩戴自救器。'] },
  { name: '停送电管理制度', category: 1, points: ['谁停电，谁送电；停电必须验电、放电、挂牌。'] },
  { name: '爆破作业规程', category: 0, points: ['一炮三检，三人连锁。'] },
]

/**
 * The type asks for a list under each kind, so a kind added to the contract does not compile
 * before it has one here.
 */
export const samples: Record<LibraryKind, Sample[]> = {
  skillDisclose: skills,
  expertise,
  accidentCases: accidents,
  docLearning: documents,
}
