/*
 * Runs stock documents against a service started in-process, calling its routes directly as the
 * first person of the first company. It covers refused transfers, the agreement of ledger and
 * stock list, and the deletion of goods still in use. The tests share one store, so what one
 * writes is there for the next.
 */
import { afterAll, expect, test } from 'vitest'
import { startService } from '../../server/service'

const service = await startService()
afterAll(service.stop)
const [company] = service.companies
const call = <Answer>(route: string, sent: object) => company.call<Answer>(company.people.rows[0], route, sent)
const head = { servicedate: company.today(), brokerageid: 1 }
let written = 0
/**
 * Gives each document a number of its own, as they all go into the same store.
 */
const nextNumber = () => `N${++written}`
const transfer = (warehouseinid: number, goodsquantity: number) =>
  call<{ id: number }>('POST psi/InventoryAllocation/create', {
    ...{ ...head, number: nextNumber(), warehouseoutid: 1, warehouseinid },
    detail: [{ goodsid: 13, goodsquantity }],
  })

test.each([
  [1, 1, '调出仓库与调入仓库不能相同'],
  [4, 1, '已禁用'],
  [2, 0, '调拨数量必须大于0'],
  [2, 7, '库存不足'],
])('the stand-in refuses a transfer into warehouse %i of %i pieces: %s', (into, quantity, message) => {
  // The transfer is created inside the function, so a refusal counts whether it comes at creation
  // or at the examination.
  expect(() => call('GET psi/InventoryAllocation/Examine', { ids: transfer(into, quantity).id })).toThrow(message)
})

test.each(['全部', '本月', '上月', '本年'])(
  'in the ledger of %s, start, in and out add up to the stock of the list',
  (Type) => {
    const list = call<{ rows: { id: number; inventory: number }[] }>('POST psi/GoodsInventorySearch/list', { Type })
    for (const { id, inventory } of list.rows) {
      const ledger = call<Record<string, number>>('POST psi/GoodsInventorySearch/Detail', { Type, WarehouseId: id })
      // Two things have to equal the listed stock: the total the ledger states, and its opening
      // count plus what came in less what went out. This must hold for every period, since an
      // earlier movement is then part of the opening count.
      expect([ledger.totalcount, ledger.calcount + ledger.incount - ledger.outcount]).toEqual([inventory, inventory])
    }
  },
)

test('goods that only an unreviewed order names are not deleted from under it', () => {
  const detail = [{ goodsid: 20, goodsquantity: 1, goodsprice: 9 }]
  // The payment matches the order, one piece at 9 without other expenses.
  const accounts = [{ accountid: 1, amount: 9 }]
  const order = { ...head, number: nextNumber(), warehouseid: 1, supplierid: 1, otherexpenses: 0, detail, accounts }
  // The order is only created and not examined; its mere mention of goods 20 has to block the
  // deletion.
  call('POST psi/Stock/Create', order)
  expect(() => call('GET psi/goods/delete', { ids: 20 })).toThrow('已被使用')
})
