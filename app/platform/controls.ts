/** What a finger means as one thing. */
export const CONTROL =
  'button, a, label, summary, input, textarea, li, article, tr, ' +
  ['button', 'radio', 'checkbox', 'switch', 'tab', 'option', 'menuitem', 'gridcell']
    .map(role => `[role=${role}]`)
    .join()

export const controlAt = (target: Element) => target.closest(CONTROL) ?? target
