// @vitest-environment happy-dom
// @vitest-environment-options { "url": "https://localhost" }
import { beforeEach, expect, test, vi } from 'vitest'
import { PATIENCE } from '../scripts/patience'
import { playPhone } from '../tests/bridge'
import type { Answers } from '../tests/plugins'

/**
 * Tries the check again until it no longer throws, within the limits of PATIENCE. For what goes on
 * after an awaited call has ended, such as a listener that first imports a module.
 */
const soon = (check: () => unknown) => vi.waitFor(check, PATIENCE)

/** What the user has been told, and what he answers when he is asked. */
let said: string[]
/**
 * Read when a question is put, not when the mock is made, so a test can change the answer between
 * two calls.
 */
let agrees: boolean
/**
 * Takes `msg` where the reason has one and its text otherwise: a plain string stays as it is, an
 * Error becomes "Error: …".
 */
const say = (reason: unknown) => void said.push((reason as { msg?: string }).msg ?? String(reason))
// Vitest moves this above the imports, but the factory runs when the module is first loaded. `say`
// has to exist by then, which is why the tests import the platform's modules in their bodies and
// not at the top.
vi.mock('./platform/feedback', () => ({
  ...{ toast: say, error: say, success: say, tell: async (text: string) => say(text) },
  ask: async (text: string) => (say(text), agrees),
  masked: (_: string, work: () => unknown) => work(),
  endMask() {},
}))

/**
 * Makes an answer that throws when the service is called. The message matters, since the code
 * under test tells "User cancelled" from "Out of memory" by it.
 */
const fail = (message: string) => () => {
  throw new Error(message)
}
/** The services that each test answers for itself. */
const unexpected = Object.fromEntries(
  [
    ...['Camera.getPhoto', 'Camera.pickImages', 'FilePicker.pickFiles', 'FilePicker.pickVideos', 'Share.share'],
    ...['available', 'checkPermissions', 'requestPermissions', 'start', 'stop'].map(
      name => `SpeechRecognition.${name}`,
    ),
    'AppLauncher.openUrl',
  ].map(name => [name, fail(`${name} is not expected`)]),
)
/**
 * `use` puts a new phone here. Answers that fire events read it when they are called, and by then
 * it is the phone that they belong to.
 */
let phone: ReturnType<typeof playPhone>
/** What was asked of the phone, apart from files that it has brought. */
const done = () => phone.calls.map(([name]) => name).filter(name => name !== 'Filesystem.downloadFile')

/**
 * Has to come before the import of the module to be tested. Whatever was imported earlier belongs
 * to modules loaded before, so a test that calls this twice imports twice.
 */
function use(answers: Answers = {}, kind: Parameters<typeof playPhone>[1] = {}): void {
  // appInfo reads the shell and its system once, as it loads. Without this, a test for iOS would
  // go on with the system of the test before.
  vi.resetModules()
  // The later spread wins, so an answer of the test replaces the one that throws.
  phone = playPhone({ ...unexpected, ...answers }, kind)
}
const ios = { system: 'ios' } as const

beforeEach(() => {
  said = []
  agrees = true
  localStorage.clear()
  location.hash = ''
  for (const way of ['error', 'warn'] as const) vi.spyOn(console, way).mockImplementation(() => undefined)
  // An address with "gone" in it is not found. Anything else is four bytes that call themselves
  // image/png, which is why photos named .jpeg come out as image/png below.
  vi.stubGlobal('fetch', async (address: string) =>
    address.includes('gone')
      ? new Response(null, { status: 404 })
      : new Response('%PDF', { headers: { 'content-type': 'image/png' } }),
  )
  use()
})

// --- Documents ------------------------------------------------------------------------------

const report = 'https://mine.example/files/%E6%8A%A5%E8%A1%A8.pdf'

test('a document is brought and opened by the app that the phone has for it', async () => {
  const { openDocument } = await import('./platform/documents')
  await openDocument(report)
  // The name on the phone is the last part of the address, with its percent signs decoded.
  expect(phone.calls).toEqual([
    ['Filesystem.downloadFile', expect.objectContaining({ url: report, path: '报表.pdf', directory: 'CACHE' })],
    ['FileOpener.open', { filePath: '/data/cache/报表.pdf' }],
  ])
  expect(said).toEqual([])
})

