/*
 * Answers the queries for tool categories and for pages of tools. Both read the whole category
 * table, one to return it and the other to widen a chosen category to its branch.
 */
import { and, asc, inArray } from 'drizzle-orm'
import type { handover } from '../../../contract/handover/endpoints'
import { db } from '../../core/database'
import { branchOf } from '../../core/groups'
import { pageOf } from '../../core/paging'
import { contains } from '../../core/search'
import type { Handlers, Only } from '../../core/session'
import { toolCategories, tools } from './tables'

const categories = () => db.select().from(toolCategories).orderBy(asc(toolCategories.id)).all()

/**
 * Without a `typeId` the condition is undefined and `and` drops it, so no category is excluded.
 * Codes are unique, which keeps the order of the pages fixed.
 */
export const toolHandlers: Handlers<Only<typeof handover, 'GET /ToolsCategory/query' | 'GET /tools/pageQuery'>> = {
  'GET /ToolsCategory/query': () => categories().map(row => ({ ...row, parentId: row.parentId ?? '' })),
  'GET /tools/pageQuery': ({ blurry, code, typeId, ...paging }) =>
    pageOf(
      tools,
      and(
        contains(blurry, tools.code, tools.name),
        contains(code, tools.code),
        typeId ? inArray(tools.typeId, branchOf(categories(), typeId)) : undefined,
      ),
      paging,
      [asc(tools.code)],
    ),
}
