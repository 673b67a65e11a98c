import { renewAddress } from '../platform/push'
import { $api } from './api'
import { isLogin } from './session'

/** Keeps messages coming to this phone. Without signal, the next start tells its new address. */
export async function keepPush(): Promise<void> {
  if (!isLogin()) return
  await renewAddress(clientId =>
    $api.put('/User/modifyPushAddress', { clientId }).then(
      ({ code }) => code === 0,
      () => false,
    ),
  )
}
