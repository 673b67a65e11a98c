/** What the phone keeps between two starts. */
interface Stored {
  /** The addresses of the server: for requests and for uploads. */
  apphost: string
  imgurl: string
  launchFlag: boolean
  privacyAccepted: boolean
  LOGIN_USER: boolean
  token: string
  userName: string
  orgName: string
  /** The user's own unit: one id, whatever the name says. */
  orgIDs: string
  orgIdList: string[]
  userId: string
  companyId: string
  authType: number
  userLogo: string
  jobNum: string
  signature: string
  searchHistoryList: string[]
  signatureUrl: string
  ptoken: string
  /** Of a session that the server has not yet heard to be over. */
  endedToken: string
  /** Known to this phone alone: with it what a code has proved holds for nobody else. */
  proof: string
  pushAddress: string
  /** What waits to be sent, by the id of the person it belongs to. */
  outbox: { userId: string; name: string; path: string; body: unknown; from: number }[]
}

const structured: (keyof Stored)[] = [
  'launchFlag',
  'privacyAccepted',
  'LOGIN_USER',
  'orgIdList',
  'authType',
  'searchHistoryList',
  'outbox',
]

/** What stays when somebody else logs in: the phone's own, and what is kept by the id of the person it belongs to. */
const lasting: string[] = [
  'apphost',
  'imgurl',
  'launchFlag',
  'privacyAccepted',
  'pushAddress',
  'proof',
  'endedToken',
  'outbox',
  'searchHistoryList',
] satisfies (keyof Stored)[]

export const storage = {
  /** A missing key reads as the empty text. */
  get<Key extends keyof Stored>(key: Key): Stored[Key] | '' {
    const text = localStorage.getItem(key)
    return (text && structured.includes(key) ? JSON.parse(text) : (text ?? '')) as Stored[Key] | ''
  },
  set<Key extends keyof Stored>(key: Key, value: Stored[Key]): void {
    localStorage.setItem(key, structured.includes(key) ? JSON.stringify(value) : String(value))
  },
  remove: (...keys: (keyof Stored)[]) => keys.forEach(key => localStorage.removeItem(key)),
  /** What the phone remembers of a person must not meet the next one. */
  forgetPerson: () =>
    Object.keys(localStorage)
      .filter(key => !lasting.includes(key))
      .forEach(key => localStorage.removeItem(key)),
}
