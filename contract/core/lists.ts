/** How many rows a list without pages answers at once. Whoever gets as many asks how many there are. */
export const AT_ONCE = 200
