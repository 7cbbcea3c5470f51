/*
 * Serves the master data of the warehouses through a general table, adding what is particular to
 * them: when one is in use, and that saving a default one displaces the previous default.
 */
import { isUsed } from '../../data/goods'
import type { Company } from '../../frame/company'
import { masterTable } from '../../frame/master'
import { bySort, nextSort } from './sort'

export function warehouses(company: Company) {
  const table = masterTable(company, company.warehouses, {
    right: '进销存.仓库信息',
    noun: '仓库',
    read: (ask) => ({
      name: ask.text('name'),
      sort: ask.int('sort'),
      isuse: ask.flag('isuse'),
      isdefault: ask.flag('isdefault'),
      remarks: ask.text('remarks'),
    }),
    // Opening stock is held on the goods themselves, so it is searched separately from the
    // recorded uses.
    inUse: ({ id }) =>
      isUsed(company, ({ warehouseid }) => warehouseid === id) ||
      company.goods.rows.some(({ initdetail }) => initdetail.some(({ warehouseid }) => warehouseid === id)),
    // Compares by identity, so `saved` has to be the table's own row. Saving a warehouse that
    // isn't the default changes no other, so there may be none.
    afterSave(saved) {
      if (saved.isdefault) for (const warehouse of table.rows) warehouse.isdefault = warehouse === saved
    },
  })
  return {
    'POST psi/Warehouse/list': table.list({
      forAll: true,
      // Zero lists all, 1 those in use, any other number those out of use.
      where: ({ isuse }, ask) => !ask.int('usestate') || isuse === (ask.int('usestate') === 1),
      order: bySort,
    }),
    'GET psi/Warehouse/GenerateSort': () => nextSort(table),
    'POST psi/Warehouse/create': table.create,
    'GET psi/Warehouse/views': table.view(),
    'POST psi/Warehouse/Edit': table.edit,
    'POST psi/Warehouse/delete': table.delete('ids'),
  }
}
