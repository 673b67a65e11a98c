/*
 * Runs the app as it is packaged for Android and iOS, with `shell` playing the native side.
 * Handlers named after plugin methods give the phone's answers, `calls` records what the app asked
 * for as pairs of name and argument, and `fire` sends events to it. `start` launches the app, and
 * a second call launches it again, so listeners and database rows must be ready before it. Where
 * the server matters too, the tests look into its tables, and the last two deal with its document
 * page and its answers to foreign origins.
 */
import { randomUUID } from 'node:crypto'
import { resolve } from 'node:path'
import { eq } from 'drizzle-orm'
import { expect, test } from 'vitest'
import { passLogin } from '../scripts/browser'
import { db } from '../server/core/database'
import { sessions } from '../server/features/account/tables'
import { releases } from '../server/features/launch/tables'
import { address, tap, top } from './browser'
import { onPhone, SHELL, shell } from './shell'

const photo = onPhone(resolve('android/app/src/main/res/mipmap-hdpi/ic_launcher.png'))

test('on Android the terms come first, whatever page a link opens, and the link is followed once', async () => {
  const { page, calls, faults, start } = await shell({}, { link: 'com.korvane.teams://pages/info/findpass' })
  const asked: string[] = []
  // Registered before the start, so that not even the first request to the server is missed.
  page.on('request', request => request.url().startsWith(address) && asked.push(request.url()))
  await start()
  await page.getByText('用户服务协议和隐私权政策').waitFor()
  await page.getByRole('button', { name: '不同意并退出' }).click()
  await page.getByText('温馨提示').waitFor()
  // Before consent the app may ask the phone for the link that opened it, but nothing may go to
  // the server. The first refusal only leads to a second notice; the app closes after another one.
  expect([asked, calls.map(([name]) => name)]).toEqual([[], ['App.getLaunchUrl']])
  await page.getByRole('button', { name: '不同意并退出' }).click()
  await expect.poll(() => calls.at(-1)![0]).toBe('App.exitApp')

  // A refusal is not remembered: the next start shows the terms again.
  await start()
  await page.getByRole('button', { name: '同意并继续' }).click()
  await page.waitForURL(/findpass/)
  expect(await page.getByText('用户服务协议和隐私权政策').count()).toBe(0)

  await page.goto(`${SHELL}/#/pages/info/loginform`)
  // Going to another hash does not load the document anew, so the reload is what makes the app
  // start again. The launch link is still there, and following it a second time would end on
  // findpass.
  await page.reload()
  await page.getByPlaceholder('请输入账号').waitFor()
  expect(page.url()).toContain('loginform')
  expect(faults).toEqual([])
})

test('after a start by a link the back key closes page after page, and the app on the first one only', async () => {
  const { page, calls, fire, start } = await shell(
    {},
    { link: 'com.korvane.teams://pages/info/loginform?from=班组&to=' },
  )
  const pressBack = async () => {
    // Taken from the browser's real history, so the event tells the app what an actual web view
    // would.
    const canGoBack = await page.evaluate(
      () => (window as never as { navigation: { canGoBack: boolean } }).navigation.canGoBack,
    )
    await fire('App.backButton', { canGoBack })
  }
  const isClosed = () => calls.some(([name]) => name === 'App.exitApp')
  await start()
  await page.getByRole('button', { name: '同意并继续' }).click()
  // Two rounds show that going back does not leave entries behind. If it did, the press after the
  // loop would close one more page instead of the app.
  for (const _ of [1, 2]) {
    await tap(page, '找回密码')
    await page.waitForURL(/findpass/)
    await pressBack()
    await page.waitForURL(/loginform/)
  }
  expect(isClosed()).toBe(false)
  await pressBack()
  await expect.poll(isClosed).toBe(true)
})

test.each(['android', 'ios'] as const)(
  'a video on %s is posted from where it lies, if it can be read',
  async system => {
    const video = { name: '班前会.mp4', mimeType: 'video/mp4' }
    let path = 'file:///nowhere.mp4'
    // Reads `path` at each call, so the assignment further down changes what the next pick
    // returns.
    const pick = () => ({ files: [{ ...video, path }] })
    // Both pickers give the same answer, so it does not matter which one the app uses on a system.
    const { page, start } = await shell({ 'FilePicker.pickFiles': pick, 'FilePicker.pickVideos': pick }, { system })
    await start()
    // The terms are only shown on Android; on iOS the app goes straight to the login.
    if (system === 'android') await page.getByRole('button', { name: '同意并继续' }).click()
    await passLogin(page, 'C1001')
    await page.goto(`${SHELL}/#/pagesC/vpagesA/activity/index`)
    await top(page).getByRole('listitem').first().click()
    await tap(page, '上传视频')
    await page.getByText('无法读取所选文件，请重试').waitFor()
    path = `file://${resolve('server/features/learning/demoFiles/lamp.mp4')}`
    await tap(page, '上传视频')
    await page.getByText('发布成功').waitFor()
  },
)

