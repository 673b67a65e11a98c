import { acting, endpoint } from '../core/endpoint'
import { Code, Id, Instant, Nothing, paged, Plus, Some, Text, Type } from '../core/schema'

const Message = Type.Object({
  id: Id,
  title: Text,
  context: Text,
  sendTime: Instant,
  /** A `MessageType`. */
  type: Code,
  /** The record that it is about. */
  keyExtend: Text,
})

/** Phones name the receiver; the server goes by the session alone. */
export const messages = {
  /** By type: the newest message, and how many of that type are unread. */
  'GET /StationMessage/sortQuery': endpoint(
    Some({ receiveId: Id }),
    Type.Record(Text, Plus(Message, { notreadNum: Code })),
  ),
  'GET /StationMessage/pageQuery': paged(Type.Object({ receiveId: Type.Optional(Id), type: Code }), Message),
  'GET /StationMessage/queryCount': endpoint(Some({ receiveId: Id, isRead: Code }), Code),
  'GET /StationMessage/isRead': acting(endpoint(Type.Object({ receiveId: Type.Optional(Id), type: Code }), Nothing)),
  'GET /StationMessage/isReadByUserId': acting(endpoint(Some({ userId: Id }), Nothing)),
}
