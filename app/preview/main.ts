import { createApp } from 'vue'
import Preview from './Preview.vue'
import { ownFile } from './ownFile'

/** In place of the app: a page with nothing but this document. */
export const showDocument = (address: string) => createApp(Preview, { src: ownFile(address) }).mount('#app')
