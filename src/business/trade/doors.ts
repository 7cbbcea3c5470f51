/*
 * Builds the menu rows that lead to the trade lists, each with the right needed to see it. The
 * row's name is also part of that right unless `right` is given, so rewording a label changes
 * which right is asked for.
 */
import type { MenuRow } from '@/components/menus/menu'

/** The menu row of a list. It is shown if the user may see the list. */
export const door = (name: string, icon: MenuRow['icon'], page: string, right = name): MenuRow => ({
  name,
  icon,
  right: `进销存.${right}.查看`,
  page: `/pages/psi/${page}`,
})
/**
 * Adds the page and the right for creating a document. For "销售退货" the page is
 * /pages/psi/salesReturn/create/select/select and the right "进销存.销售退货.新建".
 */
const documents = (name: string, icon: MenuRow['icon'], folder: string, create: string) => ({
  ...door(name, icon, `${folder}/list/list`),
  create: `/pages/psi/${folder}/create/${create}`,
  createRight: `进销存.${name}.新建`,
})

export const salesDoors = [
  documents('销售单', 'iconxiaoshoudan', 'sales', 'create'),
  documents('销售退货', 'icontuihuodan', 'salesReturn', 'select/select'),
]
export const purchaseDoors = [
  documents('进货单', 'iconjinhuodan', 'stock', 'create'),
  documents('进货退货', 'iconjinhuotuihuo', 'stockReturn', 'select/select'),
]
export const dailyDoors = [
  door('日常收入', 'iconshouruguanli', 'incomeDaily/list/list'),
  door('日常支出', 'iconzhichuguanli', 'payDaily/list/list'),
]
export const transferDoor = door('账户转账', 'iconzhnaghuzhuanzhang', 'billtransfer/list/list')
