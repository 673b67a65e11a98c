import { isShell } from './appInfo'

/** The number on the app's icon, where the system shows one. */
export function setBadge(count: number): void {
  const set = isShell
    ? import('@capawesome/capacitor-badge').then(({ Badge }) => Badge.set({ count }))
    : navigator.setAppBadge?.(count)
  set?.catch(reason => console.error('设置角标失败：', reason))
}
