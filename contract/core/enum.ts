/** A code that records carry, and the words shown for it. */
export class Item<Value extends number = number> {
  constructor(
    readonly value: Value,
    readonly label: string,
  ) {}
}

/** The codes of an enum: `CodeOf<typeof TaskStatus>` is 0 | 1 | 2 | 3. */
export type CodeOf<Enum> = { [Key in keyof Enum]: Enum[Key] extends Item<infer Value> ? Value : never }[keyof Enum]

/** Builds an enum: its members by name, its choices (`toMap`) and its labels by code (`toDictMap`). */
export function domain<Members extends Record<string, Item>>(members: Members) {
  const choices = () => Object.values(members).map(({ value, label }) => ({ value: value as CodeOf<Members>, label }))
  return { ...members, toMap: choices, toDictMap: () => toMap(choices()) }
}

/** The labels of a list of records by their codes, whether those are numbers or texts. */
export function toMap<Row extends object>(
  list: readonly Row[],
  keyField = 'value' as keyof Row,
  labelField = 'label' as keyof Row,
): Record<string, string> {
  return Object.fromEntries(list.map(row => [String(row[keyField]), String(row[labelField] ?? '')]))
}
