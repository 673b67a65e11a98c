import { expect, test } from 'vitest'
import { testServer } from '../../testing'
const { get, call } = await testServer()
test('smoke', async () => {
  await get('A1001', 'POST /HiddenDangerRecord/add', { description: 'x', checkLevel: '1', type: '2', checkDate: Date.now(), urgencyDegree: '', rectifyWayState: 2, rectifyLeaderId: '', rectifyHelperList: [], teamRectifyPeriod: Date.now(), teamRectifyRequire: '', planId: '', planName: '', fileList: [] })
  console.log(await call('C1001', 'GET /ProblemRectification/queryHelper', { status: 0 }), JSON.stringify(await call('C1001', 'GET /HiddenDangerRecord/pageQuery', {})))
  console.log(await call('C1001', 'GET /InspectionScreen/countInspection', { countType: 1 }))
  expect(1).toBe(1)
})
