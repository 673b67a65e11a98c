interface Named {
  name: string
  jobNumber?: string
}

/**
 * The names of some people. Where several of those who are `seen` together have the same, each has his job number with
 * it.
 */
export function tellApart(people: Named[], seen = people): string[] {
  const numbers = new Map<string, Set<string | undefined>>()
  for (const { name, jobNumber } of seen) numbers.set(name, (numbers.get(name) ?? new Set()).add(jobNumber))
  return people.map(({ name, jobNumber }) =>
    jobNumber && (numbers.get(name)?.size ?? 0) > 1 ? `${name}-${jobNumber}` : name,
  )
}
