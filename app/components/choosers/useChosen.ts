import { computed, type Ref } from 'vue'

/** A person or team, as choosers answer it. */
export interface Choice {
  id: string
  name: string
}
/** How a form stores it: with the field names given by `idKey` and `nameKey`. */
export type Kept = object

interface Keys {
  idKey: string
  nameKey: string
}

/**
 * The value of a field for people or teams: one id with its name, or a list of records. Each change goes to
 * `onChange`.
 */
export function useChosen<One extends Choice>(
  value: Ref<string | Kept[] | undefined>,
  name: Ref<string>,
  keys: () => Keys,
  onChange: (value: string | Kept[], choice?: One) => void,
) {
  const read = (record: Kept): Choice => {
    const { idKey, nameKey } = keys()
    const fields = record as Record<string, string>
    return { id: fields[idKey] ?? fields.id!, name: fields[nameKey] ?? fields.name! }
  }
  const records = computed(() => (Array.isArray(value.value) ? value.value : []))
  const keepAll = (kept: Kept[]) => onChange((value.value = kept))

  return {
    records,
    entries: computed<Choice[]>(() =>
      typeof value.value === 'string' && value.value
        ? [{ id: value.value, name: name.value }]
        : records.value.map(read),
    ),
    toRecord: ({ id, name }: Choice): Kept => ({ [keys().idKey]: id, [keys().nameKey]: name }),
    keepOne(choice?: One) {
      name.value = choice?.name ?? ''
      onChange((value.value = choice?.id ?? ''), choice)
    },
    keepAll,
    remove: (index: number) => keepAll(records.value.filter((_, place) => place !== index)),
  }
}
