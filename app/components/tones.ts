/** The colours of states. */
export type Tone = 'blue' | 'green' | 'orange' | 'red' | 'grey'
