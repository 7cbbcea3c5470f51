/*
 * Signs users in, registers them, resets passwords and moves them between companies, all in
 * memory. A user is a login; in each company a person with the same `userid` stands for it.
 * Entering a company puts the pair of company and person into the shared `sessions` under a new
 * token, and the app gets the record that goes with it. The handlers under `open` work without a
 * session, those under `routes` need one.
 */
import { randomBytes } from 'node:crypto'
import { Refusal, type Area, type Ask, type Company, type Person } from './company'
import { idsOf, permissionTree } from './permissions'
import type { Session } from './service'

/** Every code that this service "sends". */
const captcha = '246810'
const firstPassword = '123456'

/**
 * `id` is the `userid` of the user's persons, not their own `id`, which may differ in each
 * company.
 */
interface User {
  id: number
  mobile: string
  email: string
  password: string
}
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

/** Who may come in, and into which company. */
export function makeAccounts({
  companies,
  sessions,
  found,
}: {
  companies: Company[]
  sessions: Map<string, Session>
  found: (name: string) => Company
}): Area {
  // Taken over once, from the first company; people added to it later don't become users by that.
  const users: User[] = companies[0].people.rows.map(({ userid, mobile, email }) => ({
    id: userid,
    mobile,
    email,
    password: firstPassword,
  }))
  // An empty account must match nobody: those who register have an empty email.
  const userOf = (account: string) => users.find(({ mobile, email }) => account && [mobile, email].includes(account))
  const placeOf = (user: User, company: Company) => company.people.rows.find(({ userid }) => userid === user.id)
  // Returns nothing when the code is right and throws when it isn't, so it can stand as a whole
  // handler.
  const needCode = (ask: Ask, key: string) => {
    if (ask.text(key) !== captcha) throw new Refusal('验证码错误')
  }

  // `operation` lists each permission once, even if several rights bring it, with a comma before
  // each: 3 and 7 become `,3,7`.
  function record(token: string, { company, me }: Session) {
    return {
      token,
      id: me.id,
      name: me.name,
      number: me.number,
      userid: me.userid,
      enterpriseid: company.id,
      enterprisename: company.name,
      departmentname: company.departments.rows.find(({ id }) => id === me.departmentid)?.name ?? '',
      positionname: me.position,
      face: me.face ? `/${me.face}` : '',
      isadmin: me.isadmin,
      lockedit: false,
      module: modules,
      permission: {
        sys: permissionTree,
        operation: [...new Set(me.rights.flatMap(idsOf))].map((id) => `,${id}`).join(''),
      },
    }
  }
  // Each entry gets a token of its own, so one user can have several sessions, even in different
  // companies.
  function enter(company: Company, me: Person) {
    const token = randomBytes(16).toString('hex')
    sessions.set(token, { company, me })
    return record(token, { company, me })
  }
  const tokenOf = (ask: Ask) => String(ask.headers.authorization ?? '').replace('Bearer ', '')

  /** A new company, with its founder. */
  function settle(ask: Ask, user: User) {
    // Both names are checked before `found` is called, so a refusal leaves no half-made company.
    const name = ask.text('name').trim()
    if (!name) throw new Refusal({ Name: '请填写企业名称' })
    const header = ask.text('header').trim()
    if (!header) throw new Refusal({ Header: '请填写联系人姓名' })
    const company = found(name)
    // The department comes first, as the founder's row needs its id.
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

  // The `Check…` calls don't refuse: they answer true, or the reason as a text.
  return {
    open: {
      'POST Account/Login': (ask) => {
        // An unknown account and a wrong password get the same answer.
        const user = userOf(ask.text('account'))
        if (!user || user.password !== ask.text('password')) throw new Refusal('账号或密码错误')
        // The first company in the list that has a place for the user. Each user needs one, or
        // this fails.
        const company = companies.find((one) => placeOf(user, one))!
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
        // The ids stay distinct as long as the first users' run from 1 without gaps; no user is
        // ever removed here.
        const user = { id: users.length + 1, mobile, email: '', password: ask.text('password') }
        // Before the user is added: if a name is missing, this throws, and the number stays free
        // for another try.
        settle(ask, user)
        users.push(user)
      },
      'POST Account/binding': (ask) => {
        needCode(ask, 'mobilecaptcha')
        const user = userOf(ask.text('mobile'))
        if (!user) throw new Refusal('账号不存在')
        // Founds a further company for a user who exists already.
        settle(ask, user)
      },
      'GET Account/SendCaptcha': (ask) => {
        if (!userOf(ask.text('account'))) throw new Refusal('账号不存在')
      },
      'POST Account/ResetPasswordValidate': (ask) => needCode(ask, 'captcha'),
      'POST Account/ResetPassword': (ask) => {
        // Checked again, since this call doesn't depend on `ResetPasswordValidate` having come
        // before.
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
        // A company that doesn't exist and one without this user are refused alike.
        if (!company || !there) throw new Refusal('您不属于该企业')
        return enter(company, there)
      },
    },
  }
}
