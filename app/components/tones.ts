/** The colours that a state can have. */
export type Tone = 'blue' | 'green' | 'orange' | 'red' | 'grey'
