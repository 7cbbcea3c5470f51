/*
 * Gives a company its goods types, warehouses and goods. A real company gets just one default type
 * and one default warehouse, while the demo company gets the whole catalogue below. Types and
 * warehouses must be added before the articles, which refer to types by name and to warehouses by
 * position. Pictures are drawn as SVG and put into world.files under the same name that the goods
 * keeps in goodspic.
 */
import type { Company } from '../frame/company'
import { units } from './goods'
import { goodsPicture, type Drawing } from './goodsPictures'

/**
 * The second text is split at spaces, so the name of a lower type cannot contain one.
 */
const types: [name: string, below: string][] = [
  ['办公文具', '书写工具 文件管理 桌面用品'],
  ['办公用纸', '复印纸 本册'],
  ['打印耗材', ''],
  ['办公设备', ''],
  ['办公家具', ''],
]
/**
 * An article's opening stock refers to these by position, so a new warehouse belongs at the end.
 * The first becomes the default one.
 */
const warehouses: [name: string, remarks: string, isuse: boolean][] = [
  ['杭州总仓', '余杭区良渚物流园3号库', true],
  ['城西门店', '文三路门店后仓', true],
  ['苏州分仓', '', true],
  ['萧山旧仓', '租约到期，已停用', false],
]

/** Prices are retail and purchase; `stock` is the opening stock in the warehouses above, in their order. */
type Article = [name: string, size: string, type: string, unit: string, prices: number[], stock: number[], Drawing?]
/**
 * Type and unit must match a goods type and an entry of `units` exactly, or seeding throws. The
 * position of a row sets its SP number, its sort order and the colour of its picture.
 */
const articles: Article[] = [
  ['A4复印纸 70g', '500张×5包', '复印纸', '箱', [118, 92], [700, 60, 120], 'paper'],
  ['A4复印纸 80g', '500张×5包', '复印纸', '箱', [138, 108], [560, 50, 80], 'paper'],
  ['中性笔 0.5mm 黑色', '12支/盒', '书写工具', '盒', [18, 10.5], [900, 120, 200], 'pen'],
  ['中性笔 0.5mm 红色', '12支/盒', '书写工具', '盒', [18, 10.5], [700, 80], 'pen'],
  ['皮面笔记本 A5', '120页', '本册', '本', [22.5, 13], [500, 100, 150], 'book'],
  ['档案盒 55mm', '蓝色', '文件管理', '个', [8.5, 4.8], [800, 150], 'box'],
  ['黑色硒鼓 标准型', '约1500页', '打印耗材', '个', [168, 115], [450, 30, 40], 'toner'],
  ['订书机 12号', '省力型', '桌面用品', '个', [26, 15], [400, 60], 'stapler'],
  ['桌面计算器', '12位 双电源', '办公设备', '台', [45, 28], [180, 40], 'calculator'],
  ['黑白激光打印机', '自动双面', '办公设备', '台', [1280, 990], [60, 12], 'printer'],
  ['人体工学办公椅', '网布 黑色', '办公家具', '把', [560, 380], [120, 16, 30], 'chair'],
  ['双夹文件夹 A4', '', '文件管理', '个', [9.8, 5.2], [900, 120], 'folder'],
  ['A3复印纸 70g', '500张×4包', '复印纸', '箱', [196, 155], [6, 3], 'paper'],
  ['彩色硒鼓 四色套装', '', '打印耗材', '套', [620, 450], [4], 'toner'],
  ['透明胶带 48mm', '100米', '桌面用品', '卷', [6.5, 3.2], [2400, 200], 'tape'],
  ['白板笔 蓝色', '10支/盒', '书写工具', '盒', [25, 14], [160, 40], 'pen'],
  ['软面抄 B5', '60页', '本册', '本', [4.5, 2.1], [900, 200], 'book'],
  ['长尾夹 32mm', '24只/盒', '桌面用品', '盒', [12, 6.5], [220]],
  ['碎纸机', '4级保密 16L', '办公设备', '台', [499, 350], [24], 'printer'],
  ['传真纸 210mm', '30米', '办公用纸', '卷', [9, 5], [80]],
]
/** These have lain long enough to count as unsold. */
const slow = ['碎纸机', '长尾夹 32mm']
/**
 * Matched by the full name, like those in `slow`: a renamed article would silently lose its
 * special treatment.
 */
const discontinued = '传真纸 210mm'

export function seedGoods(company: Company) {
  const { goods, goodsTypes, world, demo } = company
  if (!demo) {
    // a new company needs these for its first goods
    goodsTypes.add({ name: '默认分类', pid: 0, remark: '', isdefault: true })
    company.warehouses.add({ name: '默认仓库', sort: 1, isuse: true, isdefault: true, remarks: '' })
    return
  }
  for (const [name, below] of types) {
    const { id } = goodsTypes.add({ name, pid: 0, remark: '', isdefault: false })
    // Splitting an empty text yields one empty string; without the filter, a type with nothing
    // below it would get a nameless child.
    for (const inner of below.split(' ').filter(Boolean))
      goodsTypes.add({ name: inner, pid: id, remark: '', isdefault: false })
  }
  for (const [i, [name, remarks, isuse]] of warehouses.entries())
    company.warehouses.add({ name, remarks, isuse, sort: i + 1, isdefault: !i })

  for (const [i, [name, specification, type, unit, [retailprice, stockprice], stock, drawing]] of articles.entries()) {
    const goodspic = drawing ? `upload/goods/${i + 1}.svg` : ''
    // Without a drawing no file is stored and goodspic stays empty, which goodsLineOf passes on as
    // it is instead of making an address of it.
    if (drawing)
      world.files.set(goodspic, {
        name: `${name}.svg`,
        type: 'image/svg+xml',
        body: Buffer.from(goodsPicture(drawing, i)),
      })
    // A retail price of 118 gives a lower price of 106.2 and stock limits of 10 and 2000; one of
    // 1280 gives 1152, 5 and 200. Opening stock is numbered before zeros are filtered out, so [5,
    // 0, 7] would leave entries for warehouses 1 and 3.
    goods.add({
      ...{ name, specification, retailprice, stockprice, goodspic },
      number: `SP${1001 + i}`,
      goodstypeid: goodsTypes.rows.find((row) => row.name === type)!.id,
      unitid: units.find((row) => row.name === unit)!.id,
      sort: i + 1,
      lowerprice: Math.round(retailprice * 9) / 10,
      minstock: retailprice > 400 ? 5 : 10,
      maxstock: retailprice > 400 ? 200 : 2000,
      open: name !== discontinued,
      remark: name === discontinued ? '厂家已停产' : '',
      initdetail: stock
        .map((initinventory, at) => ({
          warehouseid: at + 1,
          initinventory,
          amount: stockprice,
          unsalableday: slow.includes(name) ? 90 : 0,
          description: '',
        }))
        .filter(({ initinventory }) => initinventory),
      createddatetime: company.time(-200, '09:30'),
    })
  }
}
