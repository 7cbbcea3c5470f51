/*
 * Covers the master data behind the stock bills: goods, their types, warehouses, and what a person
 * with viewing rights is offered. The tests work through lists and forms, provoke the forms'
 * refusals first, and then compare the one request that was let through with the full record
 * expected. Some also read or change the service's own data directly, to obtain the state before a
 * save or to set rights. Ids and row orders come from the seeded data, so each test relies on the
 * steps before it.
 */
import { expect, test } from 'vitest'
import { become, openApp } from '../app'
import { agree, back, box, choose, filterBy, go, isAt, pickIn, rowsOf, said, tap, toggle, top, wireTo } from '../steps'
import { addPicture } from './steps'

test('goods are filtered from "确定" on, edited as a whole record, and deleted unless they are in use', async () => {
  const app = await openApp({ at: 'pages/psi/goods/goods' })
  const { page, service } = app
  await filterBy(app, async () => {
    await tap(app, '开启')
    await pickIn(app, '选择分类', '办公用纸')
    await box(app, '关键字').fill('A3')
  })
  await expect.poll(() => rowsOf(app)).toEqual(['A3复印纸 70g 开启 SP1013'])
  const lists = wireTo(app, 'goods/list')
  // The first and last requests show the list before and after filtering; choices left alone are
  // absent rather than sent empty.
  expect([lists[0], lists.at(-1)]).toEqual([
    { offset: 0, PageSize: 15 },
    { offset: 0, PageSize: 15, Key: 'A3', Open: 'true', GoodsTypeIds: 5, RetrunAllField: true, isok: true },
  ])

  await top(app).getByText('SP1013').click()
  await choose(app, '编辑')
  await box(app, '零售价').fill('两百')
  await tap(app, '保存')
  await said(app, '零售价格式错误')
  await box(app, '零售价').fill('200')
  await toggle(app, '期初信息') // it looks like a fold
  // Switching the opening stock off would discard it, so the form asks first. After a refusal the
  // switch must still be on and the stock must still be sent.
  await agree(app, '期初信息将被删除，是否继续？', '取消')
  await top(app).getByRole('switch', { name: '期初信息', checked: true }).waitFor()
  // A second read on return would put the stored price back over the 200 typed above.
  await go(app, 'pages/psi/warehouse/warehouse') // coming back reads nothing again
  await back(app)
  const [company] = service.companies
  // Taken before saving, because afterwards the record would already hold the new price. Reading
  // it from the service avoids spelling out the fields that the form must hand back untouched.
  const stored = company.call<object>(company.people.rows[0], 'GET psi/goods/views', { id: 13 })
  await tap(app, '保存')
  await isAt(app, 'psi/goods/views/views')
  await top(app).getByText('200', { exact: true }).waitFor()
  // The request is the stored record with the new price, plus the opening stock spread over
  // numbered fields, one set for each warehouse. The single entry also proves that the badly
  // formed price was never sent.
  expect(wireTo(app, 'goods/edit')).toEqual([
    {
      ...{ ...stored, retailprice: '200' },
      ...{ warehousename0: '杭州总仓', initinventory0: 6, amount0: 155, unsalableday0: 0 },
      ...{ warehousename1: '城西门店', initinventory1: 3, amount1: 155, unsalableday1: 0 },
    },
  ])

  await tap(app, '删除')
  await page.getByText('确定删除该商品信息吗？').waitFor()
  await tap(app, '确定')
  await said(app, '商品“A3复印纸 70g”已被使用，不能删除')
  await go(app, 'pages/psi/goods/views/views?id=20')
  // Waits for this article's own text, so that the delete button tapped is the one on its page.
  await top(app).getByText('厂家已停产').waitFor()
  await tap(app, '删除')
  await tap(app, '确定')
  await said(app, '删除成功')
  expect(company.goods.rows.map(({ id }) => id)).not.toContain(20)
})

test('the goods form takes the first unit at the tap, and saves nothing while its picture is on the way', async () => {
  const app = await openApp({ at: 'pages/psi/goods/create/create' })
  const { page, service } = app
  // The picker is cancelled both times, yet the first unit is filled in: opening the picker is
  // enough. Each opening reads the units again, hence two requests.
  for (let taps = 2; taps; taps--) {
    await tap(app, /^单位/)
    await tap(app, '取消')
  }
  await page.getByRole('button', { name: /^单位.*个/ }).waitFor()
  expect(wireTo(app, 'SysCategoryList')).toEqual([{ type: '45' }, { type: '45' }])

  // One byte more than 5 × 1024 × 1024, so just over the limit. The wait for the message starts
  // together with the upload, so that a brief message is not missed.
  await Promise.all([said(app, '图片过大'), addPicture(app, Buffer.alloc(5242881))])
  service.refuse('storage/object', 'no room', 500)
  await addPicture(app)
  await said(app, '“商品.png”上传失败')
  // Keeps the upload unfinished while saving is tried.
  const arrive = service.hold('storage/object')
  await addPicture(app)
  await page.getByText('正在上传中...').waitFor()
  await tap(app, '保存')
  await said(app, '请等待文件上传完成。')
  arrive()
  await page.getByRole('region', { name: '商品图片' }).locator('img').waitFor()
  // The name was blank at the first attempt too, but the upload was reported then. The upload is
  // therefore checked before the name, and only now does the missing name come up.
  await tap(app, '保存')
  await said(app, '请填写商品名称')
})

