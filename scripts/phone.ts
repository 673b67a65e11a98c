import { build } from 'vite'
import { updateProjects } from './phoneProjects'

/** The app for phones: its pages, packed into the Android and iOS projects. */
if (!/^https:\/\/[^/]+/.test(process.env.VITE_SERVER ?? '')) {
  // Phones refuse open lines.
  console.error(
    '请用 VITE_SERVER 指定手机访问的服务器（https），例如：VITE_SERVER=https://teams.example.com npm run phone',
  )
  process.exit(1)
}
await build({ mode: 'phone', logLevel: 'warn', build: { outDir: '../dist-phone' } })
updateProjects(process.cwd())
console.log('android 和 ios 两个工程已更新，可用 Android Studio 或 Xcode 打包')
