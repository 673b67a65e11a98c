/*
 * Sets up linting for the project and adds a rule of its own, `house/rooms`, that keeps folders
 * apart. For a relative import, `check` takes the importing file's path from the root, `complaint`
 * resolves the target against it and looks both up in `reach`, and a returned message becomes an
 * error at the import. In the exported list, later entries override earlier ones for the files
 * they match, so the stricter block for phones stands last.
 */
import { dirname, relative, resolve } from 'node:path'
import compat from 'eslint-plugin-compat'
import vue from 'eslint-plugin-vue'
import ts from 'typescript-eslint'

const root = import.meta.dirname

/** What each room of the house may reach, besides itself. */
const reach = {
  contract: [],
  'app/platform': ['contract'],
  'app/core': ['app/platform', 'contract'],
  'app/components': ['app/core', 'app/platform', 'contract'],
  'app/features': ['app/components', 'app/core', 'app/platform', 'contract'],
  'app/gallery': ['app/components', 'app/core', 'app/platform', 'contract'],
  'server/core': ['contract'],
  'server/features': ['server/core', 'contract'],
}
/**
 * `app/core/dates.ts` gives `app/core`, and `scripts/bench.ts` gives undefined. The added slash
 * keeps `contract` from matching a folder named `contracts`.
 */
const roomOf = file => Object.keys(reach).find(room => file.startsWith(`${room}/`))
/**
 * Undefined outside the two features folders, so files within `app/core`, for example, count as
 * one feature.
 */
const featureOf = file => /^(?:app|server)\/features\/([^/]+)\//.exec(file)?.[1]

/**
 * Returns the message for a forbidden import, or undefined for an allowed one.
 */
function complaint(file, source, isType) {
  const target = relative(root, resolve(root, dirname(file), source))
  const [from, to] = [roomOf(file), roomOf(target)]
  const isTest = /(\.test|\/testing)\.ts$/.test(file)
  // Files outside the rooms, such as scripts, may import anything. Tests may also reach testing
  // helpers and `tests/`.
  if (!from || (isTest && (target.endsWith('/testing') || target.startsWith('tests/')))) return
  if (from !== to && !reach[from].includes(to)) return `${from} does not reach into ${to ?? target}.`
  // Within `app/features`, `tasks/list.ts` may import `../team/service` but not `../team/list`.
  if (from === to && featureOf(file) !== featureOf(target) && !/\/(service|tables)(\.ts)?$/.test(target))
    return 'Ask another feature through its service.'
  // Type imports vanish when compiled, so they bring no schema into the app. `core/endpoint` may
  // be imported for its values too.
  if (
    from.startsWith('app/') &&
    /\/(endpoints|schema|endpoint)$/.test(target) &&
    to === 'contract' &&
    !isType &&
    !/core\/endpoint$/.test(target)
  )
    return 'Schemas stay on the server: import types only.'
}

function check(context, node, isType) {
  const source = node.source.value
  // Skips packages, and dynamic imports whose path is not a plain string.
  if (typeof source !== 'string' || !source.startsWith('.')) return
  const message = complaint(relative(root, context.filename), source, isType)
  if (message) context.report({ node, message })
}

const rooms = {
  create: context => ({
    // The kind belongs to the whole declaration: `import { type A }` still counts as a value
    // import, `import type { A }` does not.
    ImportDeclaration: node => check(context, node, node.importKind === 'type'),
    ImportExpression: node => check(context, node, false),
  }),
}

export default ts.config(
  { ignores: ['dist', 'dist-phone', 'android', 'ios', 'data', 'node_modules', 'app/components.d.ts', 'app/public'] },
  ...ts.configs.recommended,
  ...vue.configs['flat/essential'],
  { files: ['**/*.vue'], languageOptions: { parserOptions: { parser: ts.parser } } },
  {
    plugins: { house: { rules: { rooms } } },
    rules: {
      'house/rooms': 'error',
      'no-undef': 'off',
      'vue/no-mutating-props': ['error', { shallowOnly: true }],
      'vue/multi-word-component-names': 'off',
      '@typescript-eslint/no-explicit-any': 'error',
      '@typescript-eslint/no-unused-expressions': 'off',
      '@typescript-eslint/no-unused-vars': ['error', { argsIgnorePattern: '^_', varsIgnorePattern: '^_' }],
      eqeqeq: ['error', 'smart'],
      'prefer-const': 'error',
    },
  },
  {
    // What runs on phones keeps to what their web views have: those in `browserslist`.
    files: ['app/**/*.{ts,vue}', 'contract/**/*.ts'],
    ignores: ['**/*.test.ts', 'app/gallery/**', 'app/**/testing.ts'],
    plugins: { compat },
    // These are asked for before they are used.
    settings: { lintAllEsApis: true, polyfills: ['navigator.setAppBadge', 'document.fullscreenElement'] },
    rules: {
      'compat/compat': 'error',
      'no-restricted-properties': [
        'error',
        ...['timeout', 'any'].map(property => ({
          object: 'AbortSignal',
          property,
          message: 'Older web views do not have it.',
        })),
        ...['findLast', 'findLastIndex', 'toSorted', 'toReversed', 'toSpliced'].map(property => ({
          property,
          message: 'Older web views do not have it.',
        })),
      ],
    },
  },
)
