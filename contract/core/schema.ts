import { Type, type Static, type TObject, type TProperties, type TSchema } from '@sinclair/typebox'
import { endpoint } from './endpoint'

export { Type, type Static, type TSchema }

/**
 * The vocabulary of everything that travels. `format` names the forms that a value may arrive in;
 * the server's reader turns them into the one form that is stored and answered.
 */
export const Id = Type.String({ format: 'id' })
export const Text = Type.String()
/** A text of a limited length, for what people write. */
export const Words = (maxLength = 500) => Type.String({ maxLength })
export const Code = Type.Integer()
export const Flag = Type.Boolean()
/** A quantity, price, weight or score: at most two decimals, may arrive as text. */
export const Amount = Type.Number({ format: 'amount' })
/** yyyy-MM-dd */
export const Day = Type.String({ format: 'day' })
/** What forms send: a quantity as it was typed, and a day as the moment that was picked. */
export const TypedAmount = Type.Unsafe<string | number>(Amount)
export const PickedDay = Type.Unsafe<string | number>(Day)
/** yyyy-MM-dd HH:mm:ss */
export const Instant = Type.String({ format: 'instant' })
/** The end of a range: a day without a time lasts to 23:59:59. */
export const Until = Type.String({ format: 'until' })
/** Several ids or codes: a list, repeated keys or text joined by commas. */
export const Several = <T extends TSchema>(item: T) => Type.Array(item)

/** A value that a record may lack. */
export const Maybe = <T extends TSchema>(schema: T) => Type.Unsafe<Static<T> | null>({ ...schema, nullable: true })

/** The state of a star or a like that is wanted. Phones that do not send it mean the other one. */
export const Switched = { isOn: Type.Optional(Flag) }

/** Fields that a caller may leave out. */
export const Some = <T extends TProperties>(fields: T) => Type.Partial(Type.Object(fields))

export const Nothing = Type.Null()

export const Paging = {
  page: Type.Integer({ default: 0, minimum: 0 }),
  size: Type.Integer({ default: 10, minimum: 1, maximum: 1000 }),
}
export interface Paging {
  page: number
  size: number
}

export const PageResult = <T extends TSchema>(row: T) =>
  Type.Object({
    content: Type.Array(row),
    number: Type.Integer(),
    last: Type.Boolean(),
    totalElements: Type.Integer(),
  })
export interface PageResult<Row> {
  content: Row[]
  number: number
  last: boolean
  totalElements: number
}

/** A picture or document of a record, as the upload answered it. */
export const FileRecord = Type.Object({
  id: Type.Optional(Type.String()),
  fileName: Type.Optional(Type.String()),
  filePath: Type.String({ format: 'file' }),
})
export type FileRecord = Static<typeof FileRecord>
export const Files = Type.Array(FileRecord, { maxItems: 20 })

/** One schema from several: the fields of a record and what a list or detail adds to them. */
export const Plus = <A extends TProperties, B extends TProperties>(record: TObject<A>, fields: B) =>
  Type.Object({ ...record.properties, ...fields } as A & B)

/** A list that is read page by page. */
export const paged = <A extends TProperties, Row extends TSchema>(filter: TObject<A>, row: Row) =>
  endpoint(Plus(filter, Paging), PageResult(row))

/** A list that is read whole as long as it is short: its newest rows first, or with `sort` ASC its oldest. */
export const Piece = { page: Type.Optional(Paging.page), sort: Type.Optional(Text) }

/** A form that changes a record, with what tells which one. Without `loaded` it replaces whatever is stored. */
export const Edit = <Form extends TProperties, Key extends TProperties>(form: TObject<Form>, key: Key) =>
  Plus(form, { ...key, loaded: Type.Optional(Type.Array(Some(form.properties), { maxItems: 20 })) })
