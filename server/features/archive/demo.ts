/*
 * Gives all devices of one name the same PDF papers, by storing the files and writing their lists
 * into the device rows. The names are read from the table, so devices must be there before
 * archiveDemo runs.
 */
import { eq } from 'drizzle-orm'
import { db } from '../../core/database'
import { storeFile, timeAgo } from '../../core/demo'
import { pdf } from '../../core/pdf'
import { devices, type DeviceFile } from '../devices/tables'

const papers: [kind: 'infoFileList' | 'caseFileList', name: string, text: string[], days: number][] = [
  [
    'infoFileList',
    '使用说明书',
    ['开机前检查油位、螺栓和各项保护。', '启动后空载运行两分钟，确认无异响再带负荷。', '停机后断电闭锁，清理浮煤。'],
    320,
  ],
  ['infoFileList', '润滑图表', ['每班：外露轴承加注锂基润滑脂。', '每月：检查减速器油位，不足时补齿轮油。'], 300],
  [
    'caseFileList',
    '减速器渗油维修案例',
    ['现象：结合面有油迹，油位下降。', '原因：密封垫老化。', '处理：更换密封垫，按对角顺序紧固螺栓，试运行一小时。'],
    45,
  ],
  ['caseFileList', '轴承异响维修案例', ['现象：电机端有周期性异响。', '处理：更换轴承并重新找正联轴器。'], 130],
]

/** The same machines have the same documents. */
export function archiveDemo(): void {
  const names = db.selectDistinct({ name: devices.deviceName }).from(devices).all()
  names.forEach(({ name }, index) => {
    const files: Record<(typeof papers)[number][0], DeviceFile[]> = { infoFileList: [], caseFileList: [] }
    papers.forEach(([kind, title, text, days], place) => {
      const content = pdf(`${name}${title}`, text)
      // Both positions are in the file name, so papers do not overwrite each other: the third
      // paper of the first name is device-0-2.pdf.
      const filePath = storeFile(`device-${index}-${place}.pdf`, content)
      files[kind].push({
        fileName: `${name}${title}.pdf`,
        filePath,
        bytes: content.length,
        createdTime: timeAgo(days, '10:00'),
      })
    })
    // The keys of files are columns of the table, so this replaces both lists at once.
    db.update(devices).set(files).where(eq(devices.deviceName, name)).run()
  })
}
