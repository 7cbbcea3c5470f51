/*
 * Fills the tables of models, areas, suppliers and accounts from one of two seeds, depending on
 * whether the company is a demo, and builds the routes that list them. The list routes come from
 * one factory that checks the right, filters by name and by use, and pages the result. The tables
 * themselves are handed on to the register, which checks and looks up ids in them.
 */
import { holds, paged, type Area, type Ask, type Company, type Row } from '../../frame/company'
import { modelPicture, type Drawing } from './pictures'

interface Named extends Row {
  name: string
}
/**
 * A row out of use stays in its table, so documents that refer to it can still show its name.
 */
interface Usable extends Named {
  inuse: boolean
}
/**
 * `amount` is the unit price from the seed, and `modelpic` is empty for a model without a drawing.
 */
interface Model extends Usable {
  categoryname: string
  specification: string
  unitname: string
  amount: number
  modelpic: string
}

type ModelSeed = [name: string, category: string, specification: string, unit: string, price: number, Drawing?]
interface Seed {
  models: ModelSeed[]
  areas: string[]
  suppliers: string[]
  /** The first is the default. */
  accounts: string[]
}
const demo: Seed = {
  models: [
    ['商务笔记本电脑', '电子设备', '14英寸 16G/512G', '台', 4899, 'laptop'],
    ['液晶显示器', '电子设备', '27英寸 2K', '台', 899, 'monitor'],
    ['激光多功能一体机', '办公设备', 'A4 黑白 自动双面', '台', 1650, 'printer'],
    ['会议投影仪', '办公设备', '1080P 4000流明', '台', 3299, 'projector'],
    ['人体工学办公椅', '办公家具', '网布 可升降', '把', 468, 'chair'],
    ['手持扫码终端', '仓储设备', '二维 无线', '台', 760],
    ['传真机', '办公设备', '热敏纸', '台', 620],
  ],
  areas: ['总部办公区', '会议室', '行政库房', '萧山仓库', '老办公楼'],
  suppliers: ['杭州芯樾电脑科技有限公司', '浙江阜宸办公设备有限公司', '安吉篾庭家具有限公司'],
  accounts: ['资产购置专户', '行政备用金', '装修专户'],
}
/** No longer offered. */
const retired = ['传真机', '老办公楼', '装修专户']
/** What a new company's first intake needs, and a second area to move it to. */
const first: Seed = {
  models: [
    ['电脑', '电子设备', '通用', '台', 0, 'laptop'],
    ['打印机', '办公设备', '通用', '台', 0, 'printer'],
    ['办公椅', '办公家具', '通用', '把', 0, 'chair'],
  ],
  areas: ['办公区', '库房'],
  suppliers: ['默认供应商'],
  accounts: ['资产购置专户'],
}

/**
 * Models, areas, suppliers and accounts are the module's own and kept in the back office; the app only chooses from them.
 * So what is paid for assets changes no balance in bookkeeping, whose funds flow has no kind of row for it.
 */
export function masterData(company: Company) {
  const seed = company.demo ? demo : first
  // The retired names are compared with the rows of either seed, so a name added to that list goes
  // out of use wherever it occurs.
  const usable = (name: string) => ({ name, inuse: !retired.includes(name) })
  const models = company.table<Model>(
    seed.models.map(([name, categoryname, specification, unitname, amount, drawing]) => {
      // The same path is the key of the stored file and the value sent to the app, so the two must
      // stay equal. The file is named by its drawing, not by its model: two models with one
      // drawing would share one file.
      const modelpic = drawing ? `upload/assets/${drawing}.svg` : ''
      if (drawing)
        company.world.files.set(modelpic, { name, type: 'image/svg+xml', body: Buffer.from(modelPicture(drawing)) })
      return { ...usable(name), categoryname, specification, unitname, amount, modelpic }
    }),
  )
  const areas = company.table<Usable>(seed.areas.map(usable))
  const suppliers = company.table<Named>(seed.suppliers.map((name) => ({ name })))
  const accounts = company.table<Usable>(seed.accounts.map(usable))

  // Makes a list route for a table. `offered` decides from the row and the request whether a row
  // may be chosen; without it all rows are. Just id and name leave the server, however many fields
  // the row has.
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
  // The request says whether rows out of use are wanted, and each list has its own parameter for
  // that: isuse, usestate equal to 1, or showopen. Without it the retired rows are listed too.
  const routes: Area['routes'] = {
    'POST fa/AssetModel/list': choice(models, ({ inuse }, ask) => inuse || !ask.flag('isuse')),
    'POST fa/AssetArea/list': choice(areas, ({ inuse }, ask) => inuse || ask.int('usestate') !== 1),
    'POST fa/Supplier/list': choice(suppliers),
    'POST fa/Account/List': choice(accounts, ({ inuse }, ask) => inuse || !ask.flag('showopen')),
    'GET fa/Account/GetDefault': () => {
      // The default is the first row, so the order of the accounts in the seed matters.
      const [{ id, name }] = accounts.rows
      return { id, name }
    },
    'GET fa/Inbound/GetModelData': (ask) => models.get(ask.int('id')),
  }
  return { models, areas, suppliers, accounts, routes }
}
export type MasterData = ReturnType<typeof masterData>
