/** What a message is about. */
export const MessageType = {
  system: 0,
  task: 1,
  learning: 2,
  deadline: 3,
  maintenance: 4,
  spotCheck: 5,
  inspection: 6,
} as const
export type MessageType = (typeof MessageType)[keyof typeof MessageType]