test('a goods type is made below another, renamed, and deleted with its parent', async () => {
  const app = await openApp({ at: 'pages/psi/goodsType/list/list' })
  // Starts and ends on the list. It tries to save without a name each time, which must neither
  // leave the form nor send a request.
  async function create(name: string, parent?: string) {
    await tap(app, '新建')
    await isAt(app, 'psi/goodsType/create/create')
    await tap(app, '保存')
    await said(app, '分类名称不能为空')
    await box(app, '商品分类').fill(name)
    if (parent) await pickIn(app, '上级分类', parent)
    await tap(app, '保存')
    await isAt(app, 'psi/goodsType/list/list')
  }
  await create('清洁用品')
  await create('纸巾', '清洁用品')
  // The new top-level type has parent 0 and was given id 11, which the second type then carries as
  // its parent.
  expect(wireTo(app, 'goodsType/create')).toEqual([
    { pidname: '顶级', pid: 0, name: '清洁用品', remark: '', accounttype: 0, isdefault: false },
    { pidname: '清洁用品', pid: 11, name: '纸巾', remark: '', accounttype: 0, isdefault: false },
  ])
  await tap(app, '清洁用品')
  await isAt(app, 'psi/goodsType/edit/edit')
  await box(app, '商品分类').fill('保洁用品')
  await tap(app, '保存')
  // The renamed type can still be unfolded, so its child has stayed with it.
  await tap(app, '展开保洁用品')
  expect(wireTo(app, 'goodsType/Edit')).toMatchObject([{ id: 11, pid: 0, pname: '顶级', name: '保洁用品' }])

  await tap(app, '批量删除')
  await top(app).getByRole('checkbox', { name: '保洁用品' }).click()
  await top(app).getByRole('checkbox', { name: '纸巾' }).click()
  await tap(app, '删除')
  await app.page.getByText('确认删除选中分类？').waitFor()
  await tap(app, '确定')
  await top(app).getByText('保洁用品').waitFor({ state: 'detached' })
  // Both ids travel in one request, joined by a comma, with the parent first.
  expect(wireTo(app, 'goodsType/Delete')).toEqual([{ id: '11,12' }])
})

test('a warehouse is made the default, switched off and deleted; the filter lasts until the list is shown again', async () => {
  const app = await openApp({ at: 'pages/psi/warehouse/warehouse' })
  const { page } = app
  await tap(app, '新建')
  // The suggested position arrives after the form opens, one more than the four warehouses listed.
  // Typing before it is there could let it overwrite the typed value.
  await expect.poll(() => box(app, '排序').inputValue()).toBe('5')
  await box(app, '排序').fill('五')
  await tap(app, '保存')
  // The name is blank here as well, so the position is checked first.
  await said(app, '排序必须是数字')
  await box(app, '排序').fill('7')
  await tap(app, '保存')
  await said(app, '请填写仓库名称')
  await box(app, '仓库名称').fill('宁波仓')
  await page.getByRole('switch', { name: '设为默认' }).click()
  await tap(app, '保存')
  // Position 7 puts the new warehouse last, and it is the only row marked as the default.
  await expect.poll(() => rowsOf(app)).toEqual(['杭州总仓', '城西门店', '苏州分仓', '萧山旧仓', '默认 宁波仓'])
  expect(wireTo(app, 'Warehouse/create')).toEqual([
    { Name: '宁波仓', Remarks: '', Sort: '7', IsUse: true, IsDefault: true },
  ])

  await choose(app, '启用')
  await expect.poll(() => rowsOf(app)).not.toContain('萧山旧仓')
  await top(app).getByText('宁波仓').click()
  await tap(app, '编辑')
  await page.getByRole('switch', { name: '状态' }).click()
  await tap(app, '保存')
  await top(app).getByLabel('概要').getByText('未开启').waitFor()
  await tap(app, '删除')
  await tap(app, '确定')
  // The warehouse that was switched off is listed again, so the filter has gone. No other
  // warehouse takes over the default mark.
  await expect.poll(() => rowsOf(app)).toEqual(['杭州总仓', '城西门店', '苏州分仓', '萧山旧仓'])
  expect(wireTo(app, 'Warehouse/list').slice(-2)).toEqual([
    { offset: 0, PageSize: 15, UseState: 1, RetrunAllField: true, isok: true },
    { offset: 0, PageSize: 15 },
  ])
})

test('who may only look is offered nothing else', async () => {
  const app = await openApp()
  // Replaces the person's rights with viewing alone in four areas. This comes before the change of
  // user, so that the session starts with them.
  app.service.companies[0].people.get(12).rights = ['商品信息', '仓库信息', '商品分类', '库存调拨'].map(
    (what) => `进销存.${what}.查看`,
  )
  await become(app, 12)
  for (const [address, text] of [
    ['goods/goods', 'SP1001'],
    ['goods/views/views?id=1', 'SP1001'],
    ['warehouse/views/views?id=1', '杭州总仓'],
    ['InventoryAllocation/list/list', '已驳回'],
    ['InventoryAllocation/views/views?id=1', '未审核'],
    ['goodsType/list/list', '办公文具'],
  ]) {
    await go(app, `pages/psi/${address}`)
    // A page that is still loading has no buttons either, so its content must appear before zero
    // means anything.
    await top(app).getByText(text).first().waitFor()
    expect(
      await top(app)
        .getByRole('button', { name: /^(新建|更多|编辑|删除|审核|驳回)$/ })
        .count(),
      address,
    ).toBe(0)
  }
  // Tapping a type normally opens its form; without the right to edit, the tap is answered with a
  // refusal.
  await tap(app, '办公文具')
  await said(app, '权限不足')
})
