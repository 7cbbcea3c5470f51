import type { Component } from 'vue'
import IconMail from '~icons/tabler/mail'
import IconMobile from '~icons/tabler/device-mobile'
import type { FormRule } from '@/util/form'

/** One of the two things that the user signs in with, and how it is changed. */
export interface Binding {
  /** Its field in the user's record. */
  key: 'mobile' | 'email'
  title: string
  icon: Component
  now: string
  note: string
  change: string
  use: string
  label: string
  placeholder: string
  type: 'code' | 'digits'
  url: string
  body: (old: string, fresh: string, captcha: string) => Record<string, unknown>
  rules: FormRule[]
  /** The rules that a new number must meet before a code is sent to it. */
  captcha?: FormRule[]
  done: string
  delay: number
}
export const mobile: Binding = {
  key: 'mobile',
  title: '修改绑定手机号',
  icon: IconMobile,
  now: '当前手机号',
  note: '更换手机号，下次可使用新手机号登录，并会更新通讯录的号码信息',
  change: '更改手机号',
  use: '修改后，可使用新手机号进行登录及密码找回。',
  label: '更换手机号',
  placeholder: '请输入手机号',
  type: 'digits',
  url: '/api/Account/ModifyMobile',
  body: (oldphone, Mobile, MobileCaptcha) => ({ oldphone, Mobile, MobileCaptcha }),
  rules: [
    ['Mobile', 'notnull', '请填写要修改的手机号码'],
    ['MobileCaptcha', 'notnull', '请输入验证码'],
  ],
  captcha: [
    ['Mobile', 'notnull', '请输入手机号码'],
    ['Mobile', 'phoneno', '手机格式不正确'],
  ],
  done: '修改成功',
  delay: 500,
}
export const email: Binding = {
  key: 'email',
  title: '修改绑定邮箱',
  icon: IconMail,
  now: '当前邮箱',
  note: '更换邮箱，下次可使用新邮箱登录',
  change: '更换邮箱',
  use: '修改后，可使用新邮箱进行登录及密码找回。',
  label: '更换邮箱',
  placeholder: '请输入电子邮箱',
  type: 'code',
  url: '/api/Account/ModifyEmail',
  body: (oldemail, email) => ({ oldemail, email }),
  rules: [
    ['email', 'notnull', '请输入新邮箱'],
    ['email', 'email', '邮箱格式不正确'],
  ],
  done: '发送成功，请查看邮件并绑定您的账户。',
  delay: 3000,
}
