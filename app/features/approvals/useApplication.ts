import type { Envelope, Known } from '../../../contract/core/endpoint'
import { editing } from '../../core/editing'
import { usePage } from '../../platform/page'

/**
 * For the form of an application: sends a new one, or the one whose `id` is in the query, written again. `written` is
 * what is sent of the form.
 */
export function useApplication<Form extends object, Body extends object>(
  written: (form: Form) => Body,
  to: {
    add: (body: Body) => Promise<Envelope<unknown>>
    update: (body: Body & Known<Body> & { id: string }) => Promise<Envelope<unknown>>
  },
) {
  const { id } = usePage().query
  let sendEdited: ReturnType<typeof editing<Body>>

  return {
    isNew: !id,

    /** Fills the form with what is written again, and answers that. Does nothing for a new application. */
    async fill<Saved>(
      form: Form,
      load: (id: string) => Promise<Saved>,
      valuesOf: (saved: Saved) => Partial<Form>,
    ): Promise<Saved | undefined> {
      if (!id) return
      const saved = await load(id)
      Object.assign(form, valuesOf(saved))
      sendEdited = editing(written(form))
      return saved
    },

    send: (form: Form) => (id ? sendEdited(written(form), body => to.update({ ...body, id })) : to.add(written(form))),
  }
}
