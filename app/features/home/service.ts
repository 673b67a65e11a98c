import { $api } from '../../core/api'

/** Loads the home page while the user still types, so that it opens at once. */
export function prepareHome(): void {
  import('./Home.vue').catch(() => undefined)
  // The addresses of the banners have to be asked for before their pictures can be.
  $api.get('/Banner/query').then(
    ({ code, data }) => code === 0 && data.forEach(({ banner }) => (new Image().src = banner)),
    () => undefined,
  )
}
