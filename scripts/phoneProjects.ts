import { execFileSync } from 'node:child_process'
import { readFileSync, writeFileSync } from 'node:fs'
import { join } from 'node:path'

/** Brings the Android and iOS projects in this folder up to the app's version, settings, plugins and pages. */
export function updateProjects(root: string): void {
  const { version, build } = JSON.parse(readFileSync(join(root, 'package.json'), 'utf8'))
  const project = join(root, 'ios/App/App.xcodeproj/project.pbxproj')
  writeFileSync(
    project,
    readFileSync(project, 'utf8')
      .replace(/MARKETING_VERSION = [^;]*/g, `MARKETING_VERSION = ${version}`)
      .replace(/CURRENT_PROJECT_VERSION = [^;]*/g, `CURRENT_PROJECT_VERSION = ${build}`),
  )
  execFileSync(process.execPath, [join(root, 'node_modules/@capacitor/cli/bin/capacitor'), 'sync'], {
    cwd: root,
    stdio: 'pipe',
  })
}
