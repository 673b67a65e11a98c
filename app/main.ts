import './platform/older'
import { createApp } from 'vue'
import App from './App.vue'
import { BASE_URL, isAsking } from './core/api'
import { tellLogout } from './core/logout'
import { deliver } from './core/outbox'
import { keepPush } from './core/push'
import { isLogin, roleHome } from './core/session'
import { showUnread } from './core/unread'
import { followUser } from './core/user'
import PrivacyPrompt from './features/launch/PrivacyPrompt.vue'
import { pages } from './pages'
import { isAndroid, isShell, leaveByBackKey } from './platform/appInfo'
import { loadAhead } from './platform/files'
import { keepIcons } from './platform/icons'
import { closeKeyboardAfterSearch, replaceFigures, writePlainFigures } from './platform/keyboard'
import { followLinks } from './platform/links'
import { startNavigator } from './platform/navigator'
import { lockPortrait } from './platform/orientation'
import { onNotificationTap } from './platform/push'
import { catchSecondTaps } from './platform/secondTaps'
import { onSignal } from './platform/signal'
import { storage } from './platform/storage'
import './styles/tokens.css'
import './styles/base.css'

// Wheels and swipes of the kit hear touch only.
if (!('ontouchstart' in window)) void import('@vant/touch-emulator')

const gallery = {
  path: '/pages/gallery',
  title: '组件',
  isPublic: true as const,
  screen: () => import('./gallery/Gallery.vue'),
}

function startApp(): void {
  storage.set('apphost', BASE_URL)
  storage.set('imgurl', BASE_URL)
  keepIcons()
  startNavigator(import.meta.env.DEV ? [...pages, gallery] : pages, roleHome)
  createApp(App).mount('#app')

  closeKeyboardAfterSearch()
  catchSecondTaps()
  replaceFigures()
  writePlainFigures()
  // On iOS, what is touched shows it only where somebody listens.
  document.addEventListener('touchstart', () => {}, { passive: true })
  void loadAhead(() => isLogin() && !isAsking())
  // An iPhone clears no tray for an app that has not registered since it started.
  void keepPush().then(() => onNotificationTap(showUnread))
  void lockPortrait()
  void tellLogout()
  void followUser()
  void showUnread()
  void deliver()
  onSignal(deliver)
  onSignal(followUser)
  document.addEventListener('visibilitychange', () => {
    void followUser()
    void showUnread()
    if (!document.hidden) void deliver()
  })
}

/**
 * On Android the terms come first, whatever page the app is opened at. Until they are accepted, nothing is asked for or
 * stored.
 */
function begin(): void {
  void leaveByBackKey()
  if (!isAndroid || storage.get('privacyAccepted')) return startApp()
  const prompt = createApp(PrivacyPrompt, {
    onAccept() {
      prompt.unmount()
      startApp()
    },
  })
  prompt.mount('#app')
}

const viewed = new URLSearchParams(location.search).get('_xdoc')
if (viewed === null) {
  // A link that started the app names its first page.
  if (isShell) void followLinks().catch(console.error).then(begin)
  else begin()
} else void import('./preview/main').then(({ showDocument }) => showDocument(viewed))
