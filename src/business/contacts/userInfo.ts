/*
 * Reads the current user's sign-in data by `account.userid`, and hands `orEmpty` blanks and the
 * strength "无" as the defaults.
 */
import { account } from '@/util/session/account'
import { orEmpty } from '@/util/empty'
import { getRecord } from '@/util/request'

/** What the user signs in with. */
export interface UserInfo {
  mobile: string
  email: string
  pwdstrength: string
}
export const readUserInfo = async () =>
  orEmpty(await getRecord<UserInfo>('/api/currentstaff/GetUserInfo', { UserId: account.userid }), {
    mobile: '',
    email: '',
    pwdstrength: '无',
  })
