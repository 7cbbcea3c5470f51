/*
 * Serves the tree of goods types, as a table for upkeep and as nested choices for forms.
 * `treeTable` does the saving, with the rules given here.
 */
import type { Company } from '../../frame/company'
import { choiceTree, lineage, nested, treeTable } from '../../frame/tree'

export function goodsTypes(company: Company) {
  const types = treeTable(company, company.goodsTypes, {
    // Deleting has no right of its own and asks for the one to view.
    right: (operation) => `进销存.商品分类.${operation === '删除' ? '查看' : operation}`,
    noun: '分类',
    read: (ask) => ({
      name: ask.text('name'),
      pid: ask.int('pid'),
      remark: ask.text('remark'),
      isdefault: ask.flag('isdefault'),
    }),
    inUse: ({ id }) => company.goods.rows.some(({ goodstypeid }) => goodstypeid === id),
    afterSave(saved) {
      // Keeps at most one default: saving a type as default clears the others, while saving any
      // other type leaves them alone.
      if (saved.isdefault) for (const type of types.rows) type.isdefault = type === saved
    },
  })
  const pathOf = (id: number) => lineage(types, id).map((type) => type.id)
  return {
    'GET psi/goodsType/TableList': () =>
      nested(types.rows, ({ id, name }) => ({ key: id, title: name, ischecked: false })),
    'GET psi/goodsType/GetList': () => choiceTree(types.rows),
    'POST psi/goodsType/list': types.list({
      forAll: true,
      // Commas at both ends, as in ',1,14,', let a search for ',4,' pass over 14.
      row: ({ id, pid, name }) => ({ id, pid, name, path: `,${pathOf(id).join(',')},` }),
    }),
    'GET psi/goodsType/Views': types.view(),
    'POST psi/goodsType/create': types.create,
    'POST psi/goodsType/Edit': types.edit,
    'GET psi/goodsType/Delete': types.delete('id'),
  }
}