// The rows fail at the address, in the download and at the opening, and each has a message of its
// own.
test.each<[string, Answers, string]>([
  ['', {}, '文件为空'],
  ['https://mine.example/gone.pdf', {}, '文件下载失败，请重试'],
  [report, { 'FileOpener.open': fail('no activity') }, '手机上没有可以打开此文件的应用'],
])('of a document that cannot be opened he learns why: %s', async (address, answers, reason) => {
  use(answers)
  await (await import('./platform/documents')).openDocument(address)
  expect(said).toEqual([reason])
})

test('a PDF is printed under its name, other documents by the app that shows them', async () => {
  const { printDocument } = await import('./platform/documents')
  const printed = () => phone.calls.at(-1)
  await printDocument(report, '点检表')
  expect(printed()).toEqual(['Phone.printPdf', { path: '/data/cache/报表.pdf', name: '点检表' }])
  await printDocument(report, '')
  expect(printed()).toEqual(['Phone.printPdf', expect.objectContaining({ name: '报表.pdf' })])
  expect(said).toEqual([])

  // This is no PDF, so `Phone.printPdf` is not used. The user is asked, and then prints from the
  // app that opens the document.
  await printDocument('https://mine.example/files/a.docx', '')
  expect(printed()).toEqual(['FileOpener.open', { filePath: '/data/cache/a.docx' }])
  phone.calls.length = 0
  agrees = false
  await printDocument('https://mine.example/files/a.docx', '')
  await printDocument('', '')
  // One question was agreed to and one refused, and the refusal keeps even the download from
  // starting. The empty address is told without a question.
  expect([phone.calls, said]).toEqual([[], ['请在打开的文件中选择打印', '请在打开的文件中选择打印', '文件为空']])
})

// https is taken from a foreign host too, http only from the one in `apphost`, and there the port
// counts: own.example:81 is accepted, own.example without it is not.
test.each([
  ['https://elsewhere.example/teams.apk', true],
  ['http://own.example:81/files/teams.apk', true],
  ['http://own.example/files/teams.apk', false],
  ['http://elsewhere.example/teams.apk', false],
  ['file:///teams.apk', false],
])('whether a new version from %s is installed: %s', async (address, isInstalled) => {
  localStorage.setItem('apphost', 'http://own.example:81/')
  const { installPackage } = await import('./platform/installPackage')
  // A refusal becomes its text and success stays undefined, so one comparison serves both.
  const refusal = await installPackage(address, () => undefined).catch(String)
  expect(refusal).toEqual(isInstalled ? undefined : expect.stringContaining('open line'))
  // `done` leaves the download out. Once the package has been opened the app ends itself; after a
  // refusal neither happens.
  expect(done()).toEqual(isInstalled ? ['FileOpener.open', 'App.exitApp'] : [])
})

test('how much of a file is there is told of that file only', async () => {
  const parts: number[] = []
  use({
    'Filesystem.downloadFile'({ url }: { url: string }) {
      // Two of the four reports count: 1 of 4 and 3 of 4 bytes give 0.25 and 0.75. The one for
      // another address is passed over, and so is the one with a length of 0, from which no part
      // can be worked out.
      for (const [of, bytes, contentLength] of [
        [url, 1, 4],
        ['https://mine.example/other', 1, 2],
        [url, 2, 0],
        [url, 3, 4],
      ] as const)
        phone.fire('Filesystem.progress', { url: of, bytes, contentLength })
      return { path: '/a' }
    },
  })
  expect(await (await import('./platform/download')).download(report, part => parts.push(part))).toBe('/a')
  expect(parts).toEqual([0.25, 0.75])
})

// --- Pictures and files -----------------------------------------------------------------------

const photo = { webPath: 'https://localhost/photo', format: 'jpeg' }
const namesOf = (files: File[]) => files.map(({ name, type }) => `${name} ${type}`)

