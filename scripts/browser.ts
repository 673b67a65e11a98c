import { accessSync, constants } from 'node:fs'
import { delimiter, join } from 'node:path'
import { chromium, type Page } from 'playwright-core'

/** The browser of this machine, or the one that the setting `CHROMIUM` names. Without windows it is a third faster. */
function findBrowser(): string {
  const names = ['chromium-headless-shell', 'chromium', 'chromium-browser', 'google-chrome', 'google-chrome-stable']
  const places = (process.env.PATH ?? '').split(delimiter).flatMap(folder => names.map(name => join(folder, name)))
  const found = [process.env.CHROMIUM ?? '', ...places].find(path => {
    try {
      accessSync(path, constants.X_OK)
      return true
    } catch {
      return false
    }
  })
  if (!found) throw new Error('No Chromium on the PATH. Install it, or name one in CHROMIUM.')
  return found
}

export const openBrowser = () =>
  chromium.launch({ executablePath: findBrowser(), args: ['--disable-gpu', '--disable-background-networking'] })

/** The page on top: those beneath stay alive and must not be found. */
export const top = (page: Page) => page.locator('.page:not(.covered)')

/** Goes from the login page to the home of a person of the demo mine. */
export async function passLogin(page: Page, jobNumber: string): Promise<void> {
  const login = top(page)
  await login.getByPlaceholder('请输入账号').fill(jobNumber)
  await login.getByPlaceholder('密码', { exact: true }).fill('Demo1234')
  await login.getByRole('button', { name: '立即登录' }).click()
  await page.waitForURL(/vpage\/index\/index/)
}
