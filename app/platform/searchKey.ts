/** What was searched for wants to be seen: the keyboard goes with its search key. */
export const closeKeyboardAfterSearch = () => document.addEventListener('keypress', ({ key, target }) => {
  if (key === 'Enter' && target instanceof HTMLInputElement && target.type === 'search') target.blur()
})
