/*
 * Checks the list pages of the module: filters, ticking rows for batch actions, picking goods, and
 * the figures on the start page. The actions go through the visible page, and the recorded
 * requests show which filter or ids were really used. The tests rely on ticks and filters being
 * kept or dropped at definite moments, so the order of their steps matters.
 */
import { expect, test } from 'vitest'
import { agree, choose, fill, filterBy, isAt, pickIn, refused, row, said, take, tap, top, wireTo } from '../steps'
import { backTo, openAt, saveTo, shows } from './steps'

/**
 * Filters that the customer list sends even when unset, as 0 or an empty string. `toEqual`
 * compares whole bodies, so leaving one out here would fail the test.
 */
const stamps = {
  ...{ CreatePersonId: 0, UpdatePersonId: 0 },
  ...{ CreatedDateTime1: '', CreatedDateTime2: '', UpdateDateTime1: '', UpdateDateTime2: '' },
}
/**
 * The first page of 15 rows. `RetrunAllField` has to stay spelled like this, because it is the key
 * that goes over the wire.
 */
const paging = { offset: 0, PageSize: 15, RetrunAllField: true }

test('shown again, the customer list forgets scope, level and state, and keeps its other filters', async () => {
  const app = await openAt('customer/list/list')
  await filterBy(app, async () => {
    await tap(app, '我负责的客户')
    await pickIn(app, '客户级别', '重点客户')
    await pickIn(app, '所属行业', '批发零售')
    await pickIn(app, '创建人', '林晓峰')
  })
  // `CreatePersonId: 1` comes after the spread of `stamps` and so replaces its 0. Moving that
  // spread to the end would undo it.
  const kept = {
    ...{ ...paging, ...stamps, FollowStatusId: 0, SourceId: 0, SeaManagementId: 0, CityId: 0, BelongerId: 0 },
    ...{ IndustryId: 1, CreatePersonId: 1, FollowLastTime1: '', FollowLastTime2: '' },
  }
  // Polls the latest request, since the list asks again only some time after the filter closes or
  // the page returns.
  const last = () => expect.poll(() => wireTo(app, 'Customer/list').at(-1))
  await last().toEqual({ ...kept, SearchType: '我负责的客户', LevelId: 1 })
  await row(app, '杭州岚舟').click()
  await isAt(app, 'crm/customer/views/views')
  await backTo(app, 'customer/list/list')
  await last().toEqual({ ...kept, SearchType: '全部客户', LevelId: 0 })
})

test('customers are merged, handed on and edited in batches, with ticks that outlast a further page', async () => {
  const app = await openAt('customer/list/list')
  await row(app, '义乌柳巷杂货').waitFor()
  await choose(app, '批量编辑')
  await row(app, '义乌柳巷杂货').click()
  // Scrolling down brings in further rows. The tick set before must still count, as the ids `18,1`
  // show.
  await row(app, '南京穗圆食品').scrollIntoViewIfNeeded()
  await row(app, '杭州岚舟').click()
  await tap(app, '确认')
  await isAt(app, 'crm/customer/edit/batchedit')
  await refused(app, '请选择字段')
  await pickIn(app, '字段', '来源')
  await pickIn(app, '来源', '展会')
  // A value belongs to its field: after the change from source to staff size the old choice is
  // gone, and the form asks for a new one.
  await pickIn(app, '字段', '人员规模')
  await refused(app, '请选择人员规模')
  await pickIn(app, '人员规模', '200人以上')
  await saveTo(app, 'customer/list/list', '操作成功')
  expect(wireTo(app, 'BatchEdit')).toEqual([{ ids: '18,1', field: 'StaffSizeId', value: '4' }])

  await choose(app, '转移客户')
  await row(app, '义乌柳巷杂货').click()
  await tap(app, '确认')
  await take(app, '孙浩然')
  await agree(app, '确认把选中客户转移给"孙浩然"?')
  await said(app, '转移成功')
  // Just 18: the ticks of the batch edit before this have not carried over.
  expect(wireTo(app, 'ChangeBelonger')).toEqual([{ Ids: '18', StaffId: '5' }])

  await choose(app, '合并客户')
  await row(app, '绍兴桐禾外国语').click()
  await tap(app, '确认')
  await said(app, '至少选择两个客户')
  await row(app, '镜湖校区').click()
  // The first tick survives the message about too few customers, so one more is enough.
  await tap(app, '确认')
  await take(app, '绍兴桐禾培训学校（镜湖校区）')
  await agree(app, '确认把选中客户合并到“绍兴桐禾培训学校（镜湖校区）”？合并后无法恢复')
  await row(app, '绍兴桐禾外国语').waitFor({ state: 'detached' })
  // The customer that stays, 20, is also among the merged ids. They aren't in the order of
  // ticking: 19 was ticked first.
  expect(wireTo(app, 'merge')).toEqual([{ ids: '20,19', masterId: '20' }])
  await row(app, '镜湖校区').click()
  await shows(app, '联系人', '金晓燕')
  await shows(app, '商机', '秋季开学文具')
})

