/*
 * Handles sign-in, registration, switching companies and changes to an account. An account in the
 * world's `users` is tied to a person's record in each company by `userid`, so one sign-in can
 * lead to several companies. Login and switching find that record with `placeOf` and pass it to
 * `enter`, which stores a session under a new token and answers with `record`. Registration and
 * binding go through `settle`, which founds a company but opens no session.
 */
import { randomBytes } from 'node:crypto'
import { Refusal, type Area, type Ask, type Company, type Person, type User, type World } from './company'
import { idsOf, permissionTree } from '../data/permissions'
import { fileOf } from '../data/staffFiles'
import type { Session } from '../service'

/** The code that is valid for every account. This service sends none. */
const captcha = '246810'
/**
 * Given to accounts that are made without a password of their own: those of the first company's
 * people and those that accountFor adds.
 */
const firstPassword = '123456'

/**
 * Eleven digits in all, the first a 1 and the second from 3 to 9: 13800000000 passes, 12800000000
 * doesn't.
 */
export const isMobile = (text: string) => /^1[3-9]\d{9}$/.test(text)

/** The account with that mobile number; a new colleague who has none gets one. */
export function accountFor({ users }: World, mobile: string) {
  // The new id is the count plus one, 21 after 20 accounts. It is free only as long as ids run
  // without gaps and no account is removed.
  if (!users.some((user) => user.mobile === mobile))
    users.push({ id: users.length + 1, mobile, email: '', password: firstPassword })
  return users.find((user) => user.mobile === mobile)!
}

/** Whether the session is still valid. It ends when the person has left the company or is locked. */
export const mayStay = ({ company, me }: Session) => !company.people.left.includes(me) && !fileOf(company, me).islock

/**
 * The same for every company and person. What differs by person is `permission.operation` in the
 * record.
 */
const modules = {
  fs: true,
  psi: true,
  crm: true,
  oa: true,
  hr: true,
  apv: true,
  ballot: true,
  fa: true,
  cloudstorage: true,
}

