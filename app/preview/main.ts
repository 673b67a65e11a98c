import { createApp } from 'vue'
import { ownFile } from '../components/documents/ownFile'
import Preview from './Preview.vue'

/** In place of the app: a page with nothing but this document. */
export function showDocument(address: string): void {
  const path = ownFile(address)
  createApp(Preview, { src: path && location.origin + path }).mount('#app')
}
