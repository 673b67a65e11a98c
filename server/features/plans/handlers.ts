import { plans as endpoints } from '../../../contract/plans/endpoints'
import { refuse } from '../../core/refusal'
import type { Handlers } from '../../core/session'

/** Until the rules behind them are there. */
export const plansHandlers = Object.fromEntries(Object.keys(endpoints).map(name => [name, () => refuse('该功能尚未开通')])) as unknown as Handlers<typeof endpoints>
