import type { Envelope } from '../../../contract/core/endpoint'
import { useForm } from '../../components/forms/useForm'
import { isDone } from '../../core/api'
import { saved } from '../../platform/feedback'
import { usePage, useTimers } from '../../platform/page'

/** A form that sends a change, says that it is done, and leaves the pages of the change. */
export function useChange<Form extends object>(
  levels: number,
  done: string,
  values: Form,
  demands: Parameters<typeof useForm<Form>>[1],
  send: (form: Form) => Promise<Envelope<unknown>>,
) {
  const { close, end } = usePage()
  const { pause } = useTimers()
  const change = async (form: Form) => {
    if (!(await isDone(send(form)))) return
    saved(done)
    end(levels)
    await pause(2000)
    close(levels)
  }
  return useForm(values, demands, change, { withoutRows: true })
}
