/** Courses and pieces of expertise are one lesson, or a series of chapters. */
export const CourseType = { single: 0, series: 1 } as const

/** What a lesson is. */
export const FileType = { video: 0, article: 1 } as const
