/** Can be called ahead, so that the home page stands as soon as it is opened. */
export const loadHome = () => import('./Home.vue')
