/** Whom the pages name that show members how scheduling looks. */
export const people = ['甲', '乙', '丙', '丁', '戊', '己', '庚'].map((letter, index) => ({
  id: String(index),
  jobNumber: `S100${index + 1}`,
  name: `示例人员${letter}`,
}))

/** What can be set in each shift system. */
export const systems = [
  { label: '正常班', shifts: ['正常班', '休息'] },
  { label: '两班制', shifts: ['上午班', '下午班', '休息'] },
  { label: '三班制', shifts: ['早班', '中班', '夜班', '休息'] },
].map((system, value) => ({ ...system, value }))

export const weekdays = [...'一二三四五六日'].map((sweek, index) => ({ sweek, sday: `2026-06-0${index + 1}` }))
