/** Why a request is not carried out, in words for the user. Whatever it had changed is undone. */
export class Refusal extends Error {
  constructor(
    message: string,
    readonly code = 1,
    /** What the phone needs to go on. */
    readonly data?: object,
  ) {
    super(message)
  }
}

export function refuse(message: string): never {
  throw new Refusal(message)
}

export function must<T>(value: T | null | undefined | false, message: string): T {
  if (value === null || value === undefined || value === false) refuse(message)
  return value
}
