import { resolve } from 'node:path'
import { expect, test } from 'vitest'
import { db } from '../server/core/database'
import { releases } from '../server/features/launch/tables'
import { address, tap, top } from './browser'
import { onPhone, SHELL, shell } from './shell'

const photo = onPhone(resolve('android/app/src/main/res/mipmap-hdpi/ic_launcher.png'))

test('the packaged app reaches its server from its own origin, and uses what the phone offers', async () => {
  const { page, calls, faults, fire } = await shell({
    'App.getLaunchUrl': () => undefined,
    'Badge.set': () => undefined,
    'Camera.getPhoto': () => ({ webPath: photo, format: 'png' }),
    'PushNotifications.removeAllDeliveredNotifications': () => undefined,
    'ScreenOrientation.lock': () => undefined,
    'SpeechRecognition.available': () => ({ available: true }),
    'SpeechRecognition.checkPermissions': () => ({ speechRecognition: 'prompt' }),
    'SpeechRecognition.requestPermissions': () => ({ speechRecognition: 'granted' }),
    'SpeechRecognition.start': () => ({ matches: ['顶板淋水'] }),
  })
  await page.goto(SHELL)
  await page.getByPlaceholder('请输入账号').fill('A1001')
  await page.getByPlaceholder('密码', { exact: true }).fill('Demo1234')
  await page.getByRole('button', { name: '立即登录' }).click()
  await page.waitForURL(/vpage\/index\/index/)

  await fire('App.appUrlOpen', { url: 'com.korvane.teams://pagesA/vpageA/hiddenDanger/hiddenDanger' })
  await top(page).getByText('隐患描述').waitFor()
  await tap(page, '语音输入')
  await expect.poll(() => top(page).locator('textarea').first().inputValue()).toBe('顶板淋水')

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
  expect(await page.evaluate(widthOf, filePath)).toBe(72)

  await fire('PushNotifications.pushNotificationActionPerformed', {})
  await fire('App.backButton', { canGoBack: true })
  await page.waitForURL(/vpage\/index\/index/)
  expect(calls.map(([name]) => name)).toEqual(
    expect.arrayContaining(['ScreenOrientation.lock', 'PushNotifications.removeAllDeliveredNotifications']),
  )
  expect(faults).toEqual([])
})

test('a new version is installed from the server or over a safe line, and from nowhere else', async () => {
  const { page, calls } = await shell({
    'App.getLaunchUrl': () => undefined,
    'App.exitApp': () => undefined,
    'Filesystem.getUri': ({ path }: { path: string }) => ({ uri: `file:///cache/${path}` }),
    'FileTransfer.downloadFile': () => ({}),
    'FileOpener.open': () => undefined,
  })
  const offer = async (url: string) => {
    const release = { platform: 'android', version: '99.0.0', note: '<p>修复问题</p>', url }
    db.insert(releases).values(release).onConflictDoUpdate({ target: releases.platform, set: release }).run()
    await page.goto('about:blank')
    await page.goto(SHELL)
    await tap(page, '确认更新')
  }
  const steps = () => calls.map(([name]) => name).filter(name => name !== 'App.getLaunchUrl')

  await offer('http://elsewhere.example/teams.apk')
  await page.getByText('安装失败').waitFor()
  expect(steps()).toEqual([])

  await offer(`${address}/files/teams.apk`)
  await expect.poll(steps).toEqual(['Filesystem.getUri', 'FileTransfer.downloadFile', 'FileOpener.open', 'App.exitApp'])
  expect(calls.find(([name]) => name === 'FileOpener.open')![1]).toEqual({
    filePath: 'file:///cache/teams.apk',
    contentType: 'application/vnd.android.package-archive',
  })
  db.delete(releases).run()
})

test('other origins than the packaged app stay shut out', async () => {
  const ask = async (origin: string) => {
    const headers = { origin, 'access-control-request-method': 'GET', 'access-control-request-headers': 'token' }
    const reply = await fetch(`${address}/getLoginUser`, { method: 'OPTIONS', headers })
    return [reply.headers.get('access-control-allow-origin'), reply.headers.get('access-control-allow-headers')]
  }
  expect(await ask('capacitor://localhost')).toEqual(['capacitor://localhost', 'token'])
  expect(await ask('https://elsewhere.example')).toEqual([null, null])
})
