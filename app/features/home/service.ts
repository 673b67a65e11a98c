export const loadHome = () => import('./Home.vue')

/** Loads the home page in advance, so that it opens at once. */
export const prepareHome = () => void loadHome().catch(() => undefined)
