// @vitest-environment happy-dom
import { beforeAll, expect, test } from 'vitest'
import { Role } from '../../../contract/core/roles'
import { issueKinds } from '../../../contract/issues/kinds'
import { answerWith, nameTexts, open, record, startWholeApp, tap, type Fields } from '../../../tests/wholeApp'
import { back } from '../../platform/navigator'
import { top } from '../../testing'

// Each text, code and day is answered as the name of its field.
nameTexts()
const dictionary = '/DataDictType/findByDataDictTypeKey'
/**
 * These fields hold codes that a page turns into labels through a dictionary, unlike plain texts,
 * which are shown as they come.
 */
const codes = ['urgencyDegree', 'checkLevel', 'type', 'nature']
// Value and label are the same word, so a code answered as checkLevel is also shown as checkLevel.
// One list with all four serves whichever dictionary a page asks for. A coded field missing from
// the list would have no label to be found by.
answerWith(
  dictionary,
  codes.map(code => ({ value: code, label: code })),
)
/**
 * The place in this list decides the day a field gets, and rows() uses the same places to turn
 * days back into names. Both directions read this one list, so fields can be added or moved
 * without touching the expected texts.
 */
const days = ['checkDate', 'occurTime', 'accidentTime', 'rectifyPeriod', 'teamRectifyPeriod', 'rectifyTime']
/**
 * Place 0 gives 2026-03-01 and place 5 gives 2026-03-06. The fixed zero before the digit holds for
 * nine fields at most; a tenth would give 2026-03-010, which is no date.
 */
const dateOf = (place: number) => `2026-03-0${place + 1}`

/**
 * Sets fields in what the server answers for an issue of each kind. It is called with a few fields
 * at a time, twice here and once more in each round of the first test, so the expectations rest on
 * earlier fields staying as they were.
 */
function change(fields: Fields): void {
  // Both questions get the same fields, because a page about one issue loads it by findById, as
  // useIssue does, while a list takes its records from pageQuery.
  for (const { family } of Object.values(issueKinds))
    for (const question of ['findById', 'pageQuery']) record(`/${family}/${question}`, fields)
}
// These four stay the same for all rounds; later only client is changed.
change({ status: 1, isRectify: 0, rectifyWayState: 2, applyId: '' })
// Days have to be real dates to get through formatting, so they can't be answered as their own
// names. This builds checkDate as 2026-03-01, occurTime as 2026-03-02 and so on up to rectifyTime
// as 2026-03-06, each different, so that a page showing the wrong one is found out.
change(Object.fromEntries(days.map((day, place) => [day, dateOf(place)])))
// The app starts once and is shared by all tests below. The answers above are set while the file
// loads, which is before this hook runs, so the app finds them from its first question on.
beforeAll(startWholeApp)

/**
 * The start that +要求 and +说明 have in common. They differ only in the label of the last row, 整改要求
 * or 整改说明, while both show teamRectifyRequire.
 */
const allocation = '任务分配信息 整改途径：内部整改 负责人：rectifyLeaderName 协同人员：userName-jobNumber'
/**
 * Short words for whole sections in the table below. A key has to match a word of the table
 * entirely. The texts may contain blanks, as they are put in only after the lines of the table
 * have been split at blanks.
 */
const parts: Record<string, string> = {
  '+要求': `${allocation} 整改期限：teamRectifyPeriod 整改要求：teamRectifyRequire`,
  '+说明': `${allocation} 整改期限：teamRectifyPeriod 整改说明：teamRectifyRequire`,
  '+结果': '整改信息 整改时间：rectifyTime 整改方案：rectifyResult 图片',
}

/**
 * Reads the page on top as one line of text in the form the table uses: labels, values and
 * headings in the order of the document, with the known days replaced by the names of their
 * fields.
 */
function rows(): string {
  // One selector for all three elements keeps them in document order; three separate queries would
  // lose which value follows which label. Trimming leaves elements of mere white space empty, so
  // the next step can drop them.
  const found = [...top().querySelectorAll('main dt, main dd, main h3')].map(({ textContent }) => textContent!.trim())
  // A label 检查级别： and its value checkLevel are joined with a blank, which is then taken out after
  // the colon, giving 检查级别：checkLevel. If a value is empty it is dropped, and the label runs into
  // the next one, so the comparison fails visibly.
  const text = found.filter(Boolean).join(' ').replaceAll('： ', '：')
  // Turns 检查时间：2026-03-01 into 检查时间：checkDate. A day that belongs to none of the listed fields
  // stays as it is, which is why 2024-05-06 is written out in some lines of the table.
  return days.reduce((text, day, place) => text.replaceAll(dateOf(place), day), text)
}

