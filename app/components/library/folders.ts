/**
 * An item is read in the library, learned by those who got it, or watched over by who issued it. Each has its copies of
 * the pages.
 */
export const folders = {
  library: 'vpageC',
  issuedForMe: 'vpageD/myStudy/issuedForMe',
  myIssued: 'vpageD/myStudy/myIssued',
} as const
export type Mode = keyof typeof folders
