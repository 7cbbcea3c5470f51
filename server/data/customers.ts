/*
 * Describes customers and their contacts, gives blank records to build new ones from, and fills
 * the demo company. Seeding goes through the buyers and then the prospects, and derives owner,
 * level, dates and numbers from the position in that joined list. The order of the seeds therefore
 * matters, as other demo data relies on the buyers having the lowest ids.
 */
import type { Company, Row } from '../frame/company'
import type { Stamps } from '../frame/master'

/** Who works on a customer, a lead, an opportunity or a contract. */
export interface Team {
  /**
   * 0 when nobody owns it, which for a customer means that it lies in the pool.
   */
  belongerid: number
  participants: number[]
  followers: number[]
}
/** The one customer record behind customer relations, bookkeeping and trade. */
export interface Customer extends Row, Stamps, Team {
  number: string
  name: string
  tel: string
  levelid: number
  followstatusid: number
  sourceid: number
  industryid: number
  staffsizeid: number
  cityid: number
  address: string
  email: string
  fax: string
  postalcode: string
  ratepaynumber: string
  website: string
  remarks: string
  /** The pool group that it lies in, or was claimed from. It lies there while it has no owner. */
  seaid: number
  toseatime: string
  /** When its owner claimed it from the pool. */
  receivetime: string
}
/** A person at a customer. */
export interface Contact extends Row, Stamps {
  /**
   * The id of the customer this person belongs to; 0 in a blank record.
   */
  customerid: number
  name: string
  position: string
  mobile: string
  tel: string
  qq: string
  email: string
  remarks: string
  department: string
  fax: string
  sex: string
  birthdate: string
  cityid: number
  postalcode: string
  weixin: string
  weibo: string
  wangwang: string
  address: string
}

/**
 * A function and not a constant, so that each record gets its own participants and followers
 * arrays. With a shared object, adding a follower to one customer would add it to others.
 */
export const blankCustomer = (): Omit<Customer, 'id'> => ({
  ...{ number: '', name: '', tel: '', remarks: '', belongerid: 0, participants: [], followers: [] },
  ...{ levelid: 0, followstatusid: 0, sourceid: 0, industryid: 0, staffsizeid: 0, cityid: 0 },
  ...{ address: '', email: '', fax: '', postalcode: '', ratepaynumber: '', website: '' },
  ...{ seaid: 0, toseatime: '', receivetime: '' },
})
/**
 * Sex starts as 男, and the seeding below sets it for each contact.
 */
export const blankContact = (): Omit<Contact, 'id'> => ({
  ...{ customerid: 0, name: '', position: '', mobile: '', tel: '', qq: '', email: '', remarks: '' },
  ...{ department: '', fax: '', sex: '男', birthdate: '', cityid: 0, postalcode: '' },
  ...{ weixin: '', weibo: '', wangwang: '', address: '' },
})

/** Contacts are "name position", joined by ",". */
type Seed = [name: string, cityid: number, address: string, industryid: number, contacts: string]
/**
 * A new buyer belongs in this list and not among the prospects, because demoBuyers is its length.
 */
const buyers: Seed[] = [
  ['杭州岚舟贸易有限公司', 330108, '棹歌路588号云檐大厦12楼', 1, '张建华 采购经理,沈丹 财务主管,陆远 总经理'],
  ['上海栩谷电子科技有限公司', 310115, '梧影路368号3幢', 3, '李文娟 行政经理,顾一鸣 IT主管'],
  ['苏州钧野机械制造有限公司', 320506, '木渎镇枕枫路198号', 2, '王志铮 采购部长,钱芳 会计'],
  ['宁波橹声文具批发部', 330203, '桥灯路112号', 1, '徐海波 店主'],
  ['广州市海珠区棠发办公用品经营部', 440105, '蕉荫路381号', 1, '梁棠发 经理'],
  ['深圳前海杉码信息技术有限公司', 440305, '前海鸥汀大道5033号', 3, '何思琪 行政主管,高翔 运营总监'],
  ['南京穗圆食品有限公司', 320115, '梅雪东路1009号', 2, '马晓东 后勤主任'],
  ['无锡绫汀纺织品有限公司', 320205, '蠡帆中路20号', 2, '蒋丽萍 办公室主任'],
  ['温州铆叶五金工具厂', 330304, '橘园工业区炉火路8号', 2, '叶永强 厂长'],
  ['合肥骞驿物流有限公司', 340104, '桐枝西路2221号', 6, '程亮 仓储经理'],
  ['武汉榫庐家具有限公司', 420103, '莲桨大道164号', 2, '胡雅静 采购专员'],
  ['成都椒棚餐饮管理有限公司', 510104, '芙蕖街99号', 5, '罗小军 采购主管'],
  ['厦门汐桅进出口有限公司', 350203, '浪花道52号', 1, '苏婉婷 行政专员'],
  ['福州砚彩印刷有限公司', 350104, '榕须大道618号', 2, '林国平 生产经理'],
  ['长沙楠窗教育咨询有限公司', 430104, '枫帘南路36号', 4, '谭敏 教务主任'],
  ['青岛帆之桥国际供应链管理（集团）股份有限公司华东分公司', 370202, '礁石中路61号', 6, '姜沅 综合部经理'],
  ['散客', 330106, '', 8, ''],
  ['义乌柳巷杂货李姐', 330782, '柳巷杂货市场256号', 1, '李桂英 店主'],
]
/** The customers with ids up to this one have bought something: demo documents go to them. */
export const demoBuyers = buyers.length
/**
 * These come after the buyers, so their ids are higher and demo documents pass them by.
 */