/** The trees, the page there, and what it tells; after a star only where the district has given the order. */
const pages = `
B A/accident/detalis 所属计划：planName 事故类型：type 事故时间：accidentTime 事故班组：teamName 事故描述：reason 处理情况：disposeRes 图片
B A/accident/record type事故accidentTime 所属计划：planName 事故班组：teamName 内容描述：reason
A A/else/details 所属计划：planName 紧急程度：urgencyDegree 检查级别：checkLevel 检查时间：checkDate 问题描述：description *处理结果：dealResult *整改期限：rectifyPeriod *整改要求：rectifyRequire 图片 +要求 +结果
B A/else/details 所属计划：planName 紧急程度：urgencyDegree 检查级别：checkLevel 检查时间：checkDate 问题描述：description 处理结果：dealResult 图片 整改班组：teamName *整改期限：rectifyPeriod *整改要求：rectifyRequire +要求 +结果
C A/else/details 所属计划：planName 紧急程度：urgencyDegree 检查级别：checkLevel 检查时间：checkDate 问题描述：description 处理结果：dealResult *整改期限：rectifyPeriod *整改要求：rectifyRequire 图片 +要求 +结果
A A/else/record 所属计划：planName 检查级别：checkLevel 整改期限：teamRectifyPeriod
B A/else/record 所属计划：planName2024-05-06 紧急程度：urgencyDegree 检查时间：checkDate 整改班组：teamName
C A/else/record 所属计划：planName 紧急程度：urgencyDegree 检查级别：checkLevel 负责人：rectifyLeaderName 整改期限：teamRectifyPeriod
AC A/hiddenDanger/details 所属计划：planName 隐患类型：type 紧急程度：urgencyDegree 检查级别：checkLevel 检查时间：checkDate 隐患描述：description *整改期限：rectifyPeriod *整改要求：rectifyRequire 图片 +要求 +结果
B A/hiddenDanger/details 所属计划：planName 隐患类型：type 紧急程度：urgencyDegree 检查级别：checkLevel 检查时间：checkDate 整改班组：teamName 隐患描述：description *整改期限：rectifyPeriod *整改要求：rectifyRequire 图片 +要求 +结果
AC A/hiddenDanger/record 隐患问题2024-05-06 隐患类型：type 检查级别：checkLevel 隐患描述：description
B A/hiddenDanger/record type因素2024-05-06 所属计划：planName 检查时间：checkDate 隐患描述：description
AC A/quality/details 所属计划：planName 问题类型：type 检查级别：checkLevel 检查时间：checkDate 外部责任人：exDirectorName 内部责任人：userName-jobNumber 处理结果：dealResult 问题描述：description *整改期限：rectifyPeriod *整改要求：rectifyRequire 图片 +说明 +结果
B A/quality/details 所属计划：planName 问题类型：type 检查级别：checkLevel 检查时间：checkDate 外部责任人：exDirectorName 内部责任人：userName-jobNumber 处理结果：dealResult 问题描述：description 整改班组：teamName *整改期限：rectifyPeriod *整改要求：rectifyRequire 图片 +说明 +结果
A A/quality/record 所属计划：planName 问题类型：type 内部责任人：userName-jobNumber 整改期限：teamRectifyPeriod
B A/quality/record type因素2024-05-06 所属计划：planName 紧急程度：urgencyDegree 检查时间：checkDate
C A/quality/record 所属计划：planName 问题类型：type 内部责任人：userName-jobNumber 整改人员：rectifyUserName 整改期限：teamRectifyPeriod
AC A/standard/details 所属计划：planName 紧急程度：urgencyDegree 检查级别：checkLevel 检查时间：checkDate 问题描述：description 处理结果：dealResult *整改期限：rectifyPeriod *整改要求：rectifyRequire 图片 +要求 +结果
B A/standard/details 所属计划：planName 紧急程度：urgencyDegree 检查级别：checkLevel 检查时间：checkDate 问题描述：description 处理结果：dealResult 图片 整改班组：teamName *整改期限：rectifyPeriod *整改要求：rectifyRequire +要求 +结果
A A/standard/record 所属计划：planName 检查级别：checkLevel 整改期限：teamRectifyPeriod
B A/standard/record 所属计划：planName2024-05-06 紧急程度：urgencyDegree 检查时间：checkDate 整改班组：teamName
C A/standard/record 所属计划：planName 紧急程度：urgencyDegree 检查级别：checkLevel 负责人：rectifyLeaderName 整改期限：teamRectifyPeriod
B A/threeDisobeying/details 所属计划：planName 三违性质：nature 三违类型：type 检查级别：checkLevel 检查时间：occurTime 违规班组：teamName 违规人员：userNames 三违描述：description 处理结果：disposeResult 处罚依据：punishBasis 图片
B A/threeDisobeying/record type2024-05-06 所属计划：planName 三违性质：nature 违规班组：teamName 违规人员：userNames
A B/check/elseRectification 所属计划：planName 紧急程度：urgencyDegree 检查级别：checkLevel 检查时间：checkDate 问题描述：description 图片 整改要求：rectifyRequire +说明 +结果
CB B/check/elseRectification 所属计划：planName 紧急程度：urgencyDegree 检查级别：checkLevel 检查时间：checkDate 问题描述：description 图片 *整改要求：rectifyRequire +说明 +结果
A B/check/hiddenRectification 所属计划：planName 隐患类型：type 紧急程度：urgencyDegree 检查级别：checkLevel 检查时间：checkDate 隐患描述：description 图片 整改要求：rectifyRequire +说明 +结果
CB B/check/hiddenRectification 所属计划：planName 隐患类型：type 紧急程度：urgencyDegree 检查级别：checkLevel 检查时间：checkDate 隐患描述：description 图片 *整改要求：rectifyRequire +说明 +结果
A B/check/qualityRectification 所属计划：planName 问题类型：type 紧急程度：urgencyDegree 检查级别：checkLevel 检查时间：checkDate 内部责任人：userName-jobNumber 问题描述：description 图片 整改要求：rectifyRequire +说明 +结果
B B/check/qualityRectification 所属计划：planName 问题类型：type 紧急程度：urgencyDegree 检查级别：checkLevel 检查时间：checkDate 内部责任人：userName-jobNumber 问题描述：description 图片 *整改要求：rectifyRequire +说明 +结果
C B/check/qualityRectification 所属计划：planName 问题类型：type 紧急程度：urgencyDegree 检查级别：checkLevel 检查时间：checkDate 内部责任人：userName-jobNumber 问题描述：description *整改要求：rectifyRequire 图片 +说明 +结果
A B/check/standardRectification 所属计划：planName 紧急程度：urgencyDegree 检查级别：checkLevel 检查时间：checkDate 问题描述：description 图片 整改要求：rectifyRequire +说明 +结果
CB B/check/standardRectification 所属计划：planName 紧急程度：urgencyDegree 检查级别：checkLevel 检查时间：checkDate 问题描述：description 图片 *整改期限：rectifyPeriod *整改要求：rectifyRequire +说明 +结果
ACB B/myCreation/else/detail 所属计划：planName 紧急程度：urgencyDegree 检查级别：checkLevel 检查时间：checkDate 问题描述：description 图片 整改要求：rectifyRequire +说明 +结果
ACB B/myCreation/hidden/detail 所属计划：planName 隐患类型：type 紧急程度：urgencyDegree 检查级别：checkLevel 检查时间：checkDate 隐患描述：description 图片 整改要求：rectifyRequire +说明 +结果
ACB B/myCreation/quality/detail 所属计划：planName 问题类型：type 紧急程度：urgencyDegree 检查级别：checkLevel 检查时间：checkDate 内部责任人：userName-jobNumber 问题描述：description 图片 整改要求：rectifyRequire +说明 +结果
A B/myCreation/standard/detail 所属计划：planName 紧急程度：urgencyDegree 检查级别：checkLevel 检查时间：checkDate 问题描述：description 图片 *整改期限：rectifyPeriod 整改要求：rectifyRequire +说明 +结果
B B/myCreation/standard/detail 所属计划：planName 紧急程度：urgencyDegree 检查级别：checkLevel 检查时间：checkDate 问题描述：description 图片 整改要求：rectifyRequire +说明 +结果
C B/myCreation/standard/detail 所属计划：planName 紧急程度：urgencyDegree 检查级别：checkLevel 检查时间：checkDate 问题描述：description 图片 *整改要求：rectifyRequire +说明 +结果
AB B/task/elseProblem/elseAssign 所属计划：planName 紧急程度：urgencyDegree 检查级别：checkLevel 检查时间：checkDate 整改班组：teamName 整改期限：rectifyPeriod 问题描述：description 整改说明：rectifyRequire 图片
C B/task/elseProblem/elseAssign 所属计划：planName 紧急程度：urgencyDegree 检查级别：checkLevel 检查时间：checkDate *整改班组：teamName *整改期限：rectifyPeriod 问题描述：description *整改说明：rectifyRequire 图片
A B/task/elseProblem/elseProblem 所属计划：planName 紧急程度：urgencyDegree 检查级别：checkLevel 检查时间：checkDate 整改班组：teamName *整改期限：rectifyPeriod 问题描述：description 图片 *整改说明：rectifyRequire +要求
B B/task/elseProblem/elseProblem 所属计划：planName 紧急程度：urgencyDegree 检查级别：checkLevel 检查时间：checkDate 整改班组：teamName 整改期限：teamRectifyPeriod 问题描述：description 图片 整改说明：rectifyRequire +要求
C B/task/elseProblem/elseProblem 所属计划：planName 紧急程度：urgencyDegree 检查级别：checkLevel 检查时间：checkDate 整改班组：teamName 整改期限：rectifyPeriod 问题描述：description 图片 整改说明：rectifyRequire +要求
AB B/task/hiddenProblem/hiddenAssign 所属计划：planName 隐患类型：type 紧急程度：urgencyDegree 检查级别：checkLevel 检查时间：checkDate 整改班组：teamName 整改期限：rectifyPeriod 隐患描述：description 整改说明：rectifyRequire 图片
C B/task/hiddenProblem/hiddenAssign 所属计划：planName 隐患类型：type 紧急程度：urgencyDegree 检查级别：checkLevel 检查时间：checkDate *整改班组：teamName *整改期限：rectifyPeriod 隐患描述：description *整改说明：rectifyRequire 图片
AC B/task/hiddenProblem/hiddenProblem 所属计划：planName 问题类型：type 紧急程度：urgencyDegree 检查级别：checkLevel 检查时间：checkDate *整改班组：teamName *整改期限：rectifyPeriod 问题描述：description *整改说明：rectifyRequire 图片 +要求
B B/task/hiddenProblem/hiddenProblem 所属计划：planName 问题类型：type 紧急程度：urgencyDegree 检查级别：checkLevel 检查时间：checkDate 整改班组：teamName 整改期限：teamRectifyPeriod 问题描述：description 图片 整改说明：rectifyRequire +要求
AB B/task/qualityProblem/qualityAssign 所属计划：planName 问题类型：type 检查级别：checkLevel 检查时间：checkDate 整改班组：teamName 整改期限：rectifyPeriod 问题描述：description 整改说明：rectifyRequire 图片
C B/task/qualityProblem/qualityAssign 所属计划：planName 问题类型：type 检查级别：checkLevel 检查时间：checkDate *整改班组：teamName *整改期限：rectifyPeriod 问题描述：description *整改说明：rectifyRequire 图片
A B/task/qualityProblem/qualityProblem 所属计划：planName 问题类型：type 紧急程度：urgencyDegree 检查级别：checkLevel 检查时间：checkDate 整改班组：teamName *整改期限：rectifyPeriod 问题描述：description *整改说明：rectifyRequire 图片 +要求
B B/task/qualityProblem/qualityProblem 所属计划：planName 问题类型：type 紧急程度：urgencyDegree 检查级别：checkLevel 检查时间：checkDate 整改班组：teamName 整改期限：teamRectifyPeriod 问题描述：description 图片 整改说明：rectifyRequire +要求
C B/task/qualityProblem/qualityProblem 所属计划：planName 问题类型：type 紧急程度：urgencyDegree 检查级别：checkLevel 检查时间：checkDate 整改班组：teamName 整改期限：teamRectifyPeriod 问题描述：description 整改说明：rectifyRequire 图片 +要求
AB B/task/standardProblem/standardAssign 所属计划：planName 紧急程度：urgencyDegree 检查级别：checkLevel 检查时间：checkDate 整改班组：teamName 整改期限：rectifyPeriod 问题描述：description 整改说明：rectifyRequire 图片
C B/task/standardProblem/standardAssign 所属计划：planName 紧急程度：urgencyDegree 检查级别：checkLevel 检查时间：checkDate *整改班组：teamName *整改期限：rectifyPeriod 问题描述：description *整改说明：rectifyRequire 图片
AB B/task/standardProblem/standardProblem 所属计划：planName 紧急程度：urgencyDegree 检查级别：checkLevel 检查时间：checkDate 整改班组：teamName 整改期限：teamRectifyPeriod 问题描述：description 图片 整改说明：rectifyRequire +要求
C B/task/standardProblem/standardProblem 所属计划：planName 紧急程度：urgencyDegree 检查级别：checkLevel 检查时间：checkDate 整改班组：teamName *整改期限：teamRectifyPeriod 问题描述：description 图片 *整改说明：rectifyRequire +要求
`

