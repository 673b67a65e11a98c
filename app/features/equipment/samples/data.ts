/*
 * Holds the made-up devices, check items and records for the sample screens. lists describes
 * overviews whose cards each name the page they open, and records describes detail pages as titled
 * sections of rows. Both are built from the same few constants, so a device keeps its code and
 * name from the list to its details. The keys of both are the values that the equipment routes
 * pass as settings.of.
 */
import type { InfoRow } from '../../../components/records/infoRows'

// Devices and records that are nobody's: they show how the pages look.

const name = '采煤机(1)'
const code = 'CMJ750A01'
const time = '2024-03-12 08:30'
const row = (label: string, value: string): InfoRow => ({ label, value })

/**
 * The optional fields are set for the two device lists and left out for the two lists of records.
 */
interface SampleList {
  /** The rows of each card, and the page that it opens. */
  cards: { rows: InfoRow[]; open: string }[]
  hasSearch?: boolean
  /** The page behind the button in the title bar. */
  records?: string
}

/**
 * State and page have to fit together: 全部正常 opens maindetails, 3项异常 opens erroMaindetails. The
 * path names no tree and has no leading slash.
 */
const check = (state: string, page: string) => ({
  rows: [
    row('设备型号: ', code),
    row('设备状态: ', state),
    row('包机人: ', '示例人员甲'),
    row('最近一次需保养时间: ', time),
  ],
  open: `vpageA/equipmentSpotcheck/${page}`,
})
/**
 * Unlike check, this gives a full path in the /pagesB tree, so whatever opens a card has to cope
 * with both forms.
 */
const maintained = (page: string) => ({
  rows: [row('设备型号: ', code), row('包机人: ', '示例人员甲'), row('最近一次需保养时间: ', time)],
  open: `/pagesB/vpageA/equipmenTmaint/${page}`,
})

export const deviceName = name
/**
 * The use of satisfies checks each list against SampleList and still keeps the exact keys and
 * fields in the type. The cards are made by a function, so each one is an object of its own.
 */
export const lists = {
  checks: {
    cards: Array.from({ length: 5 }, () => ({
      rows: [row('设备型号: ', code), row('点检人: ', '示例人员甲')],
      open: 'vpageA/equipmentSpotcheck/indexChoose',
    })),
    hasSearch: true,
    records: 'vpageA/equipmentSpotcheck/maintenanceRecord',
  },
  checkRecords: {
    cards: [check('全部正常', 'maindetails'), check('3项异常', 'erroMaindetails'), check('全部正常', 'maindetails')],
  },
  maintenance: {
    cards: Array.from({ length: 5 }, () => maintained('indexChoose')),
    hasSearch: true,
    records: '/pagesB/vpageA/equipmenTmaint/maintenanceRecord',
  },
  maintenanceRecords: { cards: Array.from({ length: 3 }, () => maintained('maindetails')) },
} satisfies Record<string, SampleList>

/**
 * Each line holds, in this order, what is checked, the standard it has to meet and the fault that
 * was found. A line with fewer than three texts would give undefined in spite of the assertions.
 */
export const items = [
  ['外观及连接螺栓', '无变形、无缺失，螺栓紧固到位', '左侧护板螺栓缺失2个'],
  ['润滑系统', '油位在刻度范围内，无渗漏', '减速器结合面轻微渗油'],
  ['电气部分', '电缆无破损，防爆面清洁', '操作按钮回弹不灵活'],
  ['安全保护装置', '各项保护灵敏可靠', '急停保护动作迟缓'],
].map(([checkBody, checkStandard, description]) => ({
  checkBody: checkBody!,
  checkStandard: checkStandard!,
  description: description!,
}))

export const pictures = [1, 2].map(number => ({ filePath: `/static/images/common/splash-img${number}.svg` }))

/**
 * These rows end the basic section of both checks, passed and faulty. The number 4 agrees with the
 * four entries of items and has to change with them.
 */
const checked = [
  row('点检周期：', '每天'),
  row('点检项数：', '4'),
  row('点检人员：', '示例人员甲'),
  row('点检时间：', time),
]
/**
 * A passed check has one section; a faulty one adds a second that tells who dealt with it, when
 * and how.
 */
export const records = {
  passed: [
    {
      title: '基本信息',
      rows: [row('设备编码：', code), row('设备名称：', name), row('规格型号：', 'MG750/1940-WD'), ...checked],
    },
  ],
  faulty: [
    {
      title: '基本信息',
      rows: [row('设备编码：', code), row('设备名称：', name), row('规格型号：', 'MG750/1940-WD'), ...checked],
    },
    {
      title: '保养信息',
      rows: [
        row('处理人员：', '示例人员乙'),
        row('处理时间：', '2024-03-12 14:20'),
        row('处理说明：', '已补齐螺栓并紧固'),
      ],
    },
  ],
  maintained: [
    {
      title: '基本信息',
      rows: [
        row('设备型号: ', code),
        row('设备名称：', name),
        row('设备型号：', 'MG750/1940-WD'),
        row('保养周期：', '每月'),
      ],
    },
    {
      title: '保养信息',
      rows: [row('保养人员：', '示例人员甲'), row('保养时间：', time), row('保养说明：', '更换润滑油，清理散热器')],
    },
  ],
}