test('a video fills the screen on its side, and the back key ends that before it leaves the page', async () => {
  const { page, calls, fire, start } = await shell()
  await start()
  await page.getByRole('button', { name: '同意并继续' }).click()
  await passLogin(page, 'C1001')
  await page.goto(`${SHELL}/#/pagesD/qualityImprovement/person/videoDetail?id=course-district-1-6`)
  const video = top(page).locator('video')
  const isFull = () => page.evaluate(() => !!document.fullscreenElement)
  const turned = () => calls.filter(([name]) => name === 'ScreenOrientation.lock').at(-1)![1]
  // Only a tap may fill the screen.
  await video.evaluate((video: HTMLVideoElement) => {
    video.controls = false
    video.addEventListener('click', () => void video.requestFullscreen(), { once: true })
  })
  await video.click()
  await expect.poll(turned).toEqual({ orientation: 'landscape-primary' })
  // Turning the screen must not end the full screen again, and a poll would pass too early to
  // notice that.
  await page.waitForTimeout(300)
  expect(await isFull()).toBe(true)
  // The history would allow a step back, yet the address stays the same: this press is used up by
  // leaving the full screen.
  await fire('App.backButton', { canGoBack: true })
  await expect.poll(isFull).toBe(false)
  await expect.poll(turned).toEqual({ orientation: 'portrait-primary' })
  expect(page.url()).toContain('videoDetail')
})

test('the packaged app reaches its server from its own origin, and uses what the phone offers', async () => {
  const { page, calls, faults, fire, start } = await shell({
    'Camera.getPhoto': () => ({ webPath: photo, format: 'png' }),
    'SpeechRecognition.available': () => ({ available: true }),
    'SpeechRecognition.checkPermissions': () => ({ speechRecognition: 'prompt' }),
    'SpeechRecognition.requestPermissions': () => ({ speechRecognition: 'granted' }),
    'SpeechRecognition.start': () => ({ matches: ['顶板淋水'] }),
  })
  await start()
  await page.getByRole('button', { name: '同意并继续' }).click()
  await passLogin(page, 'A1001')

  // A link to the running app carries the route without its leading slash: what follows `://` is
  // the path of the page.
  await fire('App.appUrlOpen', { url: 'com.korvane.teams://pagesA/vpageA/hiddenDanger/hiddenDanger' })
  await top(page).getByText('隐患描述').waitFor()
  await tap(page, '语音输入')
  await expect.poll(() => top(page).locator('textarea').first().inputValue()).toBe('顶板淋水')

  // The wait begins before the picture is taken, or the response could pass unnoticed.
  const upload = page.waitForResponse('**/functionCommon/upload')
  await top(page).locator('.van-icon-photograph').click()
  await page.getByText('拍照').click()
  await top(page).getByLabel('删除图片').waitFor()
  const { filePath } = (await (await upload).json()).data
  expect(filePath).toContain(`${address}/files/`)
  const widthOf = (src: string) => {
    const image = Object.assign(new Image(), { src })
    return image.decode().then(() => image.naturalWidth)
  }
  // An hdpi launcher icon is 72 pixels wide, so the uploaded picture can be loaded from the server
  // and has kept its size.
  expect(await page.evaluate(widthOf, filePath)).toBe(72)

  await fire('App.backButton', { canGoBack: true })
  await page.waitForURL(/vpage\/index\/index/)
  // Android ends an app that registers without the keys of a push service.
  expect(calls.map(([name]) => name)).not.toContain('PushNotifications.register')
  const ownAddress = await page.evaluate(() => localStorage.getItem('pushAddress'))
  expect(ownAddress).toMatch(/^web-/)
  // Without a push service the phone makes up an address of its own, and exactly one session must
  // carry it.
  expect(db.select().from(sessions).where(eq(sessions.pushAddress, ownAddress!)).all()).toHaveLength(1)
  expect(faults).toEqual([])
})

