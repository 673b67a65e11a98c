/*
 * Renders one SVG logo to PNG files in a browser, each at its own size, and writes them straight
 * into the phone projects. A list of paths, sizes, pictures and styles drives a single page that
 * is resized for each entry.
 */
import { readFileSync } from 'node:fs'
import { openBrowser } from './browser'

/** Draws the icons and the start picture of the phone projects from the logo. Run it when the logo has changed. */
const logo = readFileSync('app/public/static/images/logo.svg', 'utf8')
/**
 * Without its rounded corners the logo fills the whole square, so that a circle or the mask of iOS
 * can cut it.
 */
const square = logo.replace(/ rx="14"/, '')

const android = { mdpi: 48, hdpi: 72, xhdpi: 96, xxhdpi: 144, xxxhdpi: 192 }
const assets = 'ios/App/App/Assets.xcassets'
const pictures = [
  ...Object.entries(android).flatMap(([density, size]) => {
    const folder = `android/app/src/main/res/mipmap-${density}`
    return [
      { path: `${folder}/ic_launcher.png`, size, picture: logo },
      { path: `${folder}/ic_launcher_round.png`, size, picture: square, style: 'border-radius: 50%' },
    ]
  }),
  { path: `${assets}/AppIcon.appiconset/AppIcon-512@2x.png`, size: 1024, picture: square },
  {
    path: `${assets}/Splash.imageset/splash.png`,
    size: 2732,
    picture: logo,
    style: 'padding: 43%; background: #F8F8F8',
  },
]

const browser = await openBrowser()
const page = await browser.newPage()
for (const { path, size, picture, style = '' } of pictures) {
  await page.setViewportSize({ width: size, height: size })
  const source = `data:image/svg+xml;base64,${Buffer.from(picture).toString('base64')}`
  // The viewport is square, so 100vw serves as height too. For the start picture, 43% padding on
  // either side leaves 14% of 2732, a logo about 382 pixels wide.
  await page.setContent(
    `<body style="margin: 0"><img src="${source}" style="display: block; box-sizing: border-box; width: 100vw; height: 100vw; ${style}">`,
  )
  await page.screenshot({ path, omitBackground: true })
}
await browser.close()
