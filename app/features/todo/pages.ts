/*
 * Registers the to-do screen, loaded on demand and drawing its own bar.
 */
import type { PageRecord } from '../../platform/pages'
import { inTrees } from '../../platform/tree'

const screen = () => import('./TodoPage.vue')

export const pages: PageRecord[] = [...inTrees('vpage/backlog/index', { title: '待办', ownBar: true, screen })]
