interface Named {
  name: string
  jobNumber?: string
}

/** The names of people who stand beside each other. Where several have the same, each has his job number with it. */
export function tellApart(people: Named[]): string[] {
  const numbers = new Map<string, Set<string | undefined>>()
  for (const { name, jobNumber } of people) numbers.set(name, (numbers.get(name) ?? new Set()).add(jobNumber))
  return people.map(({ name, jobNumber }) => (jobNumber && numbers.get(name)!.size > 1 ? `${name}-${jobNumber}` : name))
}