const prospects: Seed[] = [
  ['绍兴桐禾外国语培训学校', 330602, '乌篷中路2801号', 4, '金晓燕 总务主任'],
  ['绍兴桐禾培训学校（镜湖校区）', 330602, '镜湖新区梅坞西路66号', 4, '傅强 校区主管'],
  ['嘉兴檐石建筑设计院', 330402, '菱角南路1288号', 7, '朱伟 行政部长'],
  ['湖州德清荠田农产品有限公司', 330521, '武康街道竹筏街77号', 1, '潘玉兰 经理'],
  ['台州蛏港海鲜酒楼', 331002, '渔汛大道420号', 5, '陶建 店长'],
  ['常州铣星精密模具厂', 320402, '梳篦北路101号', 2, '丁浩 采购员'],
]

/**
 * Adds the customers and their contacts to a demo company; for any other it does nothing.
 */
export function seedCustomers({ demo, customers, contacts, time }: Company) {
  if (!demo) return
  for (const [i, [name, cityid, address, industryid, people]] of [...buyers, ...prospects].entries()) {
    // The position counts from 0, so with 18 buyers positions 0 to 17 have bought and 18 to 23
    // have not.
    const bought = i < demoBuyers
    // Owners rotate through five staff ids: position 0 gets 1, position 1 gets 3 and position 5
    // gets 1 again. These staff members must exist in the demo company.
    const belongerid = [1, 3, 4, 5, 6][i % 5]
    // The offset grows by 9 per customer, from -230 for the first to -23 for the last of 24.
    // Contacts share the stamps of their customer.
    const stamps = { createpersonid: belongerid, createddatetime: time(-230 + i * 9, '10:20') }
    // Buyers at positions 0 to 5 get level 1, later buyers level 2 and prospects level 3. The
    // follow status is 4 for buyers and runs through 1, 2 and 3 for prospects. Staff 3 takes part
    // everywhere except where it is the owner, when 4 does, so no owner is also a participant.
    const customer = customers.add({
      ...blankCustomer(),
      ...{ name, cityid, address, industryid, belongerid, ...stamps },
      number: `KH${1001 + i}`,
      tel: `1380000${1001 + i}`,
      levelid: bought ? 1 + Number(i > 5) : 3,
      followstatusid: bought ? 4 : 1 + (i % 3),
      sourceid: 1 + (i % 5),
      staffsizeid: 1 + ((i + 1) % 4),
      participants: belongerid === 3 ? [4] : [3],
      followers: i % 4 ? [] : [1],
    })
    // Splitting an empty string gives one empty entry; the filter drops it, so a seed without
    // contacts adds none.
    for (const [at, person] of people.split(',').filter(Boolean).entries()) {
      // The split is at the single space, so neither the name nor the position may contain one.
      const [name, position] = person.split(' ')
      // The last four digits of the mobile are 1001 + i + at * 100: the third contact of the first
      // customer gets 1201. Steps of 100 keep numbers apart while there are fewer than 100
      // customers. The sex is judged by the last character of the name, so one ending in 丹 gives
      // 女.
      contacts.add({
        ...blankContact(),
        ...{ name, position, cityid, ...stamps },
        customerid: customer.id,
        mobile: `1380000${1001 + i + at * 100}`,
        sex: /[丹娟芳琪萍静婷敏英燕兰]$/.test(name) ? '女' : '男',
      })
    }
  }
}
