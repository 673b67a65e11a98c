/** Stands in for messages until they are there. */
export const sendMessage = (_message: { type: number, title: string, context: string, receiveIds: string[], keyExtend?: string }): void => undefined
