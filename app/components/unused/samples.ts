import { success } from '../../platform/feedback'

/** What the cards show that know no more of an item than its name or its video. */
export const sampleTeam = '综采一队生产一班'
export const sampleDay = '2021-11-12'

/** `isSc`: collected. `isZan`: liked. */
export const sampleSkills = Array.from({ length: 6 }, (_, index) => ({
  stitle: '综采工作面过断层期间顶板支护安全技术交底',
  sgroup: sampleTeam,
  sdate: sampleDay,
  isSc: index === 0,
  isZan: index === 1,
}))

/** What a card in a collection offers when it is swiped aside. */
export const sampleOptions = [{ text: '取消置顶', tone: 'blue' }, { text: '取消收藏' }] as const
export const tellChosen = ({ text }: { text: string }) => success(`点击了右侧 ${text}按钮`)
