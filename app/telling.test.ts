// @vitest-environment happy-dom
import { beforeAll, test } from 'vitest'
import { endpoints } from '../contract/endpoints'
import { readsAsKept } from '../tests/texts'
import { nameTexts, open, record, startWholeApp, type Fields } from '../tests/wholeApp'
import { back } from './platform/navigator'
import { top } from './testing'

// Each text and each amount is answered as the name of its field, so that one in the place of another shows.
nameTexts()
// The attendance type gets the id that the leave record refers to, so that a lookup of one by the
// other finds a match.
record('/bAttendanceType/query', { id: record('/LeaveDetail/findById').leaveTypeId })
/**
 * The place in this list is the number shown minus 9000: the first name is 9000, the second 9001.
 * `told` turns them back, which works for up to a thousand names, as it looks for a 9 with three
 * digits after it.
 */
const amounts: string[] = []
/**
 * Changes the value in place and goes down into nested objects and arrays; null counts as empty.
 * `push` returns the new length, so the third key found gets 9000 + 3 - 1 = 9002 and is read back
 * from `amounts[2]`.
 */
function nameAmounts(value: unknown): void {
  for (const [key, field] of Object.entries(value ?? {})) {
    // Only numbers whose key ends in one of these words are replaced. Others, such as `status` or
    // `id`, keep their value, because pages choose by them what to show.
    if (typeof field === 'number' && /(num|number|hours|score|price|weight|quota|days|quantity|person)$/i.test(key))
      (value as Fields)[key] = 9000 + amounts.push(key) - 1
    else if (typeof field === 'object') nameAmounts(field)
  }
}
const lists = Object.keys(endpoints).filter(name => name.startsWith('GET '))
for (const name of lists)
  try {
    // Without its first four characters, `GET /Assess/query` is the path under which the answer is
    // recorded.
    nameAmounts(record(name.slice(4)))
  } catch {
    // An answer without fields.
  }
// The code above runs while the module loads, so the names are in place before the app starts.
beforeAll(startWholeApp)

/** All that the page tells, each piece of text on its own line. */
function told(): string {
  // Walks text nodes only: what stands in attributes, such as `alt` or a placeholder, is not part
  // of the result.
  const texts = document.createTreeWalker(top().querySelector('main')!, NodeFilter.SHOW_TEXT)
  const pieces: string[] = []
  while (texts.nextNode()) pieces.push(texts.currentNode.textContent!.replace(/\s+/g, ' ').trim())
  return pieces
    .filter(Boolean)
    .join('\n')
    .replace(/9\d{3}/g, number => amounts[Number(number) - 9000] ?? number)
}

/** The trees, and the page there. */
const pages = `
AC A/changeShifts/taskContentdetails
AC A/changeShifts/viewdetails
AC A/leave/leave
AC A/materialReturn/index
C A/materialReturn/record
AC A/materialTransfer/index
C A/materialTransfer/record
AC A/materialwarehousing/index
C A/materialwarehousing/record
C A/monthlyAssessment/monthlyAssessmentDetail
B A/personSchedu/selectPersonAll
C A/personSchedu/selectPersonAll
B A/plan/detail
B A/plan/index
B A/plan/records
C A/renwu/index
B A/salary/detail
B A/salary/index
C A/salary/index
B A/salary/weekindex
B A/secondaryPage/assessmenToday/index
AB A/secondaryPage/assessmenToday/weekindex
CB A/signIn/edit
C A/task/assigned/detail
C A/task/assigned/index
C A/task/index
C A/task/records
AC A/task/splan
C A/task/wait/detail
C A/task/wait/index
AB B/check/leaveApplication
C B/check/leaveApplication
AC B/check/materialReturn
B B/check/materialReturn
A B/check/materialTransfer
B B/check/materialTransfer
C B/check/materialTransfer
AC B/check/materialWarehousing
B B/check/materialWarehousing
AB B/check/overtimeApproval
C B/check/overtimeApproval
ACB B/myCreation/leave/detail
AC B/myCreation/materialReturn/detail
B B/myCreation/materialReturn/detail
ACB B/myCreation/materialReturn/handle
AC B/myCreation/materialTransfer/detail
B B/myCreation/materialTransfer/detail
ACB B/myCreation/materialTransfer/handle
AC B/myCreation/materialWarehousing/detail
B B/myCreation/materialWarehousing/detail
ACB B/myCreation/materialWarehousing/handle
ACB B/myCreation/overtime/detail
ACB B/task/assessmentMonthly/monthlyAssessment
ACB B/task/assessmentToday/assessmentToday
ACB B/task/assessmentToday/assessmentTodayDetail
A B/task/dailyTask/detail
C B/task/dailyTask/detail
AC B/task/dailyTask/gohandle
B B/task/handover/detail
AC B/task/material/consumption
ACB B/task/standard/detail
AC D/assessment/details/dailyDetail
AC D/assessment/details/monthlyDetail
A D/assessment/details/myDailyAssessment
C D/assessment/details/myDailyAssessment
AC D/assessment/details/myDailyAssessmentDetail
A D/assessment/details/myMonthlyAssessment
C D/assessment/details/myMonthlyAssessment
AC D/assessment/details/newDailyDetail
AC D/assessment/details/newMonthlyDetail
AC D/assessment/myAssessment
C D/attendance/attendanceDetails
C D/attendance/overtimeHours
`

// Each letter before the path makes a case of its own: `AC A/leave/leave` is tested once in tree A
// and once in tree C.
test.each(
  pages
    .trim()
    .split('\n')
    .map(line => line.split(' ') as [string, string])
    .flatMap(([trees, path]) => [...trees].map(tree => [tree, path] as const)),
)('in %s %s tells what belongs there', async (tree, path) => {
  localStorage.authType = { A: '1', C: '2', B: '3' }[tree]
  const query = { id: '7', taskId: '8', sourceId: '4', date: '2026-03-05', assessDate: '2026-03-05' }
  // Only tree C has an s in its second folder: `A/leave/leave` becomes
  // `/pagesA/vpageA/leave/leave` in A and `/pagesC/vpagesA/leave/leave` in C. The role above is
  // set before the page opens.
  await open(`/pages${tree}/vpage${tree === 'C' ? 's' : ''}${path}`, query)
  await readsAsKept(told)
  back()
})
