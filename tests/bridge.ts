import { pluginsOf, servicesOf, type Answers } from './plugins'

interface Played {
  listeners: Record<string, ((data: object) => void)[]>
  phoneDoes: (name: string, options: unknown) => Promise<unknown>
}

/** Hands an event of the phone to the page that this runs in. */
export const fireHere = ([event, data]: readonly [string, object]) =>
  (window as never as Played).listeners[event]?.forEach(listener => listener(data))

export const isHeard = (event: string) => event in (window as never as Played).listeners

/** Runs in the page before the app does, as the shell's own script would. */
export function playBridge([system, names, link]: readonly [string, string[], string?]): void {
  if (location.origin !== 'https://localhost') return
  localStorage.setItem('launchFlag', 'true')
  const played = window as never as Played
  played.listeners = {}
  const plugins = [...new Set(names.map(name => name.split('.')[0]!))]
  Object.assign(window, {
    androidBridge: system === 'android' ? {} : undefined,
    webkit: system === 'ios' ? { messageHandlers: { bridge: {} } } : undefined,
    Capacitor: {
      getPlatform: () => system,
      convertFileSrc: (path: string) => `${location.origin}/_capacitor_file_${path.replace('file://', '')}`,
      PluginHeaders: plugins.map(name => ({
        name,
        methods: [
          ...names
            .filter(known => known.startsWith(`${name}.`))
            .map(known => ({ name: known.split('.')[1], rtype: 'promise' })),
          { name: 'addListener', rtype: 'callback' },
          { name: 'removeListener', rtype: 'callback' },
        ],
      })),
      nativePromise: (plugin: string, method: string, options: unknown) =>
        played.phoneDoes(`${plugin}.${method}`, options),
      nativeCallback(plugin: string, method: string, options: { eventName: string }, callback: () => void) {
        if (method === 'addListener') (played.listeners[`${plugin}.${options.eventName}`] ??= []).push(callback)
        // The link that started the app waits for the first who listens.
        const [start] = performance.getEntriesByType('navigation') as PerformanceNavigationTiming[]
        if (link && options.eventName === 'appUrlOpen' && start?.type !== 'reload')
          setTimeout(callback as (data: object) => void, 0, { url: link })
        return Promise.resolve('1')
      },
    },
  })
}

/**
 * A phone around the modules that a test imports after this. The plugins are loaded once and know then what there is,
 * so the first one in a file has to have everything.
 */
export function playPhone(answers: Answers, kind: Partial<Parameters<typeof servicesOf>[0]> = {}) {
  const services = servicesOf({ system: 'android', ...kind })
  const fire = (event: string, data: object) => fireHere([event, data])
  const plugins = { ...pluginsOf(services, fire), ...answers }
  const calls: [string, unknown][] = []
  Object.assign(window, {
    async phoneDoes(name: string, options: never) {
      calls.push([name, options])
      return plugins[name]?.(options)
    },
  })
  playBridge([services.system, Object.keys(plugins)])
  return { services, calls, fire }
}
