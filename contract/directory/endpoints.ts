import { endpoint } from '../core/endpoint'
import { Id, Some, Text, Type } from '../core/schema'

/** What everybody may know of a colleague. */
export const Person = Type.Object({ id: Id, name: Text, jobNumber: Text })

export const User = Type.Object({
  id: Id,
  name: Text,
  jobNumber: Text,
  avatar: Text,
  /** The motto, not the drawn signature: that is `signatureUrl`. */
  signature: Text,
  signatureUrl: Text,
  gender: Text,
  orgId: Id,
  orgName: Text,
  /** The phone number and the birth date: only the user's own. */
  contactInfo: Text,
  birthDate: Text,
})

export const DictItem = Type.Object({ value: Text, label: Text })

export const directory = {
  'GET /User/findById': endpoint(Type.Object({ id: Id }), User),
  'GET /DataDictType/findByDataDictTypeKey': endpoint(Some({ key: Text }), Type.Array(DictItem)),
}
