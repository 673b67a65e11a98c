/** What the corner of a course's picture says. */
export type Corner = (course: { type: number; fileType: number }) => string[]

const ofFile = (fileType: number) => (fileType === 0 ? ['视频'] : fileType === 1 ? ['文章'] : [])

/** A series is one, whatever it consists of. */
export const byType: Corner = ({ type, fileType }) => (type === 1 ? ['系列'] : type === 0 ? ofFile(fileType) : [])

/** Only articles are told apart from a series of them. */
export const byFile: Corner = ({ type, fileType }) => (fileType === 1 && type === 1 ? ['系列'] : ofFile(fileType))

export const byBoth: Corner = ({ type, fileType }) => [...ofFile(fileType), ...(type === 1 ? ['系列'] : [])]
