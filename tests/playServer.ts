export interface Visit {
  path: string
  query: string
  /** How many questions still get through before the line breaks. */
  answered: number
}
/** What a page says: its words, and all that it is made of. */
interface Look {
  words: string[]
  drawn: string
}
export interface Looks {
  without: Look
  returned: Look
  otherwise: Look
}

/**
 * Runs in the browser. From now on the page's questions are answered from here, as long as there is a line, and `visit`
 * tells what a page shows without one, once it has returned, and when it never broke. `readable` are the paths that the
 * server answers together.
 */
export async function playServer({ answers, readable }: { answers: Record<string, object>; readable: string }) {
  const real = window.fetch
  // What the pages are made of is there before: nothing but answers comes late.
  const files = (await (await real('/pages.json')).json()) as string[]
  const parts = files
    .filter(file => /\.(js|css)$/.test(file))
    .map(file => {
      const part = file.endsWith('.js')
        ? Object.assign(document.createElement('script'), { type: 'module', src: `/${file}` })
        : Object.assign(document.createElement('link'), { rel: 'stylesheet', href: `/${file}` })
      document.head.append(part)
      return new Promise((resolve, reject) => Object.assign(part, { onload: resolve, onerror: reject }))
    })
  await Promise.all(parts)
  // No countdown ends and no minute passes between two looks at a page.
  const now = Date.now()
  Date.now = () => now

  const answerTo = (path: string) => answers[path.split('?')[0]!] ?? answers[path.replace(/[^/]*$/, ':instanceId')]
  const answerBeside = (path: string) =>
    new RegExp(readable).test(path.split('?')[0]!) ? answerTo(path) : { code: 404, msg: '请求的地址不存在', data: null }
  let left = Infinity
  let open = 0

  async function ask(path: string, body: unknown): Promise<Response> {
    await new Promise(turn => setTimeout(turn))
    if (left-- <= 0) throw new TypeError('Failed to fetch')
    const data = path === '/together' ? (JSON.parse(String(body ?? '[]')) as string[]).map(answerBeside) : undefined
    const text = JSON.stringify(data ? { code: 0, msg: '', data } : answerTo(path))
    // Read at once: the browser takes its time over a body.
    return Object.assign(new Response(), { text: async () => text })
  }
  window.fetch = async (address, init) => {
    const path = String(address).replace(location.origin, '')
    open++
    try {
      return await (/^\/(assets|static|pages)/.test(path) ? real(address, init) : ask(path, init?.body))
    } finally {
      setTimeout(() => open--)
    }
  }

  const top = () => document.querySelector<HTMLElement>('.page:not(.covered)')!
  const isMoving = () => !!top().querySelector('[class*="-enter-active"], [class*="-leave-active"]')
  async function settled(): Promise<void> {
    for (let quiet = 0; quiet < 3; quiet = open || isMoving() ? 0 : quiet + 1)
      await new Promise(drawn => requestAnimationFrame(() => setTimeout(drawn)))
  }

  /** What is preset to this minute may be looked at in the next one. */
  const withoutClock = (text: string) => text.replace(/\d\d:\d\d/g, '')

  function look(): Look {
    const copy = top().cloneNode(true) as HTMLElement
    // Pictures and stored texts come in their own time.
    copy.querySelectorAll('.van-image, .rich, img, iframe, video').forEach(part => part.remove())
    const drawn = withoutClock(copy.innerHTML).replace(
      / (id|for|style|name|aria-controls|aria-labelledby)="[^"]*"/g,
      '',
    )
    // What failed says so. Titles and the buttons at the foot are no data.
    copy.querySelectorAll('[role=alert], h1, footer').forEach(part => part.remove())
    const words: string[] = []
    const walker = document.createTreeWalker(copy, NodeFilter.SHOW_TEXT)
    while (walker.nextNode()) words.push(withoutClock(walker.currentNode.textContent!).trim())
    return { words: words.filter(Boolean), drawn }
  }

  async function until(isSo: () => boolean): Promise<boolean> {
    for (let wait = 0; wait < 1000 && !isSo(); wait++) await new Promise(drawn => setTimeout(drawn, 10))
    return isSo()
  }

  async function enter({ path, query }: Visit): Promise<void> {
    location.hash = `${path}?${query}`
    if (
      !(await until(
        () => top().matches(`[data-path="${path}"]`) && !!top().querySelector('.body > :not(.page-loading)'),
      ))
    )
      throw new Error(`${path} does not open`)
    await settled()
  }
  async function leave(): Promise<void> {
    const page = top()
    history.back()
    // Some pages lead further back than one, which takes the browser a moment.
    await until(() => page !== top() && location.hash.startsWith(`#${top().dataset.path}`))
    await settled()
  }

  Object.assign(window, {
    async visit(visit: Visit): Promise<Looks> {
      const stored = Object.entries(localStorage)
      // What one visit leaves on the phone, such as a sheet that was begun, is none of the next one's.
      const forget = () => {
        localStorage.clear()
        stored.forEach(([key, value]) => localStorage.setItem(key, value))
      }
      left = visit.answered
      await enter(visit)
      const without = look()
      left = Infinity
      dispatchEvent(new Event('online'))
      await settled()
      const returned = look()
      await leave()
      forget()
      await enter(visit)
      const otherwise = look()
      await leave()
      forget()
      return { without, returned, otherwise }
    },
  })
}
