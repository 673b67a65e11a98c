/*
 * Fills the tool tables with a small demo catalogue. toolsDemo walks the nested catalogue and
 * writes, level by level, a top category, the kinds below it and then the tools of each kind. Ids
 * and codes come from positions, so an entry keeps its id only as long as nothing is put in before
 * it.
 */
import { db } from '../../core/database'
import { two } from '../../core/dates'
import { toolCategories, tools } from './tables'

/** Name, model, unit. */
type Item = [string, string, string]

const catalogue: Record<string, Record<string, Item[]>> = {
  安全仪器: {
    气体检测: [
      ['多参数气体检测仪', 'CD4', '台'],
      ['甲烷检测报警仪', 'JCB4', '台'],
      ['一氧化碳检定器', 'CTH1000', '台'],
    ],
    自救通讯: [
      ['压缩氧自救器', 'ZYX45', '台'],
      ['本安型手机', 'KT179', '部'],
      ['矿灯', 'KL5LM(A)', '盏'],
    ],
  },
  作业工具: {
    支护工具: [
      ['锚杆钻机', 'MQT-130', '台'],
      ['扭矩扳手', '0-500N·m', '把'],
      ['锚索张拉机具', 'MQ22-300/63', '套'],
      ['敲帮问顶长柄工具', '2.5m', '把'],
    ],
    起重工具: [
      ['手拉葫芦', 'HS-3T×3m', '台'],
      ['液压千斤顶', 'QYL-20', '台'],
    ],
    检修工具: [
      ['活动扳手', '450mm', '把'],
      ['管钳', '600mm', '把'],
      ['大锤', '8磅', '把'],
      ['黄油枪', '600cc', '把'],
    ],
  },
  测量仪表: {
    电工仪表: [
      ['兆欧表', 'ZC25-4', '台'],
      ['本安型数字万用表', 'MY-64', '台'],
    ],
    测量器具: [
      ['激光指向仪', 'YBJ-500C', '台'],
      ['钢卷尺', '5m', '把'],
    ],
  },
}

export function toolsDemo(): void {
  Object.entries(catalogue).forEach(([label, kinds], t) => {
    const top = `tool-kind-${two(t + 1)}`
    db.insert(toolCategories).values({ id: top, label }).run()
    Object.entries(kinds).forEach(([label, items], k) => {
      const typeId = `${top}${two(k + 1)}`
      db.insert(toolCategories).values({ id: typeId, parentId: top, label }).run()
      db.insert(tools)
        .values(
          items.map(([name, specsModel, unit], index) => {
            // Group, kind and place, each counted from one: 锚索张拉机具 is third in the first kind of
            // the second group, hence GJ020103.
            const code = `GJ${two(t + 1)}${two(k + 1)}${two(index + 1)}`
            return { id: `tool-${code}`, typeId, code, name, specsModel, unit }
          }),
        )
        .run()
    })
  })
}
