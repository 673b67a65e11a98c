import { attempts } from '../../core/attempts'

const wrong = attempts(10)

/** From so many on, guesses at one account come from everywhere. */
const MANY = 100

/**
 * Counts a login as a wrong one until it has gone well. Whoever guesses has to wait, not the owner: his
 * phone is another one, even where a whole mine shares one address.
 */
export function beginLogin(account: string, address: string, phone = ''): () => void {
  // This slows down guessing from many addresses, and shuts nobody out.
  const most = wrong.countOf(account) < MANY ? 5 : 2
  const line = `${account} ${address}`
  return wrong.begin({ [`${line} ${phone.slice(0, 50)}`]: most, [line]: 4 * most, [account]: Infinity })
}