// Each line becomes one test: the first word holds the letters of the trees, the second the path,
// and the others are the rows in the order expected. Since blanks separate the words, a row must
// not contain one. Trimming first removes the line breaks at both ends, which would otherwise make
// tests out of empty lines.
test.each(
  pages
    .trim()
    .split('\n')
    .map(line => line.split(' ')),
)('in %s %s tells all of an issue that belongs there', async (trees, path, ...told) => {
  // Goes through the letters one by one, so ACB means trees A, C and B. With two clients each,
  // that line opens its page six times within a single test.
  for (const tree of trees!)
    for (const client of [Role.district, Role.leader]) {
      // This has to come before the page is opened, because the page loads its issue then. The
      // client is the only thing that differs between the two rounds of a tree.
      change({ client })
      // Tree C spells its folders with an s: A/quality/details is /pagesA/vpageA/quality/details
      // in tree A, but /pagesC/vpagesA/quality/details in tree C. All pages get the same three
      // parameters, whichever of them they read.
      await open(`/pages${tree}/vpage${tree === 'C' ? 's' : ''}${path}`, { id: '7', problemId: '4', sourceId: '4' })
      // For a leader the rows with a star must be missing, not just empty. On A/else/details of
      // tree A that takes away 处理结果, 整改期限 and 整改要求.
      const expected = told.filter(row => client === Role.district || !row.startsWith('*'))
      // A word such as +结果 is replaced by its whole section; any other loses its star, so
      // *整改期限：rectifyPeriod becomes 整改期限：rectifyPeriod. The lines are compared whole, so an extra
      // row, a missing one or a different order fails.
      expect(rows()).toBe(expected.map(row => parts[row] ?? row.replace('*', '')).join(' '))
      // Leaves the page again, as all rounds share one app and the opened pages would otherwise
      // pile up in it.
      back()
    }
})

