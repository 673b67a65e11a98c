/** The path of a file that this system has stored, whatever host its address names. Nothing for any other address. */
export const ownFile = (address: string | null): string | undefined =>
  /^(?:https?:\/\/[^/]+)?(\/files\/\w[\w.-]*)$/.exec(address ?? '')?.[1]
