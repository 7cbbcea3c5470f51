/*
 * Takes accounts, subjects, suppliers and customers through their whole life in the fs and psi
 * books: made, changed and deleted by way of the forms. Each test builds on its own earlier steps,
 * so ids such as 6, 13 and 24 follow from the data the app starts with and from the record just
 * made. The bodies sent are compared with what was typed, and refused input is tried before the
 * accepted one. The last two tests deal with a form whose contacts are missing and with a record
 * made from inside another form.
 */
import { expect, test } from 'vitest'
import { openApp, type App } from '../app'
import {
  agree,
  answerChooser,
  box,
  choose,
  fill,
  go,
  input,
  isAt,
  lastTo,
  pickIn,
  refused,
  rowsOf,
  said,
  sendTexts,
  sheet,
  tap,
  toggle,
  top,
  wireTo,
} from '../steps'

/**
 * Waiting for the page that follows means the save has been answered, so callers can read the
 * recorded request at once, without polling.
 */
async function save(app: App, thenAt: string) {
  await tap(app, '保存')
  await isAt(app, thenAt)
}
/**
 * Doesn't wait for a result, because a deletion can also be refused. The caller checks either the
 * page that follows or the message.
 */
async function remove(app: App, noun: string) {
  await tap(app, '删除')
  await agree(app, `确定删除该${noun}？`)
}

// The books differ in the key that marks the default: fs uses IsDefault when creating and
// IsFSDefault when editing, psi uses IsPSIDefault for both. The last column shows on which side of
// the name the mark stands.
test.each([
  ['fs', 'IsDefault', 'IsFSDefault', '招商银行 [默认]'],
  ['psi', 'IsPSIDefault', 'IsPSIDefault', '默认 招商银行'],
])('%s: an account is made the default, changed and deleted', async (book, atCreate, atEdit, marked) => {
  const app = await openApp({ at: `pages/${book}/account/list/list` })
  await tap(app, '新建')
  // The suggested number must have arrived before anything is typed, as a late suggestion could
  // replace the input. Five accounts exist, so it is 6.
  await expect.poll(() => box(app, '排序').inputValue()).toBe('6')
  await fill(app, { 排序: '七' })
  await refused(app, '排序必须是数字')
  await fill(app, { 排序: '7', 账户名称: '招商银行', 开户行: '招行城西支行', 户名: '澄屿商贸' })
  await refused(app, '请填写期初余额')
  await fill(app, { 期初余额: '-100.5' })
  await pickIn(app, '账户类型', '银行存款')
  await toggle(app, '设为默认')
  await save(app, `${book}/account/list/list`)
  // The key names mislead: BankAccount carries the branch typed under 开户行, and BankName the holder
  // typed under 户名.
  const fields = {
    ...{ AccountType: 2, Name: '招商银行', AnotherName: '', BankAccount: '招行城西支行', BankName: '澄屿商贸' },
    ...{ AccountNumber: '', IsUse: true },
  }
  expect(wireTo(app, 'Account/create')).toEqual([{ ...fields, Sort: '7', Balance: '-100.5', [atCreate]: true }])
  // Filtering by the mark yields exactly one row, which also proves that the former default has
  // lost it.
  await expect
    .poll(async () => (await rowsOf(app)).filter((row) => row.includes('默认')))
    .toEqual([`${marked} -100.50 银行存款`])
  expect(await top(app).locator('.amount.red').allInnerTexts()).toEqual(['-100.50'])

  await tap(app, /招商银行/)
  await tap(app, '编辑')
  await fill(app, { 别名: '二户' })
  await save(app, `${book}/account/views/views`)
  // Sort went out as the text '7' when the account was made and goes out as a number now that it
  // was read back. The opening balance isn't part of an edit.
  expect(wireTo(app, 'Account/Edit')).toEqual([{ ...fields, Id: 6, Sort: 7, AnotherName: '二户', [atEdit]: true }])
  await top(app).getByText('二户').waitFor()
  await remove(app, '结算账户')
  await isAt(app, `${book}/account/list/list`)
  // Both books delete through the fs route, hence no `book` in it.
  expect(wireTo(app, 'fs/Account/delete')).toEqual([{ ids: '6' }])
  await expect.poll(() => rowsOf(app)).toHaveLength(5)

  await tap(app, /^支付宝/)
  await remove(app, '结算账户')
  await said(app, '账户“支付宝”已被使用，不能删除')
})

