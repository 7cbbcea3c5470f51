/*
 * Builds the sample documents of the asset area as one connected story: intakes create batches,
 * and the issues, loans, transfers, changes, repairs, scraps and counts refer to those batches by
 * fixed ids. Heads are dated by days before today, so the samples stay recent whenever they are
 * built. Documents that count are applied to the register when their table is made, so the
 * quantities here have to fit what the batches hold. The stocktakings read the register itself,
 * and so depend on what was applied before them.
 */
import type { Company } from '../../frame/company'
import { demoHead, type Head, type State } from '../../frame/reviewed'
import type { Count } from './counts'
import type { Lined } from './documents'
import type { Handout } from './handouts'
import type { MasterData } from './masterData'
import type { Intake, Maintenance, Register } from './register'
import type { Transfer } from './transfers'
import type { Change, Repair } from './upkeep'

/** The ids of the demo's models, areas, batches and accounts, and of the person who keeps the assets. */
const [laptop, monitor, printer, projector, chair, scanner] = [1, 2, 3, 4, 5, 6]
const [office, meetingRoom, store, warehouse] = [1, 2, 3, 4]
/**
 * These are the places, from 1, of the last seven rows in `demoIntakes`. Adding, removing or
 * moving a row there shifts them, and the lines of the other documents would then name the wrong
 * batches.
 */
const [laptops, monitors, printers, projectors, chairs, scanners, spareChairs] = [4, 5, 6, 7, 8, 9, 10]
const [purchases, pettyCash] = [1, 2]
const keeper = 9

const line = (inboundid: number, quantity: number) => ({ inboundid, quantity })
/**
 * Fixes company and prefix once, so that each document gives only its age, state and texts. `ispc`
 * is true where the age leaves 3 when divided by 4, such as 3, 7 or 235 days, which gives a mix of
 * both values.
 */
const heads =
  (company: Company, prefix: string) =>
  (daysAgo: number, state: State, remarks = '', rejectcontent = '') =>
    demoHead(company, prefix, daysAgo, { state, remarks, rejectcontent, brokerageid: keeper, ispc: daysAgo % 4 === 3 })

/**
 * The supplier's id, from 1 to 3, picks the contact by its place in the list, so a new supplier
 * needs a row here: id 4 would find nothing to destructure and throw. `daysLeft` counts forward
 * from today.
 */
function maintenance({ today }: Company, supplierid: number, daysLeft: number, wxremarks: string): Maintenance {
  const [contactname, contactus] = [
    ['刘工', '0571-08236615'],
    ['何经理', '13800004002'],
    ['方小姐', '13800004003'],
  ][supplierid - 1]
  return { supplierid, contactname, contactus, wxdate: today(daysLeft), wxremarks }
}

export function demoIntakes(company: Company, { models }: MasterData): (Intake & Head)[] {
  const head = heads(company, '')
  const batches: [Head, prefix: string, model: number, area: number, quantity: number, supplier: number][] = [
    [head(0, '未审核', '销售部新员工用机'), 'NB', laptop, store, 2, 1],
    [head(2, '已驳回', '', '发票抬头有误，请联系供应商重开'), 'DY', printer, warehouse, 1, 2],
    [head(3, '已审核'), 'XS', monitor, office, 2, 1],
    [head(240, '已审核', '年度统一采购'), 'NB', laptop, store, 6, 1],
    [head(235, '已审核'), 'XS', monitor, store, 8, 1],
    [head(300, '已审核'), 'DY', printer, office, 2, 2],
    [head(180, '已审核'), 'TY', projector, meetingRoom, 2, 2],
    [head(320, '已审核', '搬入新办公室时购置'), 'BG', chair, office, 14, 3],
    [head(90, '已审核'), 'SM', scanner, warehouse, 4, 2],
    [head(8, '已审核', '备用'), 'BG', chair, store, 4, 3],
  ]
  return batches.map(([head, prefix, assetmodelid, assetareaid, quantity, supplier], i) => {
    const { amount } = models.get(assetmodelid)
    // The prefix and the service date without its century and dashes: NB and 2025-03-07 give
    // NB250307. Rows with the same prefix need different days to keep their numbers apart.
    const batchnumber = prefix + head.servicedate.slice(2).replaceAll('-', '')
    // The batch number replaces the number that came with the head, so it has to be spread after
    // it. The ballot grows by 37 a row, which makes the third one 692026000174, and the account's
    // amount is the unit price times the quantity.
    return {
      ...{ ...head, number: batchnumber, batchnumber, ballot: `69${2026000100 + i * 37}`, source: '购入' },
      ...{ assetmodelid, assetareaid, quantity, amount },
      ...maintenance(company, supplier, 400 + i * 20, '保修期内免费上门，人为损坏除外'),
      accounts: [{ accountid: purchases, amount: amount * quantity }],
    }
  })
}

/**
 * The age is negated because `time` counts days forward. It has to be smaller than the age of the
 * document's head, or the assets would come back before they went out.
 */
const back = ({ time }: Company, daysAgo: number) => ({ recoverdate: time(-daysAgo, '16:30'), recoverid: keeper })

export function demoIssues(company: Company): (Handout & Head)[] {
  const head = heads(company, 'LY')
  const to = (holderid: number, assetareaid = office) => ({ holderid, assetareaid })
  return [
    { ...head(0, '未审核', '新员工入职配发'), ...to(12), lines: [line(laptops, 1), line(monitors, 1)] },
    { ...head(3, '已审核'), ...to(4), lines: [line(laptops, 1)] },
    { ...head(5, '已驳回', '', '每人限领一台显示器'), ...to(5), lines: [line(monitors, 2)] },
    { ...head(9, '已审核', '盘库使用'), ...to(8, warehouse), lines: [line(scanners, 1)], ...back(company, 6) },
    { ...head(40, '已审核'), ...to(2), lines: [line(laptops, 1), line(monitors, 2)] },
  ]
}

