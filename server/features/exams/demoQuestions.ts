/*
 * Holds the questions that both the exam papers and the daily bank are built from, with small
 * builders that keep the lists readable. A question names its right answers by their places among
 * its texts, counted from 0. One function turns that into the keyed entries that are stored, with
 * keys counted from 1.
 */
import { QuestionType, type Entry } from '../../../contract/exams/questions'

/** Options, blanks or scoring points in their order, and the places of the right ones. */
export interface DemoQuestion {
  type: number
  title: string
  texts: string[]
  /**
   * Each place must exist in texts; one beyond the end would become an undefined entry when the
   * entries are made.
   */
  rights: number[]
  why: string
  /** Not all of the scoring points are asked for, but so many. */
  wanted?: number
}

/**
 * Takes the type first and gives back a builder, so each kind of question below gets a short name
 * of its own.
 */
const question =
  (type: number) =>
  (title: string, texts: string[], rights: number[], why: string): DemoQuestion => ({ type, title, texts, rights, why })
const single = question(QuestionType.single)
const multiple = question(QuestionType.multiple)
/**
 * The two options keep this order, so a true statement has place 0 right and a false one place 1.
 */
const judgement = (title: string, isTrue: boolean, why: string) =>
  question(QuestionType.judgement)(title, ['正确', '错误'], [isTrue ? 0 : 1], why)
/** All of the texts are asked for. */
const written = (type: number) => (title: string, texts: string[], why: string) =>
  question(type)(
    title,
    texts,
    texts.map((_, place) => place),
    why,
  )
const blanks = written(QuestionType.blanks)
const short = written(QuestionType.short)

export function entriesFor({ texts, rights }: DemoQuestion) {
  // The key is the place plus one, as text. In the first safety question rights is [2], which
  // gives key 3 with the text 1.0%.
  const options: Entry[] = texts.map((value, place) => ({ key: `${place + 1}`, value }))
  return { options, corrects: rights.map(place => options[place]!) }
}

/**
 * The order counts. Papers take slices of this list, the daily bank numbers its questions by it,
 * and the tests name some by number, such as daily-1 and daily-3. A new question is least trouble
 * at the end.
 */
export const safety = [
  single(
    '采掘工作面风流中甲烷浓度达到多少时，必须停止用电钻打眼？',
    ['0.5%', '0.75%', '1.0%', '1.5%'],
    [2],
    '采掘工作面及其他作业地点风流中甲烷浓度达到1.0%时，必须停止用电钻打眼；达到1.5%时，必须停止工作、切断电源、撤出人员。',
  ),
  single(
    '敲帮问顶时，操作人员应当站在什么位置？',
    ['待处理顶板的正下方', '支护完好、退路畅通的安全地点', '煤壁与输送机之间'],
    [1],
    '由有经验的人员站在支护完好、退路畅通的地点，用长柄工具由外向里逐步检查。',
  ),
  multiple(
    '瓦斯爆炸必须同时具备哪些条件？',
    ['瓦斯浓度在爆炸界限内', '高温火源', '足够的氧气', '潮湿的空气'],
    [0, 1, 2],
    '浓度约为5%至16%的瓦斯、能点燃它的高温火源和12%以上的氧气，缺少任何一个都不会爆炸。',
  ),
  judgement(
    '停风的独头巷道，经班长同意后可以进入检查。',
    false,
    '停风地点必须设置栅栏、揭示警标，禁止人员入内。恢复通风和检查瓦斯由专业人员按措施进行。',
  ),
  blanks(
    '安全生产工作坚持安全第一、____、____的方针。',
    ['预防为主', '综合治理'],
    '把隐患消除在事故之前，用多种手段一起治理。',
  ),
  short(
    '当班发现工作面甲烷超限报警，班组应当怎样处理？',
    ['停止作业', '切断电源', '撤出人员'],
    '先停止作业、切断电源，把人员撤到进风的安全地点，再向调度室汇报，未经处理不得恢复作业。',
  ),
]

/**
 * Shared out by place as well: the weekly paper takes the third and fourth, last month's paper the
 * first two. The final question lists five signs but sets wanted to 2, as its title asks for two.
 */
export const rescue = [
  single(
    '佩戴化学氧自救器撤离时，感到吸入的气体发热，应当怎样做？',
    ['取下口具换气', '继续佩戴，匀速撤离', '打开外壳散热'],
    [1],
    '气体发热说明自救器在正常工作。到达安全地点以前不得取下口具和鼻夹。',
  ),
  multiple(
    '遇到火灾或爆炸后的有毒烟气，正确的做法有哪些？',
    ['立即佩戴自救器', '迎着新鲜风流撤离', '在烟气中大声呼喊', '无法撤离时进入避难硐室'],
    [0, 1, 3],
    '先保护呼吸，再沿避灾路线迎着新鲜风流撤离；退路被堵时进入避难硐室等待救援。',
  ),
  judgement('发现有人触电，应当先切断电源，再进行施救。', true, '没有断电就接触伤员，施救的人也会触电。'),
  blanks('成人胸外按压与人工呼吸的次数之比为30比____。', ['2'], '每按压30次，吹气2次，直到伤员恢复或专业人员到达。'),
  {
    ...short(
      '井下透水有哪些预兆？请写出两种。',
      ['挂汗', '挂红', '变冷', '雾气', '水叫'],
      '常见的预兆有煤壁挂汗、煤壁挂红、空气变冷、出现雾气和水叫。',
    ),
    wanted: 2,
  },
]

/**
 * The exam tests hand in keys for these four by place: 2 is right for the first, 1, 2 and 3
 * together for the second, and 1 for the third.
 */
export const machines = [
  single(
    '检修带式输送机以前，首先应当做什么？',
    ['清理浮煤', '停电、闭锁并挂牌', '放松胶带', '通知下一班'],
    [1],
    '开关必须停电闭锁，并挂上“有人工作，不准送电”的警示牌，谁停电谁送电。',
  ),
  multiple(
    '下列哪些属于电气设备失爆？',
    ['隔爆面锈蚀', '密封圈破损', '螺栓未拧紧', '外壳有煤尘'],
    [0, 1, 2],
    '隔爆面、密封圈和紧固件有一处不合格，外壳就不再隔爆。煤尘要清理，但不是失爆。',
  ),
  judgement('井下不得带电检修、搬迁电气设备和电缆。', true, '检修或搬迁以前必须切断上级电源，验电、放电后才能作业。'),
  blanks('设备点检的五定是定点、定法、定标、定期和____。', ['定人'], '每个点检项目都有负责的人。'),
]

/** What is only read. */
export const knowledge = [
  [
    '入井前要做到“三带三不带”：带矿灯、带自救器、带定位卡；不带烟火、不穿化纤衣服、不带非防爆电子产品。',
    '入井检身时逐项核对，缺一项都不得入井。',
  ],
  [
    '行人乘坐架空乘人装置时，应当在指定地点上下，双手扶稳吊杆，不得打闹和中途跳下。',
    '间距不足或者吊椅摆动时，等下一个吊椅。',
  ],
] as const
