import type { Company, Row } from '../frame/company'
import type { Stamps } from '../frame/master'

/** Who works on a customer, a lead, an opportunity or a contract. */
export interface Team {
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

export const blankCustomer = (): Omit<Customer, 'id'> => ({
  ...{ number: '', name: '', tel: '', remarks: '', belongerid: 0, participants: [], followers: [] },
  ...{ levelid: 0, followstatusid: 0, sourceid: 0, industryid: 0, staffsizeid: 0, cityid: 0 },
  ...{ address: '', email: '', fax: '', postalcode: '', ratepaynumber: '', website: '' },
  ...{ seaid: 0, toseatime: '', receivetime: '' },
})
export const blankContact = (): Omit<Contact, 'id'> => ({
  ...{ customerid: 0, name: '', position: '', mobile: '', tel: '', qq: '', email: '', remarks: '' },
  ...{ department: '', fax: '', sex: '男', birthdate: '', cityid: 0, postalcode: '' },
  ...{ weixin: '', weibo: '', wangwang: '', address: '' },
})

/** Contacts are "name position", joined by ",". */
type Seed = [name: string, cityid: number, address: string, industryid: number, contacts: string]
const buyers: Seed[] = [
  ['杭州远航贸易有限公司', 330108, '江南大道588号恒鑫大厦12楼', 1, '张建华 采购经理,沈丹 财务主管,陆远 总经理'],
  ['上海明德电子科技有限公司', 310115, '张江路368号3幢', 3, '李文娟 行政经理,顾一鸣 IT主管'],
  ['苏州金鼎机械制造有限公司', 320506, '木渎镇金枫南路198号', 2, '王志刚 采购部长,钱芳 会计'],
  ['宁波海曙文具批发部', 330203, '望春路112号', 1, '徐海波 店主'],
  ['广州市越秀区恒发办公用品经营部', 440104, '一德路381号', 1, '梁恒发 经理'],
  ['深圳前海云创信息技术有限公司', 440305, '前海梦海大道5033号', 3, '何思琪 行政主管,高翔 运营总监'],
  ['南京长江食品有限公司', 320115, '天元东路1009号', 2, '马晓东 后勤主任'],
  ['无锡锦绣纺织品有限公司', 320205, '东亭中路20号', 2, '蒋丽萍 办公室主任'],
  ['温州瓯海五金工具厂', 330304, '娄桥工业区繁荣路8号', 2, '叶永强 厂长'],
  ['合肥新桥物流有限公司', 340104, '长江西路2221号', 6, '程亮 仓储经理'],
  ['武汉江城家具有限公司', 420103, '发展大道164号', 2, '胡雅静 采购专员'],
  ['成都蜀都餐饮管理有限公司', 510104, '东大街99号', 5, '罗小军 采购主管'],
  ['厦门鹭岛进出口有限公司', 350203, '鹭江道52号', 1, '苏婉婷 行政专员'],
  ['福州榕城印刷有限公司', 350104, '金山大道618号', 2, '林国平 生产经理'],
  ['长沙岳麓教育咨询有限公司', 430104, '麓山南路36号', 4, '谭敏 教务主任'],
  ['青岛海之星国际供应链管理（集团）股份有限公司华东分公司', 370202, '香港中路61号', 6, '姜涛 综合部经理'],
  ['散客', 330106, '', 8, ''],
  ['义乌小商品城李姐', 330782, '国际商贸城三区25678号', 1, '李桂英 店主'],
]
/** The customers with ids up to this one have bought something: demo documents go to them. */
export const demoBuyers = buyers.length
const prospects: Seed[] = [
  ['绍兴越秀外国语培训学校', 330602, '群贤中路2801号', 4, '金晓燕 总务主任'],
  ['绍兴越秀培训学校（镜湖校区）', 330602, '镜湖新区凤林西路66号', 4, '傅强 校区主管'],
  ['嘉兴南湖建筑设计院', 330402, '中环南路1288号', 7, '朱伟 行政部长'],
  ['湖州德清绿源农产品有限公司', 330521, '武康街道永安街77号', 1, '潘玉兰 经理'],
  ['台州椒江海鲜酒楼', 331002, '市府大道420号', 5, '陶建 店长'],
  ['常州天宁精密模具厂', 320402, '青洋北路101号', 2, '丁浩 采购员'],
]

export function seedCustomers({ demo, customers, contacts, time }: Company) {
  if (!demo) return
  for (const [i, [name, cityid, address, industryid, people]] of [...buyers, ...prospects].entries()) {
    const bought = i < demoBuyers
    const belongerid = [1, 3, 4, 5, 6][i % 5]
    const stamps = { createpersonid: belongerid, createddatetime: time(-230 + i * 9, '10:20') }
    const customer = customers.add({
      ...blankCustomer(),
      ...{ name, cityid, address, industryid, belongerid, ...stamps },
      number: `KH${1001 + i}`,
      tel: `139${57100000 + i * 730219}`,
      levelid: bought ? 1 + Number(i > 5) : 3,
      followstatusid: bought ? 4 : 1 + (i % 3),
      sourceid: 1 + (i % 5),
      staffsizeid: 1 + ((i + 1) % 4),
      participants: belongerid === 3 ? [4] : [3],
      followers: i % 4 ? [] : [1],
    })
    for (const [at, person] of people.split(',').filter(Boolean).entries()) {
      const [name, position] = person.split(' ')
      contacts.add({
        ...blankContact(),
        ...{ name, position, cityid, ...stamps },
        customerid: customer.id,
        mobile: at ? `137${38000000 + i * 410357 + at * 2311}` : customer.tel,
        sex: /[丹娟芳琪萍静婷敏英燕兰]$/.test(name) ? '女' : '男',
      })
    }
  }
}