test.each([
  ['fs', 'numbers'],
  ['psi', 'texts'],
])('%s: a subject is made below another, changed and deleted, while ids come as %s', async (book, ids) => {
  const app = await openApp()
  // Has to be in place before the page loads, so that its first data already come as texts. The
  // bodies expected below are numeric in both cases.
  if (ids === 'texts') await sendTexts(app)
  await go(app, `pages/${book}/billproject/list/list`)
  const list = `${book}/billproject/list/list`
  await tap(app, '新建')
  await refused(app, '科目名称不能为空')
  await fill(app, { 科目名称: '印花税' })
  await pickIn(app, '上级科目', '利息收入')
  await pickIn(app, '类型', '支出')
  // 利息收入 doesn't fit the type 支出, so changing the type puts the parent back to the top level and
  // it must be picked again.
  await top(app)
    .getByRole('button', { name: /^上级科目.*顶级/ })
    .waitFor()
  await pickIn(app, '上级科目', '税费')
  await save(app, list)
  const subject = { pidname: '税费', pid: 23, name: '印花税', remark: '', accounttype: 1, active: true }
  expect(wireTo(app, 'billproject/create')).toEqual([subject])

  await top(app).getByRole('tab', { name: '支出科目' }).click()
  await tap(app, '展开税费')
  await tap(app, '印花税')
  await fill(app, { 科目名称: '合同印花税' })
  // Leaves the half-edited form and returns. The name typed before must survive, as the body of
  // the save shows.
  await go(app, `pages/${book}/account/list/list`)
  await tap(app, '返回')
  await pickIn(app, '上级科目', '管理费用')
  await lastTo(app, 'billproject/GetList').toEqual({ Id: '24', AccountType: '1' })
  await save(app, list)
  expect(wireTo(app, 'billproject/Edit')).toEqual([
    { ...subject, id: 24, name: '合同印花税', pid: 12, pidname: '管理费用' },
  ])

  const tick = (name: string) => top(app).getByRole('checkbox', { name, exact: true }).click()
  await tap(app, '展开管理费用')
  await tap(app, '批量删除')
  await tick('合同印花税')
  await tick('办公费')
  await tap(app, '删除')
  await agree(app, '确认删除选中科目？')
  await said(app, '科目“办公费”已被使用，不能删除')
  // The ticks survive the refusal, so this second click removes 办公费 and leaves 合同印花税. The refused
  // request deleted nothing: id 24 is still there for the next one, which goes from '13,24' to
  // '24'.
  await tick('办公费')
  await tap(app, '删除')
  await agree(app, '确认删除选中科目？')
  await said(app, '删除成功')
  expect(wireTo(app, 'billproject/Delete')).toEqual([{ id: '13,24' }, { id: '24' }])
  await app.settled()
  await tap(app, '展开管理费用')
  // Waits for a neighbour in the same branch first. Counting zero in a branch that hasn't unfolded
  // yet would prove nothing.
  await top(app).getByText('办公费').waitFor()
  expect(await top(app).getByText('合同印花税').count()).toBe(0)
})

test.each([
  ['fs', {}],
  ['psi', { Attachment: '', Pic: '' }],
])('%s: a supplier is made, changed with its file kept, and deleted', async (book, more) => {
  const app = await openApp({ at: `pages/${book}/supplier/list/list` })
  await tap(app, '新建')
  await expect.poll(() => box(app, '供应商编号').inputValue()).toBe('GYS20260512001')
  await refused(app, '请选择供应商名称')
  await fill(app, { 供应商名称: '安吉竹业' })
  await refused(app, '请填写联系人')
  // A supplier's mobile isn't checked for its form: '12' is accepted here, while the customer test
  // below sees short numbers refused.
  await fill(app, { 联系人: '竹先生', 手机: '12' })
  await tap(app, '添加附件')
  await answerChooser(app, () => tap(app, '照片'), {
    name: '执照.png',
    mimeType: 'image/png',
    buffer: Buffer.from('picture'),
  })
  // The word 'picture' has seven bytes. Their size on the screen shows that the file has been
  // taken before the form is saved.
  await top(app).getByText('7B').waitFor()
  await save(app, `${book}/supplier/list/list`)
  const [created] = wireTo(app, `${book}/supplier/create`)
  expect(created).toEqual({
    ...{
      Number: 'GYS20260512001',
      Name: '安吉竹业',
      Contacts: '竹先生',
      Mobile: '12',
      Files: expect.stringMatching(/png$/),
    },
    ...{ Tel: '', QQ: '', WeiXin: '', Fax: '', Email: '', Address: '', Remarks: '' },
  })

  // The newest stands first by default; in psi the ascending order then moves it to the end.
  await expect.poll(async () => (await rowsOf(app))[0]).toBe('安吉竹业 竹先生 12')
  if (book === 'psi') {
    await choose(app, '按创建时间升序')
    await expect.poll(async () => (await rowsOf(app)).at(-1)).toBe('安吉竹业 竹先生 12')
  }
  await tap(app, /^安吉竹业/)
  await top(app).getByText('未填写地址').waitFor()
  await tap(app, '编辑')
  await fill(app, { 地址: '安吉县' })
  await save(app, `${book}/supplier/views/views`)
  // Spreading the created body demands that the edit repeats the same Files value, so that
  // changing the address doesn't drop the attachment.
  expect(wireTo(app, `${book}/supplier/Edit`)).toEqual([{ ...created, Id: 13, Address: '安吉县', ...more }])
  await top(app).getByText('安吉县').waitFor()
  await remove(app, '供应商')
  await isAt(app, `${book}/supplier/list/list`)
  await expect.poll(() => rowsOf(app)).toHaveLength(12)
})

