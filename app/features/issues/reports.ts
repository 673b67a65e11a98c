import type { Role } from '../../../contract/core/roles'
import type { AnyReport } from '../../../contract/issues/endpoints'
import type { Control, Field, Values } from './fields'

export const fieldsFor = (role: Role, fields: Field[]) => fields.filter(({ roles }) => roles?.includes(role) ?? true)

const empty: Partial<Record<Control, () => unknown>> = { day: Date.now, people: () => [], pictures: () => [] }

const valuesOf = (fields: Field[], read: (field: Field) => unknown) => Object.fromEntries(fields.map(field => [field.key, read(field)])) as Values

export const presetsOf = (fields: Field[]) => valuesOf(fields, ({ preset, control }) => preset ?? empty[control]?.() ?? '')

export const demandsOf = (fields: Field[]) => Object.fromEntries(fields.map(({ key, missing, fault }) => [key, [missing, fault].filter(demand => demand !== undefined)]))

/** People travel by their ids. What is not on the screen goes too: the server knows what counts. */
export const bodyOf = (fields: Field[], form: Values) =>
  valuesOf(fields, ({ key, control }) => control === 'people' ? (form[key] as { id: string }[]).map(({ id }) => id) : form[key]) as Partial<AnyReport>
