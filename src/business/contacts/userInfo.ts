import { account } from '@/util/session/account'
import { orEmpty } from '@/util/empty'
import { ajaxawait } from '@/util/request'

/** What the user signs in with. */
export interface UserInfo {
  mobile: string
  email: string
  pwdstrength: string
}
export const readUserInfo = async () =>
  orEmpty(
    await ajaxawait<UserInfo>({
      url: '/api/currentstaff/GetUserInfo',
      method: 'get',
      data: { UserId: account.userid },
    }),
    { mobile: '', email: '', pwdstrength: '无' },
  )
