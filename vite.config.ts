import { existsSync } from 'node:fs'
import { readFile, readdir, writeFile } from 'node:fs/promises'
import { join } from 'node:path'
import { promisify } from 'node:util'
import { brotliCompress, gzip } from 'node:zlib'
import { VantResolver } from '@vant/auto-import-resolver'
import vue from '@vitejs/plugin-vue'
import components from 'unplugin-vue-components/vite'
import { defineConfig, type Plugin, type Rolldown } from 'vite'
import shell from './capacitor.config.json' with { type: 'json' }
import app from './package.json' with { type: 'json' }
import { catalogue } from './scripts/catalogue.ts'
import './scripts/componentTypes.ts'
import { dropLineBreaks } from './scripts/lineBreaks.ts'

/** The app brings the files of its pages itself, and all of them ahead but the large viewers of documents. */
const ownLoader: Plugin = {
  name: 'own-loader',
  apply: 'build',
  enforce: 'pre',
  load: id =>
    id.endsWith('vite/preload-helper.js')
      ? `export { load as __vitePreload } from '${join(import.meta.dirname, 'app/platform/files.ts')}'`
      : undefined,
  // At the end: the page may take an entry file into itself.
  generateBundle: {
    order: 'post',
    handler(_, bundle) {
      const code = Object.keys(bundle).filter(file => /\.(js|css)$/.test(file) && !/\/(pdf|docx|xlsx)/.test(file))
      const styles = Object.values(bundle).map(file => (file.type === 'asset' ? String(file.source) : ''))
      const pictures = styles.flatMap(style => [...style.matchAll(/url\(\/(static\/[^)]+)/g)].map(([, path]) => path))
      const files = ['assets/icons.woff2', ...code.sort(), ...pictures]
      this.emitFile({ type: 'asset', fileName: 'pages.json', source: JSON.stringify(files) })
    },
  },
}

/** Compressed once at build time, so that the server only hands files out. A phone has them in its package. */
const compressed: Plugin = {
  name: 'compressed',
  apply: (_, { command, mode }) => command === 'build' && mode !== 'phone',
  async writeBundle({ dir }) {
    const files = (await readdir(dir!, { recursive: true })).filter(file => /\.(js|css|html|svg|json)$/.test(file))
    await Promise.all(
      files.map(async file => {
        const content = await readFile(join(dir!, file))
        await writeFile(join(dir!, `${file}.br`), await promisify(brotliCompress)(content))
        await writeFile(join(dir!, `${file}.gz`), await promisify(gzip)(content))
      }),
    )
  },
}

/**
 * The kit carries its icon font within its styles. As a file of its own it loads when the first icon is drawn. No other
 * host is asked for it.
 */
const iconFontApart: Plugin = {
  name: 'icon-font-apart',
  generateBundle(_, bundle) {
    for (const file of Object.values(bundle)) {
      if (file.type !== 'asset' || !file.fileName.endsWith('.css')) continue
      file.source = String(file.source).replace(
        /url\(data:font\/woff2[^,]*,([^)]*)\)\s*format\("woff2"\),[^}]*/,
        (_, font: string) => {
          this.emitFile({ type: 'asset', fileName: 'assets/icons.woff2', source: Buffer.from(font, 'base64') })
          return 'url(icons.woff2)'
        },
      )
    }
  },
}

/** Where a web view runs no modules beside the page, the page imports what the worker exports. */
const keptExports: Plugin = {
  name: 'kept-exports',
  options: options => ({ ...options, preserveEntrySignatures: 'strict' }),
}

/** What the gallery tells of the shared components. */
const described: Plugin = {
  name: 'described',
  resolveId: id => (id === 'virtual:catalogue' ? `\0${id}` : undefined),
  load: id => (id === '\0virtual:catalogue' ? `export default ${JSON.stringify(catalogue())}` : undefined),
}

/**
 * A request takes long underground, whatever its size: what is needed until somebody has logged in comes in one
 * file, then what the home needs, what several pages share, and the pages of each feature together.
 */
const codeSplitting: Rolldown.CodeSplittingOptions = {
  groups: [
    { name: 'start', test: /app.(main\.ts|features.(launch.Launch|account.PasswordLogin)\.vue)/, priority: 3 },
    { name: 'home', test: /app.features.home.Home\.vue/, priority: 2 },
    { name: 'shared', test: /app.(components|core|platform)|contract|vant/, minShareCount: 2, priority: 1 },
    { name: id => /app.features.(\w+)/.exec(id)?.[1] ?? null },
  ],
}

/** Web views of 2020. What they lack beyond the language is in `app/platform/older.ts`, or left alone. */
const browsers = ['chrome87', 'ios14']

export default defineConfig({
  root: 'app',
  publicDir: join(import.meta.dirname, 'app/public'),
  define: {
    'import.meta.env.VITE_APP_ID': JSON.stringify(shell.appId),
    'import.meta.env.VITE_APP_VERSION': JSON.stringify(app.version),
    'import.meta.env.VITE_ANDROID_PUSH': JSON.stringify(existsSync('android/app/google-services.json')),
  },
  cacheDir: process.env.VITE_CACHE,
  plugins: [
    vue({ template: { compilerOptions: { nodeTransforms: [dropLineBreaks] } } }),
    components({
      dirs: [join(import.meta.dirname, 'app/components')],
      resolvers: [VantResolver()],
      dts: false,
    }),
    described,
    iconFontApart,
    ownLoader,
    compressed,
  ],
  worker: { format: 'es', plugins: () => [keptExports] },
  build: {
    outDir: '../dist',
    emptyOutDir: true,
    target: browsers,
    chunkSizeWarningLimit: 700,
    modulePreload: { polyfill: false },
    rolldownOptions: {
      checks: { pluginTimings: false },
      output: { codeSplitting },
    },
  },
})
