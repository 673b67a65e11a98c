export { default as TodoList } from './TodoList.vue'
export { homeSearches } from './todos'
export { orderBy, useTodos } from './useTodos'
