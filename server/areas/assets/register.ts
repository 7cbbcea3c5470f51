/*
 * Keeps the intake records and the log of what was done with each batch afterwards, and gives the
 * document kinds the checks and bookings they share. Stock is not stored: it is the quantity taken
 * in plus the signed changes of the log. A document normally goes through checkLines, then
 * needHeld where stock matters, and ends in handle, which appends to the log. The lock, the log
 * and the intakes are shared by everything that holds this register.
 */
import { isAsked, isKnown, refuseIf } from '../../frame/checks'
import { paged, type Area, type Ask, type Company } from '../../frame/company'
import { sum, within } from '../../frame/records'
import { reviewedTable, type Head, type Reviewed, type State } from '../../frame/reviewed'
import { demoIntakes } from './demo'
import type { MasterData } from './masterData'
import { readPayments, shownPayments, type Paid } from './payments'

/** Who looks after a batch, and until when. */
export interface Maintenance {
  supplierid: number
  contactname: string
  contactus: string
  wxdate: string
  wxremarks: string
}
/**
 * Once reviewed, this record is the batch itself, and its id is the `inboundid` used in lines and
 * handlings.
 */
export interface Intake extends Maintenance, Paid {
  assetmodelid: number
  assetareaid: number
  ballot: string
  /**
   * Unique among all intakes, and used as the document number as well.
   */
  batchnumber: string
  source: string
  amount: number
  /** As taken in; what is there now follows from the handlings. */
  quantity: number
}
export interface Line {
  inboundid: number
  quantity: number
}
/** Who did something with a batch, when, and by which document. */
export interface Deed {
  staffid: number
  date: string
  source: string
  number: string
}
/**
 * `change` is signed: negative for units going out, positive for units coming in, zero for an
 * event that leaves the stock alone.
 */
interface Handling extends Deed {
  inboundid: number
  change: number
  remarks: string
}

/**
 * The codes that the app sends for the states when it filters a list.
 */
export const stateCodes: Record<number, State> = { 0: '未审核', 1: '已审核', 2: '已驳回' }
/**
 * Refuses fractions and NaN too, so a quantity that could not be read as a number fails here.
 */
const isCount = (quantity: number, least: number) => Number.isInteger(quantity) && quantity >= least

