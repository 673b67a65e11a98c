/*
 * Fills the tables with units, people and dictionary entries for a demo. Units and people are
 * collected in two lists on a walk through the districts, and written only at the end. Ids, job
 * numbers and names follow from the position in that walk, so a change of the order gives other
 * people to the tests that name them.
 */
import { digest } from '../../../contract/account/digest'
import { Role } from '../../../contract/core/roles'
import { db } from '../../core/database'
import { two } from '../../core/dates'
import { pick } from '../../core/demo'
import { hashPasswordNow } from '../../core/passwords'
import { settings } from '../../core/settings'
import { dictionaries } from './dictionaries'
import { dictItems, orgs, users } from './tables'

/** Each district with its teams. The demo accounts work in the first. */
const districts: [string, string[]][] = [
  ['综采一队', ['综采一队生产一班', '综采一队生产二班', '综采一队检修班']],
  ['掘进二队', ['掘进二队掘进一班', '掘进二队掘进二班', '掘进二队支护班']],
  ['机电队', ['机电队井下维护班', '机电队地面检修班']],
  ['通风队', ['通风队测风防尘班', '通风队瓦斯检查班']],
  ['运输队', ['运输队皮带运输班', '运输队辅助运输班']],
]

/**
 * Spreading the string makes each character a surname of its own.
 */
const surnames = [
  ...'王李张刘陈杨赵黄周吴徐孙马胡朱郭何高林罗郑梁谢宋唐许韩冯邓曹彭曾肖田董袁潘于蒋蔡余杜叶程苏魏吕丁任沈姚卢姜崔钟谭陆汪范金石廖贾夏韦付方白邹孟熊秦邱江尹薛闫段雷侯龙史陶黎贺顾毛郝龚邵万钱严覃武戴莫孔向汤',
]
/**
 * Order and length both count. The first leader, C1001, has index 2 and gets surname 14 and given
 * name 22, counted from 0, which the test of the visits expects. After 25 people, the length of
 * this list, `nameOf` moves on by one.
 */
const givenNames = [
  '建国',
  '志强',
  '海涛',
  '文斌',
  '永红',
  '晓东',
  '立军',
  '国庆',
  '宏伟',
  '春生',
  '振华',
  '玉林',
  '小龙',
  '德胜',
  '卫东',
  '俊峰',
  '建平',
  '新民',
  '长江',
  '金山',
  '学文',
  '铁柱',
  '庆丰',
  '明亮',
  '继业',
]
const mottos = ['安全第一，平安回家', '干一行，爱一行，精一行', '今天的隐患，就是明天的事故', '按章作业，从我做起', '']

/** Names of every length, so that lists show what they do with long ones. */
const nameOf = (index: number) =>
  index % 41 === 17
    ? '欧阳振国'
    : index % 67 === 29
      ? '买买提·吐尔逊'
      : pick(surnames, index * 7) + pick(givenNames, index * 11 + Math.floor(index / 25))

export function directoryDemo(): void {
  const units: (typeof orgs.$inferInsert)[] = [{ id: 'center', label: '生产中心', organizationLevel: '中心' }]
  const people: (typeof users.$inferInsert)[] = []
  // Hashed once, outside of `hire`, and shared by all accounts.
  const password = hashPasswordNow(digest(settings.demoPassword))
  const numbers = { [Role.member]: 1000, [Role.leader]: 1000, [Role.district]: 1000 }
  const letters = { [Role.member]: 'A', [Role.leader]: 'C', [Role.district]: 'B' }

  // Has to run in the order of the walk, since `people.length` is the index behind names, phone
  // numbers and birthdays.
  const hire = (orgId: string, role: Role) => {
    const index = people.length
    // Counted up before use, so the first member is A1001.
    const jobNumber = `${letters[role]}${++numbers[role]}`
    people.push({
      id: `user-${jobNumber}`,
      name: nameOf(index),
      jobNumber,
      role,
      orgId,
      password,
      contactInfo: `138${10000000 + index * 37}`,
      signature: pick(mottos, index),
      gender: index % 9 === 4 ? '2' : '1',
      post: { [Role.member]: pick(['4', '5', '6', '7'], index), [Role.leader]: '3', [Role.district]: '1' }[role],
      birthDate: `${1968 + (index % 33)}-${two(1 + (index % 12))}-${two(1 + (index % 28))}`,
    })
  }

  districts.forEach(([district, teams], d) => {
    const districtId = `district-${d + 1}`
    units.push({ id: districtId, label: district, parentId: 'center', organizationLevel: '车间', sort: d })
    hire(districtId, Role.district)
    hire(districtId, Role.district)
    // The first team gets 9 members, A1001 to A1009, the second 10 and the third 11, each after
    // its leader.
    teams.forEach((team, t) => {
      const teamId = `team-${d + 1}-${t + 1}`
      units.push({ id: teamId, label: team, parentId: districtId, organizationLevel: '班组', sort: t })
      hire(teamId, Role.leader)
      for (let member = 0; member < 9 + ((d + t) % 3); member++) hire(teamId, Role.member)
    })
  })

  db.insert(orgs).values(units).run()
  db.insert(users).values(people).run()
  // Values count from 1, `sort` from 0. Only the id loses signs such as the space in
  // 'sys_Innovation_ category'; `dictKey` keeps it.
  db.insert(dictItems)
    .values(
      Object.entries(dictionaries).flatMap(([dictKey, labels]) =>
        labels.map((label, sort) => ({
          id: `dict-${dictKey.replace(/\W/g, '')}-${sort + 1}`,
          dictKey,
          value: String(sort + 1),
          label,
          sort,
        })),
      ),
    )
    .run()
}
