export const loadHome = () => import('./Home.vue')

/** Loads the home page while the user still types, so that it opens at once. */
export const prepareHome = () => void loadHome().catch(() => undefined)
