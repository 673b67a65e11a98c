import { endpoint } from '../core/endpoint'
import { Code, Id, Instant, Nothing, PageResult, Paging, Plus, Text, Type, type Static } from '../core/schema'

export const Message = Type.Object({
  id: Id,
  title: Text,
  context: Text,
  sendTime: Instant,
  /** A `MessageType`. */
  type: Code,
  /** The record that it is about. */
  keyExtend: Text,
})
export type Message = Static<typeof Message>

const ofType = Type.Object({ ...Paging, type: Code })

export const messages = {
  /** By type: the newest message, and how many of that type are unread. */
  'GET /StationMessage/sortQuery': endpoint(Type.Object({}), Type.Record(Text, Plus(Message, { notreadNum: Code }))),
  'GET /StationMessage/pageQuery': endpoint(ofType, PageResult(Message)),
  'GET /StationMessage/queryCount': endpoint(Type.Object({ isRead: Type.Optional(Code) }), Code),
  'GET /StationMessage/isRead': endpoint(Type.Object({ type: Code }), Nothing),
  'GET /StationMessage/isReadByUserId': endpoint(Type.Object({}), Nothing),
}
