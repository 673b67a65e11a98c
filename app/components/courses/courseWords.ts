import { CourseType, FileType } from '../../../contract/learning/types'
/** What the corner of a course's picture says. */
export type Corner = (course: { type: number; fileType: number }) => string[]

const ofFile = (fileType: number) =>
  fileType === FileType.video ? ['视频'] : fileType === FileType.article ? ['文章'] : []

/** A series is one, whatever it consists of. */
export const byType: Corner = ({ type, fileType }) =>
  type === CourseType.series ? ['系列'] : type === CourseType.single ? ofFile(fileType) : []

/** Only articles are told apart from a series of them. */
export const byFile: Corner = ({ type, fileType }) =>
  fileType === FileType.article && type === CourseType.series ? ['系列'] : ofFile(fileType)

export const byBoth: Corner = ({ type, fileType }) => [
  ...ofFile(fileType),
  ...(type === CourseType.series ? ['系列'] : []),
]
