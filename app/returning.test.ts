// @vitest-environment happy-dom
import { beforeAll, expect, test } from 'vitest'
import { open, startWholeApp } from '../tests/wholeApp'
import { pressBack, relaunch } from './platform/navigator'
import { stack, type Query } from './platform/stack'
import { soon } from './testing'

beforeAll(startWholeApp)

const machines = '/pagesD/deviceManagement'
const study = '/pagesD/qualityImprovement'

// `leads` is the page expected on top after going back. The same details page stands here twice:
// with `type` it leads to its list, without a query to '/start'.
test.each<[page: string, leads: string, query?: Query]>([
  [`${machines}/equipmentArchives/details`, `${machines}/equipmentArchives/index`, { type: 'true' }],
  [`${machines}/equipmentArchives/details`, '/start'],
  [`${machines}/checkSummary`, `${machines}/deviceCheck/index`],
  [`${machines}/checkRecord/index`, `${machines}/deviceCheck/index`],
  [`${machines}/amountSummary/details`, `${machines}/amountSummary/index`],
  [`${machines}/deviceReplace/addMaterials`, `${machines}/deviceReplace/index`],
  [`${study}/foreman/courseManagementDetails`, `${study}/foreman/courseManagement`],
  [`${study}/foreman/courseManagement`, `${study}/foreman/index`],
  [`${study}/person/courseManagement`, '/start'],
  [`${study}/person/courseStudy`, `${study}/person/index`],
  [`${study}/person/index`, '/pagesC/vpage/application/index'],
])('the way back from %s leads to %s', async (page, leads, query) => {
  await open(page, query)
  pressBack()
  // Going back may take a while, so the top of the stack is looked at until it fits. Only the path
  // is compared, not the query.
  await soon(() => expect(stack.at(-1)!.page.path).toBe(leads))
  // The app is started once for all rows, so each row has to put the stack back to '/start'.
  // Otherwise the pages it leaves behind would lie under those of the next row.
  relaunch('/start')
})