// Walks through the kinds on a single page and compares the rows seen under each of them.
test('the overview of a year tells of each kind what its records have', async () => {
  await open('/pagesC/vpagesA/secondaryPage/siteSafety/index')
  const told: string[] = []
  // The kinds come in the order in which issueKinds declares them, and the expected list below
  // follows that order, one text per kind.
  for (const { name } of Object.values(issueKinds)) {
    // The count belongs to the text that is tapped, so this also requires the page to show one
    // record for the kind.
    await tap(`${name}(1)`)
    // The rows are read before the next tap replaces them. createdTime is not among the days
    // above, so rows() leaves its full time alone, and it gets its name here.
    told.push(rows().replace('2024-05-06 07:08:09', 'createdTime'))
  }
  // Comparing all texts at the end lets a failure show every kind side by side. Where the others
  // tell the plan, the fifth names the persons, and the sixth takes its description from reason.
  expect(told).toEqual([
    '隐患描述：description 隐患类型：type 所属计划：planName 提交时间：createdTime',
    '问题描述：description 问题类型：type 所属计划：planName 提交时间：createdTime',
    '问题描述：description 紧急程度：urgencyDegree 所属计划：planName 提交时间：createdTime',
    '问题描述：description 紧急程度：urgencyDegree 所属计划：planName 提交时间：createdTime',
    '三违描述：description 三违类型：type 违规人员：userNames 提交时间：createdTime',
    '事故描述：reason 事故类型：type 所属计划：planName 提交时间：createdTime',
  ])
})