test('pictures come from the camera or the album, photos in the size in which they are sent', async () => {
  use({ 'Camera.getPhoto': () => photo, 'Camera.pickImages': () => ({ photos: [photo, photo] }) })
  const { takePictures } = await import('./platform/phoneFiles')
  // The name is made of the position and the format, while the type is what the reply for
  // `webPath` says.
  expect(namesOf(await takePictures('camera', 3, 1280))).toEqual(['photo1.jpeg image/png'])
  expect(namesOf(await takePictures('album', 3, 1280))).toEqual(['photo1.jpeg image/png', 'photo2.jpeg image/png'])
  const look = { quality: 90, correctOrientation: true }
  expect(phone.calls).toEqual([
    ['Camera.getPhoto', { ...look, width: 1280, height: 1280, source: 'CAMERA', resultType: 'uri' }],
    // A long screenshot would become too narrow to read.
    ['Camera.pickImages', { ...look, limit: 3 }],
  ])
})

test.each([
  ['拍照', 'camera'],
  ['从相册选择', 'album'],
  ['取消', undefined],
])('asked where pictures are to come from, somebody taps %s', async (name, expected) => {
  // A value that no choice gives. With undefined here, the row for 取消 could look settled before
  // anybody has tapped.
  let source: unknown = 'none yet'
  void (await import('./platform/askForSource')).askForSource().then(chosen => (source = chosen))
  const buttons = () => [...document.querySelectorAll<HTMLElement>('.van-action-sheet button')]
  // The sheet is drawn later. Until the button is there `find` gives undefined and the click
  // throws, which makes `soon` try again; the click itself happens once.
  await soon(() =>
    buttons()
      .find(({ textContent }) => textContent === name)!
      .click(),
  )
  // Waits for the sheet to leave the page as well, so that the next row cannot find its buttons.
  await soon(() => expect([source, buttons()]).toEqual([expected, []]))
})

// The picker reports all of this as errors, and their words decide: giving up is silent, a refusal
// leads to the settings, and the rest is told as a failure to read.
test.each([
  ['User cancelled photos app', []],
  ['No image picked', []],
  ['User denied access to camera', ['需要相机和相册权限']],
  ['Out of memory', ['无法读取所选文件，请重试']],
])('a picker that ends with "%s" gives no picture, and says %j', async (reason, told) => {
  use({ 'Camera.getPhoto': fail(reason) })
  expect(await (await import('./platform/phoneFiles')).takePictures('camera', 1, 1280)).toEqual([])
  expect(said).toEqual(told)
  // The settings are opened after he has agreed, which may be later than the empty result.
  await soon(() =>
    expect(done()).toEqual(['Camera.getPhoto', ...(told[0]?.includes('权限') ? ['Phone.openSettings'] : [])]),
  )
})

test('whoever may only take photos, or only choose them, is not asked which', async () => {
  use({ 'Camera.getPhoto': fail('User cancelled'), 'Camera.pickImages': fail('User cancelled') })
  const { pickImages } = await import('./platform/pickImages')
  expect([await pickImages({ album: false }), await pickImages({ camera: false, count: 2 })]).toEqual([[], []])
  // Nobody taps anything here, so a sheet that asked for the source would leave the test hanging.
  expect(done()).toEqual(['Camera.getPhoto', 'Camera.pickImages'])
})

test('what the phone cannot read is not sent as an empty file', async () => {
  // The stubbed fetch answers this address with 404 and no body, of which an empty file could be
  // made.
  use({ 'Camera.getPhoto': () => ({ webPath: 'https://localhost/gone', format: 'jpeg' }) })
  expect(await (await import('./platform/phoneFiles')).takePictures('camera', 1, 1280)).toEqual([])
  expect(said).toEqual(['无法读取所选文件，请重试'])
})

// Several files become a limit of 0, a single one a limit of 1. MIME types go along as `types`,
// while endings such as .doc are left out. Videos have a picker of their own on iOS.
test.each([
  [
    'image/*, application/pdf',
    true,
    'android',
    ['FilePicker.pickFiles', { limit: 0, types: ['image/*', 'application/pdf'] }],
  ],
  ['.doc,.pdf', false, 'android', ['FilePicker.pickFiles', { limit: 1 }]],
  ['video/*', false, 'android', ['FilePicker.pickFiles', { limit: 1, types: ['video/*'] }]],
  ['video/*', false, 'ios', ['FilePicker.pickVideos', { limit: 1 }]],
] as const)('files of %s, several: %s, on %s', async (accept, isSeveral, system, asked) => {
  // The type is taken from the picker here; the stubbed fetch would have said image/png.
  const pick = () => ({ files: [{ path: 'file:///a.bin', name: '记录.bin', mimeType: 'video/mp4' }] })
  use({ 'FilePicker.pickFiles': pick, 'FilePicker.pickVideos': pick }, { system })
  const { pickFiles } = await import('./platform/pickFiles')
  expect(namesOf(await pickFiles(accept, { multiple: isSeveral }))).toEqual(['记录.bin video/mp4'])
  expect(phone.calls).toEqual([asked])
})

