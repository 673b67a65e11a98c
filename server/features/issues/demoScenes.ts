/*
 * Holds the sample texts from which demo issues and register entries are made. Scenes are grouped
 * by kind of issue, and the record type demands a list for each kind; violations and accidents are
 * plain lists. The demo picks scenes by index and goes through the other two lists in full, so the
 * order of entries affects which text meets which course, and how old a register entry is.
 */
import type { Rectified } from '../../../contract/issues/kinds'
import type { Drawing } from './demoPictures'

export interface Scene {
  description: string
  /**
   * Used for the district's demand as well as for the leader's, so both read the same in one
   * issue.
   */
  require: string
  result: string
  type?: string
  /**
   * Names of pictures to attach; an empty list gives an issue without any.
   */
  drawings: Drawing[]
}

/**
 * Drawings are the rest arguments after `type`, so a scene without a type has to pass an empty
 * string before its first drawing.
 */
const scene = (description: string, require: string, result: string, type = '', ...drawings: Drawing[]): Scene => ({
  description,
  require,
  result,
  type,
  drawings,
})

/** What is found in a mine, what is asked for, and what was done. */
export const scenes: Record<Rectified, Scene[]> = {
  hidden: [
    scene(
      '3201工作面回风巷距切眼45米处顶网破损，有浮矸掉落危险',
      '立即停止该段作业，清除浮矸后重新联网补打锚杆',
      '已清除浮矸，补联顶网6平方米，补打锚杆4根，验收合格',
      '1',
      'roof',
    ),
    scene(
      '皮带机尾滚筒处积煤未清理，托辊卡死发热',
      '停机清理积煤，更换卡死托辊，并检查温度保护',
      '积煤已清理，更换托辊3个，温度保护试验正常',
      '4',
      'belt',
    ),
    scene(
      '2号移动变电站接线腔盖板未紧固，存在失爆隐患',
      '按防爆标准紧固并做失爆检查',
      '盖板螺栓已全部紧固，防爆间隙测量合格',
      '3',
      'cabinet',
      'roof',
    ),
    scene(
      '回风隅角瓦斯传感器吊挂位置偏低，距顶板超过300毫米',
      '按规程调整吊挂位置并重新校验',
      '传感器已调整到距顶板250毫米，校验合格',
      '2',
    ),
    scene(
      '运输顺槽低洼处积水约200毫米，水泵无人看管',
      '安排专人排水，增设自动排水装置',
      '积水已排净，安装浮球式自动排水泵一台',
      '5',
      'belt',
    ),
    scene(
      '综采工作面防尘水幕喷嘴堵塞3个，降尘效果差',
      '疏通或更换喷嘴，保证水幕封闭全断面',
      '喷嘴已全部更换，水幕雾化良好',
      '6',
    ),
  ],
  quality: [
    scene(
      '巷道锚杆外露长度超过规定，抽查10根有3根不合格',
      '对不合格锚杆重新预紧或补打',
      '不合格锚杆已补打，复查全部合格',
      '2',
      'roof',
    ),
    scene(
      '新铺设轨道接头间隙大于5毫米，左右高低差超标',
      '按轨道质量标准调整，达到优良品',
      '轨道已重新调整，接头间隙3毫米，高低差合格',
      '1',
    ),
    scene('刮板输送机安装后中心线偏差30毫米', '重新找正，运转后复测', '中心线已校正，空载运转2小时正常', '3', 'belt'),
    scene(
      '喷浆厚度不足，局部露网面积约2平方米',
      '对露网段补喷，厚度不小于100毫米',
      '已补喷浆，打眼测厚110毫米，合格',
      '1',
      'roof',
    ),
  ],
  standard: [
    scene('电缆悬挂不整齐，有3处落地', '按标准吊挂，间距不大于3米', '电缆已重新吊挂，横平竖直', '', 'cabinet'),
    scene('材料码放区无标识牌，锚杆与托盘混放', '分类码放，挂牌管理', '材料已分类码放，标识牌齐全'),
    scene(
      '配电点卫生差，消防沙箱沙量不足',
      '清理卫生，补足消防沙',
      '已清理，消防沙补足0.2立方米',
      '',
      'cabinet',
      'belt',
    ),
    scene('作业规程贯彻记录缺少两名新工人签字', '组织补学并签字', '两名新工人已补学，考试合格并签字'),
  ],
  else: [
    scene('候车硐室照明灯损坏2盏，人员候车时光线不足', '更换照明灯，检查线路', '照明灯已更换，线路完好', '', 'cabinet'),
    scene('井下饮水点水桶未加盖', '更换带盖水桶，安排专人每日清洗', '已更换保温水桶，落实到当班人员'),
    scene('工具房门锁损坏，公用工具无法保管', '更换门锁，登记工具台账', '门锁已更换，工具已清点登记'),
    scene(
      '皮带过桥护栏松动，踏步有油污',
      '紧固护栏，清除油污并做防滑处理',
      '护栏已焊接牢固，踏步加装防滑条',
      '',
      'belt',
    ),
  ],
}

/**
 * Keys are spread into `registerEntries` rows and have to match its columns. Each entry is 6 days
 * older than the one before: 0, 6, 12 and 18 days for the first team. The position also decides
 * which members are named as violators, so a fifth entry would need an eighth member.
 */
export const violations = [
  {
    type: '2',
    nature: '2',
    description: '未停机闭锁即进入刮板输送机内清理浮煤',
    handling: '停工学习3天，班前会作检查',
    punishBasis: '《煤矿安全规程》第一百二十条',
  },
  {
    type: '3',
    nature: '1',
    description: '井下作业期间未按规定佩戴自救器',
    handling: '批评教育，罚款200元',
    punishBasis: '《三违管理办法》第八条',
  },
  {
    type: '1',
    nature: '3',
    description: '顶板未经敲帮问顶即安排人员进入作业地点',
    handling: '停职检查，重新参加安全培训',
    punishBasis: '《三违管理办法》第五条',
  },
  {
    type: '2',
    nature: '1',
    description: '乘坐运行中的皮带输送机',
    handling: '罚款500元，参加三违帮教',
    punishBasis: '',
  },
]

/**
 * Spread into rows in the same way, but 17 days apart: 0, 17 and 34 days ago for the first team,
 * one day more for each team after it.
 */
export const accidents = [
  {
    type: '3',
    description: '辅助运输巷矿车在道岔处掉道，影响运输40分钟，无人员受伤',
    handling: '矿车已复轨，道岔尖轨更换，组织全队事故分析',
  },
  { type: '2', description: '采煤机截割部电机过热保护动作，停机2小时', handling: '清理冷却水路，更换过滤器，恢复生产' },
  {
    type: '1',
    description: '回风巷局部漏顶，长1.5米高0.8米，人员及时撤离',
    handling: '架棚支护并接顶，加密锚索，恢复通行',
  },
]
