import { openEndpoint } from '../core/endpoint'
import { Code, Text, Type } from '../core/schema'

const Banner = Type.Object({
  id: Text,
  /** The address of its picture. */
  banner: Type.String({ format: 'file' }),
  /** A page in the user's own tree, such as /culture/index, or a web address. */
  link: Text,
  /** 0: hidden. */
  isDisable: Code,
})

export const home = {
  'GET /Banner/query': openEndpoint(Type.Object({}), Type.Array(Banner)),
}
