/** The colours that a state can have. */
export type Tone = 'blue' | 'green' | 'orange' | 'red' | 'grey'

/** Plan items and tasks: not started, in progress, done, stopped. */
export const workTones: Record<number, Tone> = { 0: 'grey', 1: 'blue', 2: 'green', 3: 'grey' }
