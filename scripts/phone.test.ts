/*
 * Checks the committed Android and iOS projects without changing them. The first test repeats the
 * update in a temporary copy and compares the project files that count as text on both sides, so a
 * forgotten update shows up as a difference. The second reads the paths that the projects give for
 * their plugins and looks for the files there.
 */
import {
  cpSync,
  existsSync,
  mkdirSync,
  mkdtempSync,
  readFileSync,
  readdirSync,
  rmSync,
  symlinkSync,
  writeFileSync,
} from 'node:fs'
import { tmpdir } from 'node:os'
import { join, resolve } from 'node:path'
import { afterAll, expect, test } from 'vitest'
import { updateProjects } from './phoneProjects'

const copy = mkdtempSync(join(tmpdir(), 'phone-'))
// The link to the packages goes with the folder, but not what it points to.
afterAll(() => rmSync(copy, { recursive: true, force: true }))

/** What is kept of the projects; pages and settings are copied into them anew each time. */
const kept = (root: string) =>
  Object.fromEntries(
    ['android', 'ios']
      .flatMap(folder => readdirSync(join(root, folder), { recursive: true, withFileTypes: true }))
      .filter(file => file.isFile() && /\.(gradle|xml|plist|swift|pbxproj|java)$|Podfile$/.test(file.name))
      .map(file => join(file.parentPath, file.name).slice(root.length + 1))
      .filter(path => !/capacitor-cordova|\/config\.xml$|\/(build|Pods)\//.test(path))
      // From the copy the way to the packages is another one.
      .map(path => [path, readFileSync(join(root, path), 'utf8').replace(/[^'"]*node_modules/g, 'node_modules')]),
  )

test('both phone projects are up to date with the version, the settings and the plugins', () => {
  for (const part of ['android', 'ios', 'package.json', 'capacitor.config.json'])
    cpSync(part, join(copy, part), { recursive: true })
  // updateProjects starts the Capacitor command from node_modules below the folder that it is
  // given.
  symlinkSync(resolve('node_modules'), join(copy, 'node_modules'))
  mkdirSync(join(copy, 'dist-phone'))
  // A bare page will do in place of a build, as kept leaves HTML files out of the comparison.
  writeFileSync(join(copy, 'dist-phone/index.html'), '<html><head></head></html>')
  updateProjects(copy)
  expect(kept(resolve('.')), 'run `npm run phone` and commit what it changes').toEqual(kept(copy))
})

test('every plugin is where the projects look for it, under the name that they ask for', () => {
  const named = (file: string, entry: RegExp) =>
    [...readFileSync(file, 'utf8').matchAll(entry)].map(match => match.slice(1))
  const places = [
    ...named('ios/App/Podfile', /pod '(.+)', :path => '(.+)'/g).map(([pod, path]) =>
      join('ios/App', path!, `${pod}.podspec`),
    ),
    ...named('android/capacitor.settings.gradle', /new File\('(.+)'\)/g).map(([path]) =>
      join('android', path!, 'build.gradle'),
    ),
  ]
  // Patterns that match nothing would give an empty list, and the check below would pass without
  // having looked at a single plugin.
  expect(places.length).toBeGreaterThan(20)
  expect(places.filter(place => !existsSync(place))).toEqual([])
})
