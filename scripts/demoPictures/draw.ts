import { join } from 'node:path'
import { openBrowser } from '../browser'
import { covers, machines } from './machines'
import { papers } from './papers'
import { scenes } from './scenes'
import { sites } from './sites'

/**
 * Draws the photographs and signatures of the demo mine as phones would send them. Run it when a drawing has changed.
 */
const folder = join(import.meta.dirname, '../../server/core/demoPictures')

const browser = await openBrowser()
const page = await browser.newPage()
for (const [kind, drawings] of Object.entries({
  cover: covers,
  demo: papers,
  life: scenes,
  machine: machines,
  site: sites,
}))
  for (const [name, drawing] of Object.entries(drawings)) {
    await page.setContent(`<style>body { margin: 0 } svg { display: block }</style>${drawing}`)
    await page.locator('svg').screenshot({ path: join(folder, `${kind}-${name}.png`), omitBackground: true })
  }
await browser.close()