test('messages follow a phone to its new address, and a tap on one clears the tray', async () => {
  // Lets the test decide when the push service answers. The executor of a promise runs at once, so
  // `reach` is set before anybody can call it.
  let reach!: () => void
  const reached = new Promise<void>(resolve => (reach = resolve))
  const { page, calls, faults, fire, services, start } = await shell({}, { system: 'ios', reached })
  // What an earlier try has left in the database has other addresses.
  const [first, second] = [randomUUID(), randomUUID()]
  services.pushAddress = first
  // Looks up whatever address is current, so after the change below the same function asks for the
  // second one.
  const owner = () => db.select().from(sessions).where(eq(sessions.pushAddress, services.pushAddress)).get()?.userId
  await start()
  await passLogin(page, 'A1002')
  // The login does not wait for the push service.
  expect(owner()).toBeUndefined()
  reach()
  await expect.poll(owner).toBe('user-A1002')

  services.pushAddress = second
  const badges = () => calls.filter(([name]) => name === 'Badge.set').length
  // Counted before the restart, since the start sets the badge once more. Waiting for that call
  // also keeps it out of the list that is compared after the tap.
  const told = badges()
  await start()
  await expect.poll(owner).toBe('user-A1002')
  await expect.poll(badges).toBeGreaterThan(told)
  // The session has moved to the new address instead of being added there, so nothing is sent to
  // the old one.
  expect(db.select().from(sessions).where(eq(sessions.pushAddress, first)).all()).toEqual([])
  const before = calls.length
  await fire('PushNotifications.pushNotificationActionPerformed', {})
  await expect
    .poll(() => calls.slice(before).map(([name]) => name))
    // An iPhone takes the number from the icon together with the tray.
    .toEqual(['PushNotifications.removeAllDeliveredNotifications', 'Badge.set'])
  expect(faults).toEqual([])
})

test.each(['android', 'ios'] as const)('a report is printed and read on %s', async system => {
  const { page, calls, faults, services, start } = await shell({}, { system })
  await start()
  if (system === 'android') await page.getByRole('button', { name: '同意并继续' }).click()
  await passLogin(page, 'C1001')
  await page.goto(`${SHELL}/#/pagesD/deviceManagement/checkSummary`)
  await tap(page, '···')
  await tap(page, '打印')
  const printed = () => calls.find(([name]) => name === 'Phone.printPdf')?.[1] as { path: string; name: string }
  await expect.poll(printed).toMatchObject({ name: '点检汇总统计表' })
  // The path handed to the printer must belong to a file that the app has put into the cache.
  expect(services.cache.has(printed().path)).toBe(true)

  await tap(page, '预览')
  // Android passes the very file that was printed to another app, while on iOS the pages are drawn
  // inside this one.
  if (system === 'android')
    await expect.poll(() => calls.at(-1)).toEqual(['FileOpener.open', { filePath: printed().path }])
  else await top(page).locator('canvas').first().waitFor()
  expect(faults).toEqual([])
})

test('dictation that breaks off says so at once', async () => {
  const { page, fire, start } = await shell(
    {
      'SpeechRecognition.available': () => ({ available: true }),
      'SpeechRecognition.checkPermissions': () => ({ speechRecognition: 'granted' }),
      async 'SpeechRecognition.start'() {
        await fire('SpeechRecognition.listeningState', { status: 'started' })
        // Sent from a timer, so that the call to start has returned before listening ends. No
        // words were delivered, and the app has only this event to tell it so.
        setTimeout(() => fire('SpeechRecognition.listeningState', { status: 'stopped' }))
      },
      'SpeechRecognition.stop': () => undefined,
    },
    { system: 'ios' },
  )
  await start()
  await passLogin(page, 'A1001')
  await page.goto(`${SHELL}/#/pagesA/vpageA/hiddenDanger/hiddenDanger`)
  await top(page).getByText('隐患描述').waitFor()
  await page.clock.install()
  // Without word from the phone it would listen for ten seconds, and no time passes here.
  await page.clock.pauseAt(Date.now() + 1000)
  await tap(page, '语音输入')
  await page.getByText('没有听清，请重试').waitFor()
})

test('whoever allowed speech but not the microphone is led to the settings', async () => {
  const { page, calls, start } = await shell(
    {
      'SpeechRecognition.available': () => ({ available: true }),
      'SpeechRecognition.checkPermissions': () => ({ speechRecognition: 'granted' }),
      'SpeechRecognition.start'() {
        // The permission check reports only on speech, so the missing microphone shows itself no
        // earlier than in this error.
        throw new Error('User denied access to microphone')
      },
      'SpeechRecognition.stop': () => undefined,
    },
    { system: 'ios' },
  )
  await start()
  await passLogin(page, 'A1001')
  await page.goto(`${SHELL}/#/pagesA/vpageA/hiddenDanger/hiddenDanger`)
  await tap(page, '语音输入')
  await page.getByText('需要麦克风权限').waitFor()
  await page.getByRole('button', { name: '设置' }).click()
  await expect.poll(() => calls.at(-1)![0]).toBe('Phone.openSettings')
})

