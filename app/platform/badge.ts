/** The number on the app's icon, where the system shows one. */
export function setBadge(count: number): void {
  navigator.setAppBadge?.(count).catch(reason => console.error('设置角标失败：', reason))
}
