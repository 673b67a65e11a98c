/*
 * Plans a 晚班 shift for 31 December, has a leader report a quality issue against that plan and lets
 * the worker submit his result at 02:00 on 1 January. The assessment of the 31st must then show
 * the issue without an exception, and that of the 1st must not show it.
 */
import { afterAll, expect, test, vi } from 'vitest'

const [day, next] = ['2026-12-31', '2027-01-01']
vi.useFakeTimers({ toFake: ['Date'], now: new Date(`${day}T12:00:00+08:00`) })
afterAll(() => void vi.useRealTimers())
/**
 * Imported dynamically, because static imports are hoisted and would load the server before the
 * clock is faked.
 */
const { everyDay, moveTo, planShifts, testServer } = await import('../../testing')
const { get } = await testServer()

test('what is put right in the night was done in that shift, and in time', async () => {
  planShifts('team-1-1', everyDay('晚班'), ['A1001'])
  const [plan] = await get('C1001', 'GET /Plan/findByOrgIdAndPlanStatusList', { statusList: '1,2,3' })
  await get('C1001', 'POST /QualityIssues/add', {
    ...{
      planId: plan!.id,
      type: '1',
      urgencyDegree: '2',
      checkLevel: '1',
      checkTime: day,
      description: '液压支架立柱漏液',
    },
    ...{ fileList: [], isRectify: 0, rectifyWayState: 2, rectifyLeaderId: 'user-A1001', rectifyHelperList: [] },
    ...{ teamRectifyPeriod: day, teamRectifyRequire: '更换密封' },
  })
  const [issue] = (await get('C1001', 'GET /QualityIssues/pageQuery')).content
  const task = (await get('A1001', 'GET /ProblemRectification/queryHelper', { status: 0 })).find(
    ({ problemId }) => problemId === issue!.id,
  )!
  moveTo(`${next}T02:00`)
  // By the calendar, 2027-01-01 is a day past the teamRectifyPeriod of 2026-12-31; the
  // expectations below hold only if the result counts for the 31st.
  await get('A1001', 'POST /QualityIssues/submitReview', {
    ...{ taskId: task.id, problemId: task.problemId, rectifyTime: next, rectifyResult: '已更换' },
    resultDes: '无遗留',
  })
  const on = async (assessDate: string) =>
    (
      await get('C1001', 'GET /DailyAssess/dailyAssessDetail', { membersId: 'user-A1001', assessDate })
    ).qualityIssuesFectify?.filter(({ description }) => description === '液压支架立柱漏液')
  expect(await on(day)).toMatchObject([{ exceptionFlag: 0 }])
  expect((await on(next)) ?? []).toEqual([])
})
