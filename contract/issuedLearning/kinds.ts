/** What can be issued to people to be learned: courses, and the four kinds of library items. */
export type ItemKind = 'course' | 'skillDisclose' | 'accidentCases' | 'docLearning' | 'expertise'

/** How far somebody is with what was issued to him. */
export const LearnedState = { open: 0, learned: 1, learning: 2 } as const
export type LearnedState = (typeof LearnedState)[keyof typeof LearnedState]