export function demoLendings(company: Company): (Handout & Head)[] {
  const head = heads(company, 'JY')
  // `daysLeft` is counted from today and not from the loan: -5 in the last row puts the due date
  // on the same day as its return.
  const to = (holderid: number, daysLeft: number) => ({ holderid, predictrecoverdate: company.today(daysLeft) })
  return [
    { ...head(0, '未审核', '去广州拜访客户'), ...to(6, 5), lines: [line(laptops, 1)] },
    { ...head(1, '已审核', '客户产品推介会'), ...to(3, 2), lines: [line(projectors, 1)] },
    { ...head(4, '已驳回', '', '借期过长，请改为领用'), ...to(5, 180), lines: [line(laptops, 1)] },
    { ...head(7, '已审核', '税务局现场申报'), ...to(10, -5), lines: [line(laptops, 1)], ...back(company, 5) },
  ]
}

export function demoTransfers(company: Company): (Transfer & Head)[] {
  const head = heads(company, 'DB')
  const fromStore = (areainid: number) => ({ areaoutid: store, areainid })
  // A transfer either joins a batch that exists, named by its id, or opens a new one with id 0 and
  // a batch number; `isbatch` is true for the new one.
  const into = (inboundinid: number) => ({ isbatch: false, inboundinid, batchnumber: '' })
  const anew = (batchnumber: string) => ({ isbatch: true, inboundinid: 0, batchnumber })
  // `fixquantity` agrees with what the source batch held by then: of 8 monitors, 2 were issued 40
  // days ago, which leaves 6 for the oldest transfer, and that one takes 1, which leaves 5 for the
  // next.
  return [
    {
      ...{ ...head(0, '未审核', '补充新增工位'), ...fromStore(office) },
      lines: [{ ...line(spareChairs, 2), fixquantity: 4, ...into(chairs) }],
    },
    {
      ...{ ...head(2, '已驳回', '', '会议室已有投影仪，暂不需要'), ...fromStore(meetingRoom) },
      lines: [{ ...line(monitors, 1), fixquantity: 5, ...anew('XS-HY01') }],
    },
    {
      ...{ ...head(6, '已审核', '仓库开单电脑配显示器'), ...fromStore(warehouse) },
      lines: [{ ...line(monitors, 1), fixquantity: 6, ...anew('XS-CK01') }],
    },
  ]
}

export function demoChanges(company: Company): (Change & Head)[] {
  const head = heads(company, 'WB')
  const by = (supplier: number, days: number, text: string) => ({
    maintenance: maintenance(company, supplier, days, text),
  })
  // Each line covers the whole batch as it was taken in, such as 14 chairs or 4 scanners.
  return [
    { ...head(0, '未审核'), ...by(2, 730, '续保两年，含硒鼓以外的全部配件'), lines: [line(printers, 2)] },
    { ...head(4, '已驳回', '', '请附上续保合同'), ...by(3, 1095, '气压杆质保三年'), lines: [line(chairs, 14)] },
    {
      ...head(7, '已审核'),
      ...by(1, 540, '改由芯樾统一维护，4小时内响应'),
      lines: [line(projectors, 2), line(scanners, 4)],
    },
  ]
}

export function demoRepairs(company: Company): (Repair & Head)[] {
  const head = heads(company, 'WX')
  // The account pays exactly what the line costs: 2 scanners at 85.5 give 171.
  const repair = (inboundid: number, quantity: number, price: number, wxremarks: string) => ({
    lines: [{ ...line(inboundid, quantity), price }],
    wxremarks,
    accounts: [{ accountid: pettyCash, amount: quantity * price }],
  })
  // A field written after the head's spread wins, so the second repair is handled by person 7
  // instead of the keeper.
  return [
    { ...head(0, '未审核'), ...repair(printers, 1, 180, '频繁卡纸，更换搓纸轮') },
    { ...head(2, '已审核'), ...repair(scanners, 2, 85.5, '电池不耐用，更换电池'), brokerageid: 7 },
    { ...head(5, '已驳回', '', '仍在保修期内'), ...repair(laptops, 1, 420, '键盘个别按键失灵') },
    { ...head(8, '已审核'), ...repair(projectors, 1, 560, '画面发暗，更换灯泡'), done: true },
  ]
}

export function demoScraps(company: Company): (Lined & Head)[] {
  const head = heads(company, 'BF')
  return [
    { ...head(0, '未审核', '摔落后屏幕碎裂，无维修价值'), lines: [line(scanners, 1)] },
    { ...head(3, '已驳回', '', '先送修评估'), lines: [line(printers, 1)] },
    { ...head(9, '已审核', '底座断裂'), lines: [line(chairs, 2)] },
  ]
}

export function demoCounts({ company, held }: Register): (Count & Head)[] {
  const head = heads(company, 'PD')
  // Takes the held quantity from the register, so the sample stays consistent when other documents
  // change. With 12 held and 1 missing, it finds 11 against 12 on paper, and `correct` books -1.
  const found = (inboundid: number, missing = 0) => ({
    ...line(inboundid, held(inboundid) - missing),
    paperquantity: held(inboundid),
  })
  // The batches of a count have to lie in its area: chairs and printers were taken into the
  // office, the other three into the store.
  return [
    { ...head(0, '已审核', '少一把办公椅，待查'), areaid: office, lines: [found(chairs, 1), found(printers)] },
    { ...head(1, '已审核'), areaid: store, lines: [found(laptops), found(monitors), found(spareChairs)] },
  ]
}