// --- The app among others ---------------------------------------------------------------------

test.each([
  ['android', { canGoBack: false }, ['App.exitApp']],
  ['android', { canGoBack: true }, []],
  ['ios', { canGoBack: false }, []],
] as const)('the back key on %s, %j', async (system, way, expected) => {
  use({}, { system })
  // Only counted, so that the test's own page stays where it is.
  const back = vi.spyOn(history, 'back').mockImplementation(() => undefined)
  const { leaveByBackKey, quit } = await import('./platform/appInfo')
  await leaveByBackKey()
  phone.fire('App.backButton', way)
  // `quit` imports the plugin first, so the app ends a little later than the key is pressed.
  await soon(() => expect(done()).toEqual(expected))
  expect(back).toHaveBeenCalledTimes(Number(way.canGoBack))
  back.mockRestore()
  await quit()
  // On Android `quit` adds one exit to whatever the key has done. On iOS neither of them ends the
  // app.
  expect(done()).toEqual(system === 'android' ? [...expected, 'App.exitApp'] : [])
})

test('a link opens its page, at the start only where no page is open yet', async () => {
  // Comes from the modules of the first phone, but the id is fixed by the build and stays the same
  // after a reset.
  const { appInfo } = await import('./platform/appInfo')
  const link = `${appInfo.id}://pages/info/settings?a=1`
  for (const [url, hash, expected] of [
    [link, '', '#/pages/info/settings?a=1'],
    [link, '#/open', '#/open'],
    ['https://elsewhere.example/pages/info/settings', '', ''],
  ] as const) {
    use({}, { link: url })
    // Set before `followLinks` runs, as that is when an open page keeps the link from being
    // followed.
    location.hash = hash
    await (await import('./platform/links')).followLinks()
    expect(location.hash).toBe(expected)
  }
  // The last phone of the loop is still listened to, so links that arrive while the app runs are
  // tried on it.
  phone.fire('App.appUrlOpen', { url: 'https://elsewhere.example/a' })
  expect(location.hash).toBe('')
  // Three slashes lead to the same form as two, with a single slash after the #.
  phone.fire('App.appUrlOpen', { url: `${appInfo.id}:///pages/other` })
  expect(location.hash).toBe('#/pages/other')
})

test('a web address opens in another app, and the icon has its number', async () => {
  use({ 'AppLauncher.openUrl': () => ({ completed: true }) })
  ;(await import('./platform/openAddress')).openAddress('https://mine.example')
  ;(await import('./platform/badge')).setBadge(3)
  // Neither call is awaited and their order is open. So first the number of calls is checked, then
  // the calls in any order.
  await soon(() => expect(phone.calls).toHaveLength(2))
  expect(phone.calls).toEqual(
    expect.arrayContaining([
      ['AppLauncher.openUrl', { url: 'https://mine.example' }],
      ['Badge.set', { count: 3 }],
    ]),
  )
})

// Again the words of the error decide: "Share canceled" is passed over, another failure is told.
test.each<[string, () => unknown, string[]]>([
  ['shared', () => ({}), ['分享成功']],
  ['taken back by the user', fail('Share canceled'), []],
  ['not possible', fail('no app'), ['分享失败']],
])('a link that is %s', async (_, share, told) => {
  use({ 'Share.share': share })
  await (await import('./platform/share')).shareLink({ title: '安全月', url: 'https://mine.example/a' })
  expect(phone.calls).toMatchObject([['Share.share', { title: '安全月', url: 'https://mine.example/a' }]])
  expect(said).toEqual(told)
})

test('the screen turns by the phone', async () => {
  const { lockLandscape, lockPortrait } = await import('./platform/orientation')
  expect([await lockLandscape(), await lockPortrait()]).toEqual([true, true])
  expect(phone.calls.map(([, options]) => options)).toEqual([
    { orientation: 'landscape-primary' },
    { orientation: 'portrait-primary' },
  ])
})

