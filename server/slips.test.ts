import { expect, test } from 'vitest'
import { isShift } from '../contract/scheduling/shifts'
import { today } from './core/dates'
import { testServer } from './testing'

const { get } = await testServer()

/** What people pass on: sent with a slip, then put right by the same person. */
interface Slip {
  slip(): Promise<unknown>
  /** Everything here has to be taken. */
  putRight(): Promise<unknown>
  /** What the other side sees in the end. */
  seen(): Promise<unknown>
  shows: unknown
}

const shiftOf = async (orgId: string) =>
  (await get('C1001', 'GET /TaskHandover/findClassByOrgIdAndDate', { orgId, date: today() })).find(({ shiftType }) =>
    isShift(shiftType),
  )!.shiftType

const handOver = async (changes: object) =>
  get('C1001', 'POST /TaskHandover/add', {
    planId: (await get('C1001', 'GET /Plan/findByOrgIdAndPlanStatusList', { statusList: '1', orgId: 'team-1-1' }))[0]!
      .id,
    ...{ onDutyDate: today(), onDutyClass: await shiftOf('team-1-1') },
    ...{ nextShiftDate: today(), nextShiftClass: await shiftOf('team-1-2'), nextShiftTeamId: 'team-1-2' },
    taskList: [{ body: '割煤', unit: '刀', taskNum: 6, completedNum: 5, taskStatus: 1 }],
    ...{ toolList: [], description: '注意机尾淋水', ...changes },
  })

const slips: Record<string, Slip> = {
  'a shift that was handed over to somebody else': {
    slip: () => handOver({ nextShiftDirectorId: 'user-A1012' }),
    putRight: () => handOver({ nextShiftDirectorId: 'user-C1002' }),
    async seen() {
      const waiting = { nextShiftDirectorId: 'me', taskStatus: 0 }
      return (await get('C1002', 'GET /TaskHandover/queryMin', waiting))[0]
    },
    shows: { createdBy: 'user-C1001', onDutyDate: today() },
  },
}

test.each(Object.entries(slips))('put right: %s', async (_, { slip, putRight, seen, shows }) => {
  await slip()
  await putRight()
  expect(await seen()).toMatchObject(shows as object)
})