/** The intake records, of which the reviewed ones are the batches, and all that was done with them since. */
export function makeRegister(company: Company, data: MasterData) {
  const { models, areas, suppliers, accounts } = data
  // Entries are appended and not altered here; changing one would change the present stock of its
  // batch.
  const handlings: Handling[] = []
  // An object rather than a plain boolean, because it is handed out with the register: whoever
  // sets `on` there changes what needUnlocked sees here.
  const lock = { on: false }
  const needUnlocked = () => refuseIf([lock.on, '资产盘点锁定中，无法进行出入库操作'])

  // Shared by intakes and maintenance changes, so both ask for a known supplier. The other fields
  // are taken as sent.
  function readMaintenance(ask: Ask): Maintenance {
    refuseIf([!isKnown(suppliers, ask.int('supplierid')), '请选择供应商'])
    return {
      supplierid: ask.int('supplierid'),
      contactname: ask.text('contactname'),
      contactus: ask.text('contactus'),
      wxdate: ask.text('wxdate'),
      wxremarks: ask.text('wxremarks'),
    }
  }
  const intakes = reviewedTable<Intake>(company, {
    right: '固定资产.资产入库',
    beforeReview: needUnlocked,
    demo: () => demoIntakes(company, data),
    // Also runs for edits, with `old` as the record being changed. It uses isTaken, a const
    // declared further down, so it must not be called before reviewedTable has returned.
    read(ask, old): Intake & Partial<Head> {
      needUnlocked()
      const intake = {
        assetmodelid: ask.int('assetmodelid'),
        assetareaid: ask.int('assetareaid'),
        ballot: ask.text('ballot'),
        batchnumber: ask.text('batchnumber').trim(),
        source: ask.text('source'),
        amount: sum([ask.sent.amount]),
        quantity: Number(ask.sent.quantity),
      }
      // Passing `old` lets an edited intake keep its own batch number. A price of zero is allowed,
      // a quantity of zero is not.
      refuseIf(
        [!intake.batchnumber, '请填写批次号'],
        [isTaken(intake.batchnumber, old), '该批次号已存在'],
        [!isKnown(models, intake.assetmodelid), '请选择标准型号'],
        [!isKnown(areas, intake.assetareaid), '请选择区域'],
        [!(intake.amount >= 0), '单价格式错误'],
        [!isCount(intake.quantity, 1), '数量必须是大于0的整数'],
      )
      const head = {
        number: intake.batchnumber,
        servicedate: ask.text('buydate'),
        brokerageid: old?.brokerageid ?? ask.me.id,
      }
      return { ...intake, ...head, ...readMaintenance(ask), ...readPayments(accounts, ask) }
    },
  })
  // Looks at all intakes, reviewed or not, so a number is reserved as soon as an intake is
  // entered. `but` is compared by identity and has to be the stored record, not a copy.
  const isTaken = (batchnumber: string, but?: Intake): boolean =>
    intakes.rows.some((other) => other !== but && other.batchnumber === batchnumber)

  // Looks among the counted intakes and refuses an id that is not there. It returns the stored
  // record, and maintenance changes write into it directly.
  function batch(id: number) {
    const found = intakes.counted().find((intake) => intake.id === id)
    refuseIf([!found, '资产不存在或未审核'])
    return found!
  }
  const handlingsOf = (id: number) => handlings.filter(({ inboundid }) => inboundid === id)
  // Ten taken in, three issued and one brought back give 10 - 3 + 1 = 8.
  const held = (id: number) => handlingsOf(id).reduce((left, { change }) => left + change, intakes.get(id).quantity)

  /** What a list's row and a document's line say of their batch. */
  function described(id: number) {
    const { assetmodelid, assetareaid, batchnumber, amount } = intakes.get(id)
    const { name: modelname, modelpic, unitname } = models.get(assetmodelid)
    return { modelname, batchnumber, areaname: areas.get(assetareaid).name, amount, modelpic, unitname }
  }
  // Names a batch in messages by its model and batch number, such as 液晶显示器[A7].
  const titleOf = (id: number) => `${described(id).modelname}[${described(id).batchnumber}]`

  /** The lines of a body: known batches, each once, in whole numbers; of that area, where one is named. */
  function checkLines(lines: Line[], { least = 1, area = 0 } = {}) {
    refuseIf(
      [!lines.length, '请选择资产'],
      [new Set(lines.map(({ inboundid }) => inboundid)).size < lines.length, '资产不能重复'],
    )
    for (const { inboundid, quantity } of lines) {
      // Called for its refusal as much as for the area: titleOf below needs a batch that exists.
      const { assetareaid } = batch(inboundid)
      refuseIf(
        [area && assetareaid !== area, `${titleOf(inboundid)}不在所选区域`],
        [!isCount(quantity, least), `${titleOf(inboundid)}的数量${least ? '必须大于0' : '格式错误'}`],
      )
    }
  }
  // Taking all that is left is allowed; one unit more is refused. Meant for lines that have passed
  // checkLines.
  function needHeld(lines: Line[]) {
    for (const { inboundid, quantity } of lines)
      refuseIf([quantity > held(inboundid), `${titleOf(inboundid)}数量不足，现有${held(inboundid)}`])
  }
  /** Notes the deed with each line's batch; `sign` says whether its quantity goes out, comes in or stays. */
  function handle(deed: Deed, lines: Line[], sign: -1 | 0 | 1) {
    for (const { inboundid, quantity } of lines) {
      const remarks = `${deed.number}：${Math.abs(quantity)}${described(inboundid).unitname}`
      handlings.push({ ...deed, inboundid, change: sign * quantity, remarks })
    }
  }

  // The history runs from the newest date back, and entries of one day stay in the order of
  // booking. Sorting in place is harmless because handlingsOf returns a new array.
  function shown(intake: Reviewed<Intake>) {
    const model = models.get(intake.assetmodelid)
    return {
      ...intakes.shown(intake),
      buydate: intake.servicedate,
      assetmodelname: model.name,
      assetcategoryname: model.categoryname,
      specification: model.specification,
      unitname: model.unitname,
      modelpic: model.modelpic,
      assetareaname: areas.get(intake.assetareaid).name,
      suppliername: suppliers.get(intake.supplierid).name,
      totalamount: sum([intake.amount * intake.quantity]),
      accounts: shownPayments(accounts, intake),
      handles: handlingsOf(intake.id)
        .sort((a, b) => b.date.localeCompare(a.date))
        .map(({ staffid, date, source, remarks }) => ({
          handlestaffname: company.nameOf(staffid),
          handledate: date,
          source,
          remarks,
        })),
    }
  }
  const family: Area = {
    routes: {
      'POST FA/Inbound/list': (ask) => {
        // every kind of document chooses from the reviewed ones
        ask.need(ask.int('state') === 1 ? '固定资产' : '固定资产.资产入库.查看')
        const found = intakes.find(ask, {
          states: { key: 'state', codes: stateCodes },
          // The model's name is not part of the intake, so it is looked up to make it searchable.
          search: ({ id, ballot }) => [described(id).modelname, ballot],
          where: (intake) =>
            within(intake.servicedate, ask.text('buydate1'), ask.text('buydate2')) &&
            isAsked(ask, 'assetmodelid', intake.assetmodelid) &&
            isAsked(ask, 'assetareaid', intake.assetareaid) &&
            isAsked(ask, 'supplierid', intake.supplierid) &&
            isAsked(ask, 'accountid', ...intake.accounts.map(({ accountid }) => accountid)),
        })
        // The quantity listed is what is there now, not what was taken in, so a batch that has
        // been emptied shows 0.
        const rows = found.map(({ id, state, ispc, servicedate: buydate }) => {
          return { id, state, ispc, buydate, ...described(id), quantity: held(id) }
        })
        return paged(rows, ask)
      },
      'GET fa/inbound/views': intakes.view(shown),
      'POST fa/Inbound/Create': intakes.create,
      'POST fa/Inbound/Edit': intakes.edit,
      'POST fa/inbound/Examine': intakes.examine('ids'),
      'POST FA/Inbound/RejectHandle': intakes.reject('ids'),
    },
  }

  // Destructuring this object is fine: the functions work on the closure and do not use `this`.
  return {
    ...{ company, models, areas, suppliers, accounts, intakes, lock, family },
    ...{ batch, held, described, titleOf, isTaken, handle },
    ...{ needUnlocked, needHeld, checkLines, readMaintenance },
  }
}
export type Register = ReturnType<typeof makeRegister>
