import { shallowRef, type Ref } from 'vue'
import { toMap } from '../../../contract/core/enum'
import { Role } from '../../../contract/core/roles'
import { begunPlans } from '../../../contract/core/taskModel'
import type { PlanChoice } from '../../../contract/plans/endpoints'
import { $api } from '../../core/api'
import { useDict } from '../../core/dict'
import { fdict } from '../../core/filters'
import { getOrgId } from '../../core/session'
import { usePage } from '../../platform/page'

export type Lookups = ReturnType<typeof useLookups>

/** What the codes and ids of records stand for. Each is asked for when a row first needs it, and filled in when it comes. */
export function useLookups() {
  const { role } = usePage()
  const known = new Map<string, Ref<Record<string, string>>>()
  const names = (key: string, load: () => Ref<Record<string, string>>) => {
    if (!known.has(key)) known.set(key, load())
    return known.get(key)!.value
  }
  return {
    label: (dict: string, code?: string | null) => fdict(code, names(dict, () => useDict(dict))),
    listedPlan: (id?: string) => fdict(id, names('plans', () => planNames(listOf(role)))),
    plan: (id?: string) => id ? names(id, () => planNames($api.get('/Plan/findById', { id }).then(({ code, data }) => ({ code, data: [data] }))))[id] : undefined,
  }
}

const listOf = (role: Role) => ({
  [Role.district]: () => $api.get('/Plan/query', { orgId: getOrgId(), planStatusList: begunPlans }),
  [Role.leader]: () => $api.get('/Plan/teamQueryPlan', { orgId: getOrgId(), planStatusList: begunPlans }),
  [Role.member]: () => $api.get('/Plan/teamQueryPlan', { orgId: getOrgId() }),
})[role]()

function planNames(request: Promise<{ code: number, data: Pick<PlanChoice, 'id' | 'planName'>[] }>): Ref<Record<string, string>> {
  const found = shallowRef({})
  request.then(({ code, data }) => code === 0 && (found.value = toMap(data, 'id', 'planName')), () => undefined)
  return found
}
