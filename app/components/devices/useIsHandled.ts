import { $api } from '../../core/api'
import { beforeTry } from '../../core/guards'
import { useAnswer } from '../../core/useAnswer'

/** Whether somebody else has done what a task asks for: then the form for it has nothing more to send. */
export function useIsHandled(id: string | undefined, isUnsure: () => boolean) {
  const task = useAnswer(() => (id ? $api.get('/DeviceTask/find', { id }) : undefined), { reloadOnShow: true })
  return beforeTry(isUnsure, () => !!task.data?.isHandle)
}
