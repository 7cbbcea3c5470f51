/*
 * Fills a demo company with requests at different stages, all dated relative to today. stories
 * describes them as short scripts, and seedRequests derives each one's state and flow from its
 * events and adds it straight to the table. takeEffect isn't run on the way, so an agreed story
 * changes no staff record and carries no `undo`. Staff and pay changes are built with the helpers
 * the real forms use, so that agreeing to them in the demo works like any other.
 */
import dayjs from 'dayjs'
import { fileOf } from '../../data/staffFiles'
import type { Company } from '../../frame/company'
import { rangeOf } from '../../frame/ranges'
import { span } from './fields'
import { placeChange, wageChange } from './personnel'
import type { Request, Requests, Step } from './requests'
import type { FormCode } from './types'

/**
 * Ids follow from the position in this list: owner is 1, salesManager 3, alex 12. The company's
 * people must have been created in the same order, or the stories are told about somebody else.
 */
const [owner, accountant, salesManager, zhao, sun, zhou, buyer, storekeeper, hr, cashier, clerk, alex] = Array.from(
  { length: 12 },
  (_, i) => i + 1,
)
/**
 * One step after the filing. The filing itself isn't an event, so a request nobody has touched has
 * none.
 */
type Event = [personid: number, apvstate: Step['apvstate'], remarks?: string]
/**
 * What isn't picked out by name in seedRequests goes to requests.add unchanged, so a field added
 * here ends up on the request.
 */
interface Story {
  /** Applicant, the approver at present, and how many days ago it was filed. */
  who: [applyid: number, approverid: number, daysAgo: number]
  /** Who filed it for the applicant. */
  createpersonid?: number
  remarks: string
  /**
   * Has the shape the type's reader would have made, because GetDetails sends it out as it is.
   */
  details: Request['details']
  /**
   * Oldest first: the times are counted from the position, and the last one decides the state.
   */
  events?: Event[]
  copies?: number[]
  /**
   * A key of world.files, as attach returns it.
   */
  files?: string
}
/**
 * What the last event makes of a request. 同意 is missing because it depends on who agreed, and 评论
 * because a comment settles nothing; looking either up gives undefined, which adds no field. A
 * story ending in 申请撤销 or 拒绝撤销 keeps the state 同意, since it had been agreed before, and differs
 * only in isrevoke.
 */
const outcomes: Partial<Record<Step['apvstate'], Partial<Request>>> = {
  不同意: { state: '不同意' },
  撤回: { state: '撤回' },
  申请撤销: { state: '同意', isrevoke: 1 },
  拒绝撤销: { state: '同意', isrevoke: 2 },
}

/**
 * The number in the name is the count of files so far, so each file added moves the next name on:
 * with 7 files present it ends in -7, then in -8. This holds as long as nothing is taken out of
 * world.files.
 */
function attach({ id, world }: Company, name: string, text: string) {
  const savename = `upload/approval/${id}-${world.files.size}.txt`
  world.files.set(savename, { name, type: 'text/plain; charset=utf-8', body: Buffer.from(text) })
  return savename
}