test('a refused deletion keeps its ticks; one that succeeds takes the rows away', async () => {
  const app = await openAt('clue/list/list')
  await row(app, '滨江区杏廊小学').waitFor()
  const stars = app.page.getByRole('img', { name: '已关注' })
  await stars.waitFor()
  await choose(app, '批量删除')
  // Choosing rows hides the stars, which shows that the list has switched modes before anything is
  // confirmed.
  await stars.waitFor({ state: 'detached' })
  await tap(app, '确认')
  await said(app, '请选择需要删除的数据')
  await row(app, '滨江区杏廊小学').click()
  app.service.refuse('clue/delete', '暂时不能删除')
  // The refusal holds for one call. The second round ticks nothing again, so two requests with id
  // 2 prove that the tick outlived the failure.
  for (const answer of ['暂时不能删除', '删除成功']) {
    await tap(app, '确认')
    await agree(app, '确定删除选中项？')
    await said(app, answer)
  }
  await row(app, '滨江区杏廊小学').waitFor({ state: 'detached' })
  expect(wireTo(app, 'clue/delete')).toEqual([{ ids: '2' }, { ids: '2' }])
})

test('goods are added to a contract with the ticks of every page and filter, and never with none', async () => {
  const app = await openAt('contract/views/views?id=1')
  await tap(app, '添加商品')
  await isAt(app, 'crm/contract/goods/create')
  await refused(app, '请选择商品')
  await row(app, '档案盒').click()
  await filterBy(app, () => fill(app, { 关键字: '碎纸机' }))
  // Waits until the filter has taken effect. Goods 6 is then out of sight but still ticked, and is
  // sent together with 19.
  await row(app, '档案盒').waitFor({ state: 'detached' })
  await row(app, '碎纸机').click()
  await saveTo(app, 'contract/views/views')
  expect(wireTo(app, 'AddGoods')).toEqual([{ ids: '19,6', ContractId: '1' }])
  await shows(app, '关联商品', '碎纸机')
})

test('each part of the brief asks with its own filter, and names the period of the figures that it shows', async () => {
  const app = await openAt('index/index')
  const bulletin = top(app).getByRole('region', { name: '销售简报' })
  await bulletin.getByRole('button', { name: '筛选' }).click()
  await tap(app, '本年')
  await app.page.getByRole('switch', { name: '只看自己' }).check()
  await tap(app, '取消')
  await shows(app, '销售简报', '本周')
  // Cancelling neither asks the service nor changes the period in the title, but the panel keeps
  // its choices. Confirming it untouched therefore asks for 本年 with `myself` on, which makes two
  // requests in all.
  await bulletin.getByRole('button', { name: '筛选' }).click()
  await tap(app, '确定')
  await shows(app, '销售简报', '本年')
  expect(wireTo(app, 'Customer/Index')).toEqual([
    { type: '本周', myself: 'false' },
    { type: '本年', myself: 'true' },
  ])

  const conversion = top(app).getByRole('region', { name: '线索转换' })
  await conversion.getByRole('button', { name: '筛选' }).click()
  await pickIn(app, '年份', '2025年')
  await tap(app, '确定')
  // Confirming the year closes its picker and leaves the filter panel as the one dialog. Without
  // this wait the next 确定 could hit the wrong one.
  await expect.poll(() => app.page.getByRole('dialog').count()).toBe(1)
  await pickIn(app, '负责人', '王磊')
  await tap(app, '确定')
  await conversion.getByRole('button', { name: '筛选' }).click()
  await pickIn(app, '负责人', '林晓峰')
  await tap(app, '取消')
  await tap(app, /点击查看详情/)
  await top(app).getByText('2025-12').waitFor()
  // The details use the confirmed person, id 3, not the one chosen and then cancelled. The funnel
  // was asked once, with its own defaults, so the other filters didn't touch it.
  expect(wireTo(app, 'ClueTransforList').at(-1)).toEqual({ departmentid: '0', year: '2025', staffid: '3' })
  expect(wireTo(app, 'Funnel')).toEqual([{ readfollowtime: '本月', departmentid: '0', staffid: '0' }])
})
