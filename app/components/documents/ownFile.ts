/** The path of a file that this system has stored, whatever host its address names. Nothing for any other address. */
export const ownFile = (address: string | null): string | undefined =>
  /^(?:https?:\/\/[^/]+)?(\/files\/(?!\.|%2[eE])[^/\\?#]+)$/.exec(address ?? '')?.[1]

/** What the page for documents has a viewer for. */
export type Previewed = 'pdf' | 'docx' | 'xls' | 'xlsx'
export const previewKind = (address: string) =>
  /\.(pdf|docx|xlsx?)$/i.exec(address)?.[1]?.toLowerCase() as Previewed | undefined

export const isPreviewed = (address: string) => !!ownFile(address) && !!previewKind(address)
