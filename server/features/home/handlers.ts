/*
 * Answers every banner row in ascending `sort`, with `isDisable` left in for the caller to read.
 */
import { asc } from 'drizzle-orm'
import type { home } from '../../../contract/home/endpoints'
import { db } from '../../core/database'
import type { Handlers } from '../../core/session'
import { banners } from './tables'

export const homeHandlers: Handlers<typeof home> = {
  'GET /Banner/query': () => db.select().from(banners).orderBy(asc(banners.sort)).all(),
}
