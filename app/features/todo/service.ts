export { default as TodoList } from './TodoList.vue'
export { approvals, Scope, searches } from './todos'
export { orderBy, useTodos } from './useTodos'