/** One request of each type, in the hub's order. All of them concern the owner. */
function stories(company: Company): Record<FormCode, Story> {
  const { today } = company
  // Read from the staff file, so that a story shows the same dates as the person's own record.
  const terms = (id: number) => fileOf(company, company.people.get(id)).terms
  // The given weekday in the week after this one, with weeks starting on Sunday. On a Wednesday,
  // today(7) is the Wednesday after, and nextWeek(4) the day following it. The leave from Thursday
  // 09:00 to Friday 18:00 therefore never meets a weekend and is always two days of 8 office
  // hours, the 16 written in the story.
  const nextWeek = (weekday: number) => dayjs(today(7)).day(weekday).format('YYYY-MM-DD')
  const promoted = company.people.get(zhao)
  // Gives the lines to show and the staffchanges to carry out: person 4 gets the new post under
  // superior 3, and person 5 gets 4 as superior. The department is the present one, so it stays.
  const promotion = placeChange(company, promoted, {
    position: '主管',
    staffnatureid: 1,
    departmentid: promoted.departmentid,
    superiorid: salesManager,
    subordinates: [sun],
  })
  // Adds 400 to each fixed wage item, not to the total: with two items the sum rises by 800. The
  // date stays empty until the approver enters it.
  const raise = wageChange(company, promoted, ({ sourcewages }) => sourcewages + 400)
  return {
    leave: {
      who: [sun, owner, 1],
      remarks: '回老家参加姐姐的婚礼，手上的客户已交代给赵敏。',
      details: { holidaytypename: '年假', days: '16小时', ...span(`${nextWeek(4)} 09:00`, `${nextWeek(5)} 18:00`) },
      events: [
        [salesManager, '同意', '工作已安排好，请林总审批。'],
        [hr, '评论', '年假余额还有 5 天。'],
      ],
      copies: [hr, zhao],
    },
    businesstrip: {
      who: [owner, hr, 2],
      remarks: '参加文具行业展会，顺路拜访两家供应商。',
      details: { place: '广州', days: '3天', ...span(`${nextWeek(1)} 08:00`, `${nextWeek(3)} 20:00`) },
      copies: [accountant],
    },
    recruitment: {
      who: [salesManager, owner, 3],
      remarks: '华南客户增长较快，现有人手跟不过来。',
      details: {
        positionname: '销售代表',
        currentpopulation: 3,
        numberofapplicants: 2,
        wagestandard: 5500,
        date: today(30),
      },
      copies: [hr],
    },
    departure: {
      who: [clerk, hr, 46],
      remarks: '家人工作调动，准备一起搬去外地。',
      details: {
        type: '主动离职',
        begintime: terms(clerk).employmentdate,
        endtime: today(-15),
        positionname: '行政专员',
        reasonname: '家庭原因',
      },
      events: [[clerk, '撤回']],
      copies: [owner],
    },
    staffadjus: {
      who: [zhao, owner, 5],
      createpersonid: salesManager,
      remarks: '连续三个季度业绩第一，建议由她带华东销售组。',
      details: promotion,
      events: [[hr, '同意', '符合晋升条件。']],
    },
    wageadjus: {
      who: [zhao, owner, 4],
      createpersonid: hr,
      remarks: '随岗位调整相应提高工资。',
      details: raise,
      copies: [accountant],
    },
    floatwageadjus: {
      who: [salesManager, owner, 6],
      remarks: '上季度回款目标超额完成，按销售制度申请奖金。',
      details: {
        date: today(10),
        details: [
          { wagename: '绩效奖金', taxtype: '税前', calculationmethod: '增', amount: 2000, note: '季度回款完成率 112%' },
        ],
      },
    },
    employed: {
      who: [alex, owner, 8],
      remarks: '试用期即将结束，申请按期转正。',
      details: {
        employmentdate: terms(alex).employmentdate,
        qualifyingperioddate: terms(alex).regulardate,
        positionname: '销售顾问',
        savvy: '了解客户的办公需求，给出合适的采购方案，并跟进到回款。',
        worksummary: '拜访客户 46 家，签下 5 家新客户，货款均已收回。',
        idea: '希望每月安排一次新品培训。',
      },
      events: [
        [salesManager, '同意', '上手很快。'],
        [owner, '同意', '欢迎正式加入。'],
      ],
    },
    unbind: {
      who: [owner, hr, 38],
      remarks: '换了新手机，无法打卡。',
      details: { title: '解绑旧手机' },
      events: [[hr, '同意', '已解绑，请用新手机登录。']],
    },
    expensereimb: {
      who: [owner, accountant, 9],
      remarks: '接待杭州岚舟贸易的采购负责人。',
      details: {
        details: [
          { typename: '招待费', amount: 860, note: '午餐，共 5 人' },
          { typename: '交通费', amount: 126.5, note: '接送客户的出租车费' },
        ],
      },
      events: [[accountant, '同意', '发票已收到，周五付款。']],
      copies: [cashier],
    },
    businesstripreimb: {
      who: [zhou, owner, 2],
      remarks: '到深圳拜访客户并签订年度供货合同。',
      details: {
        origin: '杭州',
        destination: '深圳',
        ...span(`${today(-8)} 07:30`, `${today(-6)} 21:00`),
        details: [
          { typename: '机票', amount: 1680, note: '杭州往返深圳，经济舱' },
          { typename: '住宿费', amount: 656, note: '两晚' },
        ],
      },
      events: [[accountant, '同意', '票据齐全。']],
    },
    loan: {
      who: [buyer, accountant, 12],
      remarks: '去义乌看样，需要现场付样品款。',
      details: { amount: 5000, typename: '采购备用金', date: today(18) },
      events: [
        [accountant, '同意'],
        [buyer, '申请撤销', '供应商改为寄样，不用借款了。'],
      ],
      copies: [owner, cashier],
    },
    payment: {
      who: [buyer, owner, 1],
      remarks: '上月的复印纸已全部入库，对账无误。',
      files: attach(company, '对账单.txt', '浙江桦笺纸业有限公司\n订单 CG-0418：复印纸，合计 18600 元，已全部入库。'),
      details: {
        contractnum: 'CG-0418',
        amount: 18600,
        date: today(3),
        receiptunit: '浙江桦笺纸业有限公司',
        bankname: '浙畴银行杭州西湖支行',
        bankbook: '6000000000000123456',
        typename: '货款',
      },
      events: [[accountant, '同意', '已核对入库单。']],
      copies: [cashier],
    },
    invoice: {
      who: [zhao, accountant, 7],
      remarks: '客户已付首款，要求本周收到发票。',
      details: {
        typeid: 2,
        typename: '增值税专用发票',
        contractamount: 48000,
        amount: 24000,
        date: today(-6),
        content: '办公用品',
        invoicetitel: '上海栩谷电子科技有限公司',
        number: '91000000MA0000000X',
        bankofdeposit: '沪栈银行上海徐家汇支行',
        bankaccount: '600000000010801',
        registeraddress: '上海市浦东新区梧影路 368 号',
        registerphone: '13800001002',
      },
      events: [[accountant, '同意', '已开具，今天寄出。']],
      copies: [owner, salesManager],
    },
    general: {
      who: [owner, accountant, 21],
      remarks: '打算下月组织全员到千岛湖团建两天，预计花费三万元。',
      details: { title: '团建活动经费' },
      events: [[accountant, '不同意', '本季度福利费预算已用完，建议改到下季度。']],
    },
    officegoods: {
      who: [storekeeper, hr, 15],
      remarks: '月底盘点要用。',
      details: {
        goodsnature: '办公用品',
        details: [
          { goodsname: '记号笔', num: 10, goodsuse: '标记货架' },
          { goodsname: '写字板', num: 2, goodsuse: '记录盘点数' },
        ],
      },
      events: [[hr, '同意', '请到前台领取。']],
      copies: [owner],
    },
    procurement: {
      who: [clerk, owner, 26],
      remarks: '会议室的椅子坏了几把，白板也要换。',
      details: {
        ...{ goodsnature: '固定资产', budget: 3000, date: today(-16), totalallprice: 2760 },
        details: [
          { name: '会议椅', specification: '网布，黑色', unit: '把', num: 6, price: 380, totalprice: 2280 },
          { name: '移动白板', specification: '120×90cm', unit: '块', num: 1, price: 480, totalprice: 480 },
        ],
      },
      events: [
        [owner, '同意'],
        [clerk, '申请撤销', '想再比较一下别家的价格。'],
        [owner, '拒绝撤销', '已经下单了。'],
      ],
    },
    discount: {
      who: [sun, salesManager, 18],
      remarks: '客户承诺全年采购，希望首单给九五折。',
      details: { sourceamount: 26000, discountamount: 1300, offerdate: today(12), companyname: '宁波橹声文具批发部' },
      events: [[salesManager, '同意']],
      copies: [owner],
    },
  }
}