// --- Messages -----------------------------------------------------------------------------------

test('a phone is known by the address that the push service gives it, and tells a new one once', async () => {
  use({}, ios)
  const { pushAddress, renewAddress } = await import('./platform/push')
  expect(await pushAddress()).toBe('ios-1')
  const told: string[] = []
  // Plays the one who is told: notes the address, and `isHeard` says whether it was taken.
  const tell = (isHeard: boolean) => async (address: string) => (told.push(address), isHeard)
  await renewAddress(tell(true))
  // `pushAddress` has just given this address out, so it is not a new one.
  expect(told).toEqual([])

  // The modules are loaded anew while localStorage stays, as at the next start of the app.
  use({}, { ...ios, takesMessages: true })
  phone.services.pushAddress = 'ios-2'
  const next = await import('./platform/push')
  await next.renewAddress(tell(false))
  // The first try was not heard, so ios-2 is told again. Now it counts as known and the third try
  // is silent, which makes two entries.
  await next.renewAddress(tell(true))
  await next.renewAddress(tell(true))
  expect([told, localStorage.getItem('pushAddress')]).toEqual([['ios-2', 'ios-2'], 'ios-2'])
})

test('whoever takes no messages, or cannot be reached, has an address of his own that stays', async () => {
  use({ 'PushNotifications.requestPermissions': () => ({ receive: 'denied' }) }, ios)
  const own = await (await import('./platform/push')).pushAddress()
  expect(own).toMatch(/^web-[\da-f]{32}$/)
  expect(done()).toEqual(['PushNotifications.requestPermissions'])

  vi.useFakeTimers()
  // This promise never settles, so nothing but the clock can end the waiting.
  use({}, { ...ios, reached: new Promise(() => {}) })
  const { pushAddress } = await import('./platform/push')
  const address = pushAddress()
  // Loading a module is not driven by the fake clock. It has to be done before the clock moves, or
  // the limit of 3000 ms would not be running yet.
  await vi.dynamicImportSettled()
  await vi.advanceTimersByTimeAsync(3000)
  expect(await address).toBe(own)
  vi.useRealTimers()

  use({ 'PushNotifications.checkPermissions': () => ({ receive: 'denied' }) }, ios)
  await (await import('./platform/push')).renewAddress(async () => expect.unreachable('nothing to tell'))
})

test('a push service that could not be reached is asked again', async () => {
  let isReached = false
  use(
    {
      'PushNotifications.register': () =>
        isReached
          ? phone.fire('PushNotifications.registration', { value: 'ios-7' })
          : phone.fire('PushNotifications.registrationError', { error: 'no signal' }),
    },
    { ...ios, takesMessages: true },
  )
  const { register } = await import('./platform/phonePush')
  await expect(register()).rejects.toThrow('no signal')
  isReached = true
  // A failure is not kept but a success is: three calls of `register` ask the phone twice.
  expect([await register(), await register()]).toEqual(['ios-7', 'ios-7'])
  expect(done()).toEqual(['PushNotifications.register', 'PushNotifications.register'])
})

test('the server hears of a new address until it has taken it', async () => {
  const told: unknown[] = []
  // The HTTP status is 200 all the same; the refusal is in the `code` of the body.
  let code = 500
  vi.stubGlobal('fetch', async (_: string, { method, body }: RequestInit) => {
    told.push([method, JSON.parse(String(body))])
    return Response.json({ code, msg: '', data: null })
  })
  Object.assign(localStorage, { userId: 'li', LOGIN_USER: 'true' })
  // Each round is like a start of the app. Without authType nothing is told; the second round
  // tells the address and gets 500, the third tells it again and gets 0, and the fourth is silent.
  // Hence two entries.
  for (const authType of ['', '1', '1', '1']) {
    localStorage.setItem('authType', authType)
    if (told.length) code = 0
    use({}, { ...ios, takesMessages: true })
    await (await import('./core/push')).keepPush()
    // Nobody is logged in.
    if (!authType) expect(told).toEqual([])
  }
  expect(told).toEqual(Array(2).fill(['PUT', { clientId: 'ios-1' }]))
})