test('a new version is installed from the server or over a safe line, and from nowhere else', async () => {
  // Downloads wait for this promise. It is resolved at first, so they finish at once, until a
  // pending one is put in its place.
  let held = Promise.resolve()
  const { page, calls, start } = await shell({
    async 'Filesystem.downloadFile'({ path }: { path: string }) {
      await held
      return { path: `/data/cache/${path}` }
    },
    'FileOpener.open': () => undefined,
  })
  // Accepts the terms in advance, as they are not the subject here. The protocol is checked first
  // because the script runs in every document, and some, like a blank page, refuse access to
  // storage.
  await page.addInitScript(() => location.protocol === 'https:' && localStorage.setItem('privacyAccepted', 'true'))
  const offer = async (url: string) => {
    const release = { platform: 'android', version: '99.0.0', note: '<p>修复问题</p>', url }
    // A platform has one row, so each further offer replaces the last one.
    db.insert(releases).values(release).onConflictDoUpdate({ target: releases.platform, set: release }).run()
    await start()
    await tap(page, '确认更新')
  }
  const steps = () =>
    calls.map(([name]) => name).filter(name => !['App.getLaunchUrl', 'ScreenOrientation.lock'].includes(name))

  await offer('http://elsewhere.example/teams.apk')
  await page.getByText('安装失败').waitFor()
  // The address is turned down before anything is loaded, not just before it is opened.
  expect(steps()).toEqual([])

  await offer(`${address}/files/teams.apk`)
  await expect.poll(steps).toEqual(['Filesystem.downloadFile', 'FileOpener.open', 'App.exitApp'])
  expect(calls.find(([name]) => name === 'FileOpener.open')![1]).toEqual({
    filePath: '/data/cache/teams.apk',
    contentType: 'application/vnd.android.package-archive',
  })

  let arrive!: () => void
  held = new Promise(resolve => (arrive = resolve))
  // Emptied in place, because `steps` reads this same array.
  calls.length = 0
  await offer(`${address}/files/teams.apk`)
  await expect.poll(steps).toEqual(['Filesystem.downloadFile'])
  const turn = (isHidden: boolean) =>
    page.evaluate(hidden => {
      // Must be configurable, or the next turn could not define it again with another value.
      Object.defineProperty(document, 'hidden', { value: hidden, configurable: true })
      document.dispatchEvent(new Event('visibilitychange'))
    }, isHidden)
  // Back without a signal, while it is still loading.
  await page.route('**/version/seupdate*', route => route.abort())
  await turn(true)
  await turn(false)
  // That nothing happens cannot be polled for, hence a fixed wait here and below.
  await page.waitForTimeout(300)
  expect(await page.getByText('下载中...').isVisible()).toBe(true)
  await turn(true)
  // The download ends while the app is hidden. The installer has to wait until the user is back,
  // so the list of steps does not grow yet.
  arrive()
  await page.waitForTimeout(300)
  expect(steps()).toEqual(['Filesystem.downloadFile'])
  await turn(false)
  await expect.poll(steps).toEqual(['Filesystem.downloadFile', 'FileOpener.open', 'App.exitApp'])
  // Otherwise every later start on this database would be offered the update.
  db.delete(releases).run()
})

test('a document is shown where a web view keeps the server from its storage', async () => {
  const { page, context } = await shell()
  await context.addInitScript(() => {
    // Only the document page is opened with a query, so storage stays as it was everywhere else.
    if (location.search)
      Object.defineProperty(window, 'localStorage', {
        get: () => {
          throw new DOMException('denied', 'SecurityError')
        },
      })
  })
  await page.goto(`${address}/?_xdoc=${encodeURIComponent(`${address}/files/none.docx`)}`)
  // A message from the page itself, even this one, shows that its script got past the denied
  // storage and tried to load the document.
  await page.getByText('加载失败').waitFor()
})

test('other origins than the packaged app stay shut out', async () => {
  const ask = async (origin: string) => {
    // Node, unlike a browser, lets these headers be set by hand, so the preflight can be sent for
    // any origin.
    const headers = { origin, 'access-control-request-method': 'GET', 'access-control-request-headers': 'token' }
    const reply = await fetch(`${address}/getLoginUser`, { method: 'OPTIONS', headers })
    return [reply.headers.get('access-control-allow-origin'), reply.headers.get('access-control-allow-headers')]
  }
  expect(await ask('capacitor://localhost')).toEqual(['capacitor://localhost', 'token'])
  // Missing headers read as null, and without them a browser blocks the request.
  expect(await ask('https://elsewhere.example')).toEqual([null, null])
})
