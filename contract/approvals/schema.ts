import { Text, Type } from '../core/schema'

/** What proves the reason of an application: pictures by their address. */
export const Proofs = Type.Array(Type.Object({ name: Type.Optional(Text), url: Type.String({ format: 'file' }) }), {
  maxItems: 6,
})
