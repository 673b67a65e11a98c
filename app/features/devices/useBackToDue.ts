import { moveOn } from '../../platform/navigator'
import { onBackPress } from '../../platform/page'

/** From what was checked the way back leads to what is to be checked, wherever the user came from. */
export const useBackToDue = () =>
  onBackPress(() => {
    moveOn('/pagesD/deviceManagement/deviceCheck/index')
    return true
  })
