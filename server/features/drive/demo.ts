import { copyFileSync, mkdirSync, statSync, writeFileSync } from 'node:fs'
import { join } from 'node:path'
import { newId } from '../../core/ids'
import { db } from '../../core/database'
import { idAt, timeAgo } from '../../core/demo'
import { pdf } from '../../core/pdf'
import { driveFolder } from './routes'
import { panFiles } from './tables'

const samples = join(import.meta.dirname, '../learning/demoFiles')

/** What lies in which folder. Names end as their kind does; those without an ending are folders. */
const contents: Record<string, string[]> = {
  '': ['党政工团'],
  '/党政工团': [
    '01 党建工作',
    '02 行政文件',
    '03 工会活动',
    '04 共青团',
    '2026年安全生产责任书.pdf',
    '班组建设实施办法.docx',
    '应急值班电话.xlsx',
    '五型班组评比细则.pdf',
    '矿区导览.mp4',
    '井口安全宣誓.jpg',
    '劳动竞赛方案.docx',
    '合理化建议汇总.xlsx',
    '职工代表大会公报.pdf',
    '标准化现场会.jpg',
    '入井须知.pdf',
    '班前会流程.docx',
    '先进班组名单.xlsx',
    '自救器佩戴演示.mp4',
    '工伤预防手册.pdf',
    '节假日值班安排.xlsx',
    '食堂满意度调查.docx',
    '职工宿舍管理规定.pdf',
    '图书室借阅须知.txt',
  ],
  '/党政工团/01 党建工作': ['学习资料', '支部会议记录.docx', '党员先锋岗名单.xlsx', '主题党日活动.jpg'],
  '/党政工团/01 党建工作/学习资料': ['第一季度', '学习计划.pdf'],
  '/党政工团/01 党建工作/学习资料/第一季度': ['学习笔记模板.docx', '安全生产重要论述.pdf'],
  '/党政工团/02 行政文件': ['请销假制度.pdf', '岗位津贴标准.xlsx', '办公用品申领表.xlsx'],
  '/党政工团/03 工会活动': ['职工篮球赛.jpg', '矿灯检查比武.mp4', '慰问一线职工.jpg'],
  '/党政工团/04 共青团': [],
}

const pictures = ['walk.jpg', 'wear.jpg', 'lamp.jpg']
const sampleOf: Record<string, string[]> = {
  mp4: ['open.mp4', 'wear.mp4', 'lamp.mp4'],
  docx: ['handover.docx'],
  xlsx: ['emergency.xlsx'],
  jpg: pictures,
}

/** Puts the content of a file into the drive's folder and answers under which name. */
function store(name: string, extendName: string, number: number): string {
  const sample = sampleOf[extendName]?.[number % sampleOf[extendName].length]
  const stored = `${newId()}.${extendName}`
  if (sample) copyFileSync(join(samples, sample), join(driveFolder, stored))
  else if (extendName === 'pdf')
    writeFileSync(join(driveFolder, stored), pdf(name, ['本文件由综合办公室发布，', '自发布之日起执行。']))
  else writeFileSync(join(driveFolder, stored), `${name}\n\n请在前台登记后借阅，七日内归还。\n`)
  return stored
}

/** The drive of the enterprise: nobody fills it from the phone. */
export function driveDemo(): void {
  mkdirSync(driveFolder, { recursive: true })
  pictures.forEach(name => copyFileSync(join(samples, name), join(driveFolder, name)))
  let number = 0
  for (const [filePath, names] of Object.entries(contents)) {
    for (const name of names) {
      const [, fileName = name, extendName = ''] = /^(.*)\.(\w+)$/.exec(name) ?? []
      const uploadTime = timeAgo(1 + ((number * 7) % 90), `${String(8 + (number % 9)).padStart(2, '0')}:20`)
      const stored = extendName && store(fileName, extendName, number)
      const hasPicture = ['jpg', 'mp4'].includes(extendName)
      db.insert(panFiles)
        .values({
          id: idAt(uploadTime),
          fileName,
          extendName,
          isDir: Number(!extendName),
          filePath,
          uploadTime,
          stored,
          thumbnail: hasPicture ? pictures[number % pictures.length]! : '',
          fileSize: stored ? statSync(join(driveFolder, stored)).size : 0,
        })
        .run()
      number++
    }
  }
}
