/**
 * How long a test waits for something that has to happen, in ms. Machines may be busy with other things: only what
 * never comes takes as long.
 */
export const PATIENCE = 120_000
