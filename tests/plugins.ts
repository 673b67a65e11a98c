export type Answers = Record<string, (options: never) => unknown>

interface Kind {
  system: 'android' | 'ios'
  /** The link that opens the app. */
  link?: string
  /** Whether the user has allowed messages. He does when he is asked. */
  takesMessages?: boolean
  /** When the push service can be reached. At once, if nothing is said. */
  reached?: Promise<void>
}

/** What the services of a phone remember, apart from what the app does with them. */
export interface Services extends Kind {
  /** The files in the app's cache, by their path. */
  cache: Map<string, Buffer>
  /** Since the app has started. */
  isRegistered: boolean
  /** Where the push service finds this phone. */
  pushAddress: string
}

export const servicesOf = (kind: Kind): Services => ({
  cache: new Map(),
  isRegistered: false,
  pushAddress: `${kind.system}-1`,
  ...kind,
})

/**
 * The plugins as their sources have them, refusals included: a call may be right, and what it is about not be there.
 */
export function pluginsOf(phone: Services, fire: (event: string, data: object) => unknown): Answers {
  const isIos = phone.system === 'ios'
  const fileAt = (path: string) => phone.cache.get(path) ?? fail('File not found')
  const messages = () => ({ receive: phone.takesMessages ? 'granted' : 'prompt' })
  return {
    'App.getLaunchUrl': () => phone.link && { url: phone.link },
    'App.exitApp': () => undefined,
    'Badge.set': () => undefined,
    'ScreenOrientation.lock': () => undefined,

    // Every other folder is refused up to Android 10: it belongs to all apps.
    async 'Filesystem.downloadFile'({ url, path, directory }: { url: string; path: string; directory: string }) {
      if (directory !== 'CACHE') fail('Unable to do file operation, user denied permission request')
      const reply = await fetch(url)
      if (!reply.ok) fail(`Error downloading file: ${url}`)
      const place = isIos ? `file:///Caches/${encodeURIComponent(path)}` : `/data/cache/${path}`
      phone.cache.set(place, Buffer.from(await reply.arrayBuffer()))
      return { path: place }
    },
    'FileOpener.open': ({ filePath }: { filePath: string }) => void fileAt(filePath),
    'Phone.printPdf': ({ path }: { path: string }) =>
      void (fileAt(path).toString('latin1').startsWith('%PDF') || fail('Printing is not available')),
    'Phone.openSettings': () => undefined,

    'PushNotifications.checkPermissions': messages,
    'PushNotifications.requestPermissions'() {
      phone.takesMessages = true
      return messages()
    },
    'PushNotifications.register'() {
      phone.isRegistered = true
      const value = phone.pushAddress
      void Promise.resolve(phone.reached).then(() =>
        setTimeout(() => fire('PushNotifications.registration', { value })),
      )
    },
    'PushNotifications.removeAllDeliveredNotifications': () =>
      void (isIos && !phone.isRegistered && fail('event capacitorDidRegisterForRemoteNotifications not called')),
  }
}

function fail(message: string): never {
  throw new Error(message)
}
