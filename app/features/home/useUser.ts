import { isLogin, toLogin } from '../../core/session'
import { push, type Query } from '../../platform/navigator'
import { onShow, usePage } from '../../platform/page'

/** What is there only for users: without a login nothing is asked, and every tap leads to it. */
export function useUser() {
  const { role, inTree } = usePage()
  return {
    role,
    go: (page: string, query?: Query) => isLogin() ? push(inTree(page), query) : toLogin(),
    onShow: (load: () => unknown) => onShow(() => isLogin() && load()),
  }
}