test.each(['fs', 'psi'])('%s: a customer is made, changed and deleted', async (book) => {
  const app = await openApp({ at: `pages/${book}/customer/list/list` })
  await tap(app, '新建')
  await expect.poll(() => box(app, '客户编号').inputValue()).not.toBe('')
  await fill(app, { 客户名称: '柳荫书店', 联系电话: '0571-88001100' })
  await input(app, '联系人').fill('苏店长')
  await refused(app, '联系电话格式不正确')
  await fill(app, { 联系电话: '16600000077' })
  // Once a contact has a name, its mobile is required and checked in turn.
  await refused(app, '请填写联系人手机')
  await fill(app, { 联系人手机: '8800110' })
  await refused(app, '联系人手机号码格式不正确')
  await fill(app, { 联系人手机: '16600000078' })
  await pickIn(app, '负责人', book === 'fs' ? '陈静' : '王磊')
  expect(wireTo(app, 'GetByModulePermission')).toEqual([
    { ModuleId: book.toUpperCase(), Permission: expect.any(String) },
  ])
  await save(app, `${book}/customer/list/list`)
  await expect.poll(async () => (await rowsOf(app))[0]).toContain('柳荫书店')

  const customer = app.service.companies[0].customers.rows.at(-1)!
  const { id } = customer
  // Written straight into the service's data, because the form would refuse a landline in this
  // shape.
  customer.tel = '0571-88001100' // as the CRM module takes it
  await go(app, `pages/${book}/customer/views/views?id=${id}`)
  await top(app).getByText('苏店长').waitFor()
  await tap(app, '编辑')
  await fill(app, { 客户名称: '柳荫书屋', 联系电话: '0571-88001101' })
  await refused(app, '联系电话格式不正确')
  // The stored number passes although a changed one of the same shape was refused: a number that
  // stays as it was isn't checked again.
  await fill(app, { 联系电话: '0571-88001100' })
  // Without a name the contact is dropped, so Contacts goes out as an empty list.
  await input(app, '联系人').clear()
  await save(app, `${book}/customer/views/views`)
  await lastTo(app, `${book}/customer/edit`).toMatchObject({ id, name: '柳荫书屋', tel: '0571-88001100', Contacts: [] })
  await top(app).getByLabel('概要').getByText('柳荫书屋').waitFor()
  await remove(app, '客户')
  await isAt(app, `${book}/customer/list/list`)
  expect(wireTo(app, `${book}/customer/delete`)).toEqual([{ ids: String(id) }])
})

// The contacts travel inside the body of an edit. A form shown without them could save an empty
// list over the three that exist, so there must be no save button until they have been read.
test('a customer has no form while its contacts are missing', async () => {
  const app = await openApp({ at: 'pages/fs/customer/views/views?id=1' })
  await top(app).getByText('联系人 (3)').waitFor()
  app.service.refuse('Contacts/List', '联系人正在同步')
  await tap(app, '编辑')
  await top(app).getByText('联系人正在同步').waitFor()
  expect(await top(app).getByRole('button', { name: '保存' }).count()).toBe(0)
  await tap(app, /重试/)
  await save(app, 'fs/customer/views/views')
  expect(wireTo(app, 'customer/edit')[0]!.Contacts).toHaveLength(3)
})

test.each([
  ['fs/paydaily', '供应商', { 联系人: '竹先生' }],
  ['psi/stock', '供应商', { 联系人: '竹先生' }],
  ['psi/sales', '客户', { 联系电话: '13900000077' }],
])('%s: a new %s is made from the chooser, over the half-filled form', async (folder, noun, more) => {
  const app = await openApp({ at: `pages/${folder}/create/create` })
  await fill(app, { 备注: '写到一半' })
  await tap(app, new RegExp(`^${noun}`))
  await tap(app, `新建${noun}`)
  // The form for the new record is the fs one, even when the chooser was opened from psi.
  await isAt(app, `fs/${noun === '客户' ? 'customer' : 'supplier'}/create/create`)
  await fill(app, { [`${noun}编号`]: 'N1', [`${noun}名称`]: '安吉竹业', ...more })
  await save(app, `${folder}/create/create`)
  // The chooser is still open after the return, above the form that was left.
  await sheet(app).getByRole('searchbox').fill('安吉')
  await sheet(app).getByRole('searchbox').press('Enter')
  await sheet(app).getByText('安吉竹业').click()
  await top(app)
    .getByRole('button', { name: new RegExp(`^${noun}.*安吉竹业`) })
    .waitFor()
  expect(await box(app, '备注').inputValue()).toBe('写到一半')
})
