import { latest } from '../../core/guards'

/** One for all visits to the page: a picture that was chosen on the last one may still be on its way. */
export const newestPicture = latest()
