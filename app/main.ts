import { createApp } from 'vue'
import App from './App.vue'
import { roleHome } from './core/session'
import { pages } from './pages'
import { startNavigator } from './platform/navigator'
import './styles/tokens.css'
import './styles/base.css'

// Wheels and swipes of the kit hear touch only.
if (!('ontouchstart' in window)) void import('@vant/touch-emulator')

startNavigator(pages, roleHome)
createApp(App).mount('#app')
