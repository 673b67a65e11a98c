import { db } from '../../core/database'
import { pick } from '../../core/demo'
import { allOrgs } from '../directory/service'
import { teamCultures } from './tables'

const ideas = ['安全为天，质量为本', '团结一心，干在实处', '人人讲安全，个个会应急']
const goals = ['全年安全生产零事故，标准化验收一级', '月度计划完成率100%，材料消耗下降5%', '争创集团公司“五型”优秀班组']

export function teamLifeDemo(): void {
  db.insert(teamCultures)
    .values(
      allOrgs().map(({ id: orgId }, index) => ({ orgId, teamIdea: pick(ideas, index), teamGoal: pick(goals, index) })),
    )
    .run()
}
