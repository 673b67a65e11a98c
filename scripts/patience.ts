/**
 * How long a test waits for something that has to happen, in ms. The whole suite keeps a machine busy, and only what
 * never comes takes as long. Whoever runs single tests wants to know at once.
 */
export const PATIENCE = process.env.npm_lifecycle_event === 'test' ? 120_000 : 15_000
