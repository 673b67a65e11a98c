import type { Static } from '../../../contract/core/schema'
import type { HandledItem } from '../../../contract/devices/endpoints'
import { now } from '../../core/dates'
import { must } from '../../core/refusal'
import { findRow } from '../../core/rows'
import type { Me } from '../../core/session'
import { usersOf } from '../directory/service'
import { handleFaults, type Handling } from './faults'
import { devices, spotChecks } from './tables'

/** What was put right, out of all items that a page sends back. Some pages know only the name of who did it. */
export function handleItems(checkId: string, items: Static<typeof HandledItem>[], me: Me): void {
  const check = must(findRow(spotChecks, checkId), '点检记录不存在')
  const team = usersOf([findRow(devices, check.deviceId)!.teamId])
  const handlings = items
    .filter(({ isHandle }) => isHandle === 1)
    .map(({ id, handleBy, handleByName = '', handleTime = now(), handleResult = '', handleImgList = [] }): Handling => {
      const by = handleBy ?? team.find(({ name }) => name === handleByName)?.id
      return { id, handleBy: by, handleByName, handleTime, handleResult, handleImgList }
    })
  handleFaults(check, handlings, me)
}
