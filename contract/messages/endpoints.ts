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

/** Phones name the user; the server goes by the session alone. */
const receiveId = Type.Optional(Id)

export const messages = {
  /** By type: the newest message, and how many of that type are unread. */
  'GET /StationMessage/sortQuery': endpoint(Type.Object({ receiveId }), Type.Record(Text, Plus(Message, { notreadNum: Code }))),
  'GET /StationMessage/pageQuery': endpoint(Type.Object({ ...Paging, receiveId, type: Code }), PageResult(Message)),
  'GET /StationMessage/queryCount': endpoint(Type.Object({ receiveId, isRead: Type.Optional(Code) }), Code),
  'GET /StationMessage/isRead': endpoint(Type.Object({ receiveId, type: Code }), Nothing),
  'GET /StationMessage/isReadByUserId': endpoint(Type.Object({ userId: Type.Optional(Id) }), Nothing),
}
