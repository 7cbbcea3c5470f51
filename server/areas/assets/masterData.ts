import { holds, paged, type Area, type Ask, type Company, type Row } from '../../frame/company'
import { modelPicture, type Drawing } from './pictures'

interface Named extends Row {
  name: string
}
interface Usable extends Named {
  inuse: boolean
}
interface Model extends Usable {
  categoryname: string
  specification: string
  unitname: string
  amount: number
  modelpic: string
}

const demoModels: [name: string, category: string, specification: string, unit: string, price: number, Drawing?][] = [
  ['商务笔记本电脑', '电子设备', '14英寸 16G/512G', '台', 4899, 'laptop'],
  ['液晶显示器', '电子设备', '27英寸 2K', '台', 899, 'monitor'],
  ['激光多功能一体机', '办公设备', 'A4 黑白 自动双面', '台', 1650, 'printer'],
  ['会议投影仪', '办公设备', '1080P 4000流明', '台', 3299, 'projector'],
  ['人体工学办公椅', '办公家具', '网布 可升降', '把', 468, 'chair'],
  ['手持扫码终端', '仓储设备', '二维 无线', '台', 760],
  ['传真机', '办公设备', '热敏纸', '台', 620],
]
const demoAreas = ['总部办公区', '会议室', '行政库房', '萧山仓库', '老办公楼']
const demoSuppliers = ['杭州启明电脑科技有限公司', '浙江恒信办公设备有限公司', '安吉雅座家具有限公司']
/** No longer offered. */
const retired = ['传真机', '老办公楼']

/** Models, areas and suppliers are kept in the back office; the app only chooses from them. */
export function masterData(company: Company) {
  const demo = <T>(rows: T[]) => (company.demo ? rows : [])
  const usable = (name: string) => ({ name, inuse: !retired.includes(name) })
  const models = company.table<Model>(
    demo(demoModels).map(([name, categoryname, specification, unitname, amount, drawing]) => {
      const modelpic = drawing ? `upload/assets/${drawing}.svg` : ''
      if (drawing)
        company.world.files.set(modelpic, { name, type: 'image/svg+xml', body: Buffer.from(modelPicture(drawing)) })
      return { ...usable(name), categoryname, specification, unitname, amount, modelpic }
    }),
  )
  const areas = company.table<Usable>(demo(demoAreas).map(usable))
  const suppliers = company.table<Named>(demo(demoSuppliers).map((name) => ({ name })))

  const choice =
    <R extends Named>({ rows }: { rows: R[] }, offered: (row: R, ask: Ask) => boolean = () => true) =>
    (ask: Ask) => {
      ask.need('固定资产')
      const found = rows.filter((row) => holds(ask.text('key'), row.name) && offered(row, ask))
      return paged(
        found.map(({ id, name }) => ({ id, name })),
        ask,
      )
    }
  const routes: Area['routes'] = {
    'POST fa/AssetModel/list': choice(models, ({ inuse }, ask) => inuse || !ask.flag('isuse')),
    'POST fa/AssetArea/list': choice(areas, ({ inuse }, ask) => inuse || ask.int('usestate') !== 1),
    'POST fa/Supplier/list': choice(suppliers),
    'POST fa/Account/List': choice(company.accounts, ({ isuse }, ask) => isuse || !ask.flag('showopen')),
    'GET fa/Account/GetDefault': () => {
      const { id = 0, name = '' } = usualAccount(company) ?? {}
      return { id, name }
    },
    'GET fa/Inbound/GetModelData': (ask) => models.get(ask.int('id')),
  }
  return { models, areas, suppliers, routes }
}
export type MasterData = ReturnType<typeof masterData>

/** Assets are paid from the bank, where the firm has one. */
export function usualAccount({ accounts }: Company) {
  const open = accounts.rows.filter(({ isuse }) => isuse)
  return open.find(({ name }) => name.includes('银行')) ?? open.at(0)
}
