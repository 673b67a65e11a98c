export const loadHome = () => import('./Home.vue')

/** While something else is still shown, so that the home page stands as soon as it opens. */
export const prepareHome = () => void loadHome().catch(() => undefined)
