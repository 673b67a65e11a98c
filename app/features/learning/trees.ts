import { Role } from '../../../contract/core/roles'
import { byFile, byType, type Corner } from '../../components/courses/courseWords'
import { $api, dataOf } from '../../core/api'
import { getOrgId } from '../../core/session'
import { storage } from '../../platform/storage'

interface Tree {
  /** Gives courses to others to learn. */
  canIssue: boolean
  /** The number of chapters that the cards of the home tell. */
  chapters: 'chapterNum' | 'publishedChapterNum'
  cornerInPackage: Corner
  watched: string
}

/** What differs between the learning pages of the roles. */
export const learningTrees: Record<Role, Tree> = {
  [Role.member]: { canIssue: false, chapters: 'chapterNum', cornerInPackage: byFile, watched: '人观看' },
  [Role.leader]: { canIssue: true, chapters: 'publishedChapterNum', cornerInPackage: byType, watched: '人次观看' },
  [Role.district]: { canIssue: true, chapters: 'publishedChapterNum', cornerInPackage: byType, watched: '人观看' },
}

/** The unit whose courses somebody studies: a district's own, or for a team the one above it. */
export const unitOfCourses = async (role: Role): Promise<string> =>
  role === Role.district ? getOrgId() : (await dataOf($api.get('/Org/findById', { id: getOrgId() }))).parentId

/** The highest unit that somebody belongs to. */
export const topUnit = (role: Role) => (role === Role.district ? getOrgId() : (storage.get('orgIdList') || [])[0])
