import { isLogin, toLogin } from '../../core/session'
import { push } from '../../platform/navigator'
import type { Query } from '../../platform/stack'
import { usePage } from '../../platform/page'

/** For pages that can be seen without a login: then every tap opens the login. */
export function useUser() {
  const { role, inTree } = usePage()
  return {
    role,
    go: (page: string, query?: Query) => (isLogin() ? push(inTree(page), query) : toLogin()),
  }
}
