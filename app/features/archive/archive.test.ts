// @vitest-environment happy-dom
import { beforeAll, expect, test } from 'vitest'
import { answers, seen, show, startPlaces } from '../../components/testing'
import DeviceDetail from './DeviceDetail.vue'

beforeAll(() => startPlaces())

test('a device belongs to a district and to a team', async () => {
  // The ids are the very names that the page is expected to show.
  answers['/Device/find'] = { orgId: '采煤队', teamId: '早班', infoFileList: [], caseFileList: [] }
  // Echoes the id as the label, so each name that is seen proves which id was looked up for that
  // row.
  answers['/Org/findById'] = ({ id }: { id: string }) => ({ id, label: id })
  await show(DeviceDetail, {}, { query: { id: '7' } })
  expect(seen()).toContain('所属组织 采煤队')
  expect(seen()).toContain('所属班组 早班')
})