test('a tap on a message clears the tray, and then the number is shown again', async () => {
  use({}, ios)
  const { register } = await import('./platform/phonePush')
  await register()
  const then = vi.fn()
  await (await import('./platform/push')).onNotificationTap(then)
  phone.fire('PushNotifications.pushNotificationActionPerformed', {})
  await soon(() => expect(then).toHaveBeenCalledOnce())
  expect(done().at(-1)).toBe('PushNotifications.removeAllDeliveredNotifications')
})

// --- Speech ---------------------------------------------------------------------------------------

const granted = (): object => ({ speechRecognition: 'granted' })
const denied = (): object => ({ speechRecognition: 'denied' })
const prompt = (): object => ({ speechRecognition: 'prompt' })
/**
 * Answers of a phone that may listen, replaced by those that are given. `start` and
 * `requestPermissions` have none here, so a test that gets that far has to bring its own.
 */
const speech = (answers: Answers) =>
  Object.fromEntries(
    Object.entries({
      ...{ available: () => ({ available: true }), checkPermissions: granted, stop: (): unknown => undefined },
      ...answers,
    }).map(([name, answer]) => [`SpeechRecognition.${name}`, answer]),
  )
/**
 * An empty list means that listening never began, since "start" is noted first.
 */
async function heard(): Promise<string[]> {
  const steps: string[] = []
  const { dictateToPhone } = await import('./platform/phoneSpeech')
  await dictateToPhone({
    onStart: () => steps.push('start'),
    onText: text => steps.push(text),
    onEnd: () => steps.push('end'),
  })
  return steps
}

// Of several matches the first is taken. Silence and a fault end alike, after the start. Where the
// permission is still open, its purpose is told first.
test.each<[string, Answers, heard: string[], told: string[]]>([
  ['words', { start: () => ({ matches: ['顶板淋水', '顶板'] }) }, ['start', '顶板淋水', 'end'], ['请开始说话']],
  ['silence', { start: () => ({}) }, ['start', 'end'], ['请开始说话', '没有听清，请重试']],
  ['a fault', { start: fail('busy') }, ['start', 'end'], ['请开始说话', '没有听清，请重试']],
  ['no recogniser', { available: () => ({ available: false }) }, [], ['当前设备不支持语音输入']],
  ['a refusal from before', { checkPermissions: denied }, [], ['需要麦克风权限']],
  [
    'a refusal now',
    { checkPermissions: prompt, requestPermissions: denied },
    [],
    ['使用麦克风，将您说的话转换为文字', '需要麦克风权限'],
  ],
  [
    'a permission now',
    { checkPermissions: prompt, requestPermissions: granted, start: () => ({ matches: ['一'] }) },
    ['start', '一', 'end'],
    ['使用麦克风，将您说的话转换为文字', '请开始说话'],
  ],
])('dictation with %s', async (_, answers, steps, told) => {
  use(speech(answers))
  expect(await heard()).toEqual(steps)
  expect(said).toEqual(told)
})

test('an iPhone listens until nothing more is said, and gives all of it', async () => {
  // `start` brings no words here; they arrive as partial results.
  use(speech({ start: () => undefined }), ios)
  // Comes before `heard`, so that the timers set in there are fake ones.
  vi.useFakeTimers()
  const steps = heard()
  await soon(() => expect(done()).toContain('SpeechRecognition.start'))
  // What an earlier try has left behind.
  phone.fire('SpeechRecognition.listeningState', { status: 'stopped' })
  const hear = (text: string) => phone.fire('SpeechRecognition.partialResults', { matches: [text] })
  // The wait is counted from the last words. These come at 0 ms and the next at 1400; at 2800
  // there have been 1400 ms of silence and it still listens, at 2900 there have been 1500 and it
  // stops.
  hear('顶板')
  await vi.advanceTimersByTimeAsync(1400)
  hear('顶板淋水')
  await vi.advanceTimersByTimeAsync(1400)
  expect(done()).not.toContain('SpeechRecognition.stop')
  await vi.advanceTimersByTimeAsync(100)
  vi.useRealTimers()
  // The later partial result replaces the earlier one; the two are not joined.
  expect(await steps).toEqual(['start', '顶板淋水', 'end'])
  expect(done().at(-1)).toBe('SpeechRecognition.stop')
})