export function seedRequests(company: Company, requests: Requests) {
  for (const [modular, { who, events = [], copies = [], ...own }] of Object.entries(stories(company))) {
    const [applyid, approverid, daysAgo] = who
    // Step 0 is the filing, and each event follows two hours later on the same day, so the flow is
    // in order. The minutes vary by person and step but stay between 10 and 59, which keeps them
    // at two digits. For applicant 7: 10:59, then 12:22, then 14:35. Past step 6 the hour would
    // leave the day.
    const at = (step: number) => company.time(-daysAgo, `${10 + step * 2}:${10 + ((applyid * 7 + step * 13) % 50)}`)
    // Without events both are undefined, and no state is passed on. In the businesstripreimb story
    // person 2 agreed but the approver is now 1, so it isn't settled; in the invoice story both
    // are 2, so it is.
    const [lastPerson, last] = events.at(-1) ?? []
    // who has passed it on to another approver hasn't settled it
    const agreed = last === '同意' && lastPerson === approverid
    requests.add({
      ...own,
      ...(agreed ? { state: '同意' } : last && outcomes[last]),
      ...{ modular: modular as FormCode, applyid, approverid, createddatetime: at(0) },
      copies: rangeOf(copies),
      flow: events.map(([personid, apvstate, remarks = ''], i) => ({
        personid,
        apvstate,
        remarks,
        files: '',
        createddatetime: at(i + 1),
      })),
    })
  }
}