/** Signing in, and the companies that a user may enter. */
export function makeAccounts({
  companies,
  sessions,
  found,
}: {
  /**
   * Needs at least one entry when the area is made: the first company supplies the account list
   * and the people it is filled from.
   */
  companies: Company[]
  sessions: Map<string, Session>
  found: (name: string) => Company
}): Area {
  const { users } = companies[0].world
  // The account takes over the person's `userid` as its id; placeOf and ownUser rely on that link.
  for (const { userid, mobile, email } of companies[0].people.rows)
    users.push({ id: userid, mobile, email, password: firstPassword })
  // Matches a mobile or an email. Accounts without an email hold "", so without the test of
  // `account` an empty input would match the first of them.
  const userOf = (account: string) => users.find(({ mobile, email }) => account && [mobile, email].includes(account))
  // Searches present staff only; somebody who has left has no place and gives undefined.
  const placeOf = (user: User, company: Company) => company.people.rows.find(({ userid }) => userid === user.id)
  const needCode = (ask: Ask, key: string) => {
    if (ask.text(key) !== captcha) throw new Refusal('验证码错误')
  }
  const ownUser = ({ me }: Ask) => users.find(({ id }) => id === me.userid)!
  /** Changes the number or address in the account, and in the person's records in all companies. */
  function rebind(user: User, change: Partial<Pick<User, 'mobile' | 'email'>>) {
    Object.assign(user, change)
    // The link is `userid`, which doesn't change here, so the records are still found after the
    // account has its new value. The empty object takes the change for companies where the user
    // has no place.
    for (const company of companies) Object.assign(placeOf(user, company) ?? {}, change)
  }

  // In the answer `id` is the person in this company and `userid` the account. Company 3 gets the
  // number "80003". Each operation id has a comma before it, so 12 and 15 give ",12,15" and no
  // rights give "". The set drops operations that several rights share.
  function record(token: string, { company, me }: Session) {
    return {
      token,
      id: me.id,
      name: me.name,
      number: String(80_000 + company.id),
      userid: me.userid,
      enterpriseid: company.id,
      enterprisename: company.name,
      departmentname: company.departments.rows.find(({ id }) => id === me.departmentid)?.name ?? '',
      positionname: me.position,
      face: me.face ? `/${me.face}` : '',
      isadmin: me.isadmin,
      lockedit: fileOf(company, me).terms.lockedit,
      module: modules,
      permission: {
        sys: permissionTree,
        operation: [...new Set(me.rights.flatMap(idsOf))].map((id) => `,${id}`).join(''),
      },
    }
  }
  function enter(company: Company, me: Person) {
    const file = fileOf(company, me)
    // Must come before the token is made, so that a locked person gets no session.
    if (file.islock) throw new Refusal('账号已被锁定，请联系管理员')
    file.active = true
    const token = randomBytes(16).toString('hex')
    // The session keeps the person's record itself, not a copy: mayStay looks for this very object
    // among those who have left, and changes by rebind show at once.
    sessions.set(token, { company, me })
    return record(token, { company, me })
  }
  const tokenOf = (ask: Ask) => String(ask.headers.authorization ?? '').replace('Bearer ', '')

  /** Creates a company for its founder. */
  function settle(ask: Ask, user: User) {
    const name = ask.text('name').trim()
    // Both texts are checked before `found` runs, so a refused call leaves no company behind.
    // These refusals are keyed by field.
    if (!name) throw new Refusal({ Name: '请填写企业名称' })
    const header = ask.text('header').trim()
    if (!header) throw new Refusal({ Header: '请填写联系人姓名' })
    const company = found(name)
    // The department comes first because the founder's record needs its id. Its `pid` of 0 makes
    // it the root.
    const { id } = company.departments.add({ name, pid: 0 })
    company.people.add({
      name: header,
      number: '1001',
      userid: user.id,
      mobile: user.mobile,
      email: user.email,
      sex: '男',
      departmentid: id,
      position: '负责人',
      isadmin: true,
      rights: [],
    })
  }

  // Handlers under `open` find the account from what was sent, not from `ask.me`. The Check calls
  // among them answer true or the message, and don't refuse.
  return {
    open: {
      'POST Account/Login': (ask) => {
        const user = userOf(ask.text('account'))
        if (!user || user.password !== ask.text('password')) throw new Refusal('账号或密码错误')
        // The first company in the list where the user has a place; CurrentStaff/Change leads to
        // the others.
        const company = companies.find((one) => placeOf(user, one))
        if (!company) throw new Refusal('该账号未加入任何企业')
        return enter(company, placeOf(user, company)!)
      },
      'GET Account/CheckMobile': (ask) => !userOf(ask.text('mobile')) || '该手机号码已被注册',
      'GET Account/CheckMobileCaptcha': (ask) => ask.text('mobilecaptcha') === captcha || '验证码错误',
      'GET Account/CheckEnterpriseName': (ask) =>
        !companies.some(({ name }) => name === ask.text('name').trim()) || '该企业名称已存在',
      'GET Account/RegSendMobileCaptcha': () => true,
      'POST Account/Register': (ask) => {
        needCode(ask, 'mobilecaptcha')
        const mobile = ask.text('mobile')
        if (userOf(mobile)) throw new Refusal('该手机号码已被注册')
        if (ask.text('password').length < 6) throw new Refusal('密码至少6位')
        const user = { id: users.length + 1, mobile, email: '', password: ask.text('password') }
        settle(ask, user)
        // Added only after settle has succeeded, so a missing company or contact name leaves no
        // account that would block the mobile on the next try.
        users.push(user)
      },
      'POST Account/binding': (ask) => {
        needCode(ask, 'mobilecaptcha')
        const user = userOf(ask.text('mobile'))
        if (!user) throw new Refusal('账号不存在')
        settle(ask, user)
      },
      'GET Account/SendCaptcha': (ask) => {
        if (!userOf(ask.text('account'))) throw new Refusal('账号不存在')
      },
      'POST Account/ResetPasswordValidate': (ask) => needCode(ask, 'captcha'),
      'POST Account/ResetPassword': (ask) => {
        // ResetPasswordValidate keeps no record of its check, so the code is tested again.
        needCode(ask, 'captcha')
        if (ask.text('password').length < 6) throw new Refusal('密码至少6位')
        const user = userOf(ask.text('account'))
        if (!user) throw new Refusal('账号不存在')
        user.password = ask.text('password')
      },
      'GET Common/AgreementManage': () => ({
        name: '用户服务协议',
        content:
          '<h2>用户服务协议</h2><p>欢迎使用本服务。注册即表示您同意本协议。</p><p>一、企业数据归企业所有。</p><p>二、请妥善保管账号与密码。</p>',
      }),
      'GET common/ver/check': () => ({ status: 0, data: null }),
    },
    routes: {
      'GET reload': (ask) => record(tokenOf(ask), sessions.get(tokenOf(ask))!),
      'GET CurrentStaff/Enterprise': ({ me }) => ({
        rows: companies
          .filter(({ people }) => people.rows.some(({ userid }) => userid === me.userid))
          .map(({ id, name }) => ({ id, name, active: true })),
      }),
      'GET CurrentStaff/Change': (ask) => {
        const company = companies.find(({ id }) => id === ask.int('id'))
        const there = company?.people.rows.find(({ userid }) => userid === ask.me.userid)
        if (!company || !there) throw new Refusal('您不属于该企业')
        // Gives a new token, and the lock is checked anew because each company has its own file
        // for the person.
        return enter(company, there)
      },
      'GET currentstaff/GetUserInfo': (ask) => {
        if (ask.int('userid') !== ask.me.userid) throw new Refusal('没有权限')
        const { mobile, email, password } = ownUser(ask)
        // Counts digits, small letters, capitals and other characters. "123456" is 弱 for its
        // length, "abc12345" has two kinds and is 中, "Abc12345" has three and is 强.
        const kinds = [/\d/, /[a-z]/, /[A-Z]/, /[^\da-z]/i].filter((kind) => kind.test(password)).length
        return { mobile, email, pwdstrength: password.length < 8 || kinds < 2 ? '弱' : kinds < 3 ? '中' : '强' }
      },
      'POST Account/modifyPass': (ask) => {
        const user = ownUser(ask)
        if (user.password !== ask.text('oldpass')) throw new Refusal('原密码错误')
        if (ask.text('newpass').length < 6) throw new Refusal('密码至少6位')
        if (ask.text('newpass') !== ask.text('againpass')) throw new Refusal('两次输入的密码不一致')
        user.password = ask.text('newpass')
      },
      'GET Account/SendMobileCaptcha': (ask) => {
        if (!isMobile(ask.text('mobile'))) throw new Refusal('手机格式不正确')
        if (userOf(ask.text('mobile'))) throw new Refusal('该手机号码已被使用')
      },
      'POST Account/ModifyMobile': (ask) => {
        needCode(ask, 'mobilecaptcha')
        const mobile = ask.text('mobile')
        if (!isMobile(mobile)) throw new Refusal('手机格式不正确')
        // Repeats the checks of SendMobileCaptcha, which reserves nothing. The user's own present
        // number counts as used, too.
        if (userOf(mobile)) throw new Refusal('该手机号码已被使用')
        rebind(ownUser(ask), { mobile })
      },
      // this service sends no mails, so the new address counts as confirmed
      'POST Account/ModifyEmail': (ask) => {
        const email = ask.text('email')
        if (userOf(email)) throw new Refusal('该邮箱已被使用')
        rebind(ownUser(ask), { email })
      },
    },
  }
}
