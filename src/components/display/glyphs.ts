import type { Component } from 'vue'
import IconAddressBook from '~icons/tabler/address-book'
import IconAt from '~icons/tabler/at'
import IconBag from '~icons/tabler/moneybag'
import IconBallot from '~icons/tabler/checkbox'
import IconBasket from '~icons/tabler/shopping-cart'
import IconBox from '~icons/tabler/package'
import IconBoxes from '~icons/tabler/packages'
import IconBoxIn from '~icons/tabler/package-import'
import IconBulb from '~icons/tabler/bulb'
import IconCalendar from '~icons/tabler/calendar'
import IconCalendarStats from '~icons/tabler/calendar-stats'
import IconCard from '~icons/tabler/credit-card'
import IconChart from '~icons/tabler/chart-histogram'
import IconChat from '~icons/tabler/messages'
import IconChecklist from '~icons/tabler/checklist'
import IconCheckRound from '~icons/tabler/circle-check'
import IconCloud from '~icons/tabler/cloud'
import IconContract from '~icons/tabler/contract'
import IconExchange from '~icons/tabler/arrows-exchange'
import IconEye from '~icons/tabler/eye'
import IconFlag from '~icons/tabler/flag-3'
import IconHandshake from '~icons/tabler/heart-handshake'
import IconIdCard from '~icons/tabler/id-badge-2'
import IconIn from '~icons/tabler/cash-plus'
import IconInvoice from '~icons/tabler/file-invoice'
import IconListTree from '~icons/tabler/list-tree'
import IconMegaphone from '~icons/tabler/speakerphone'
import IconNotebook from '~icons/tabler/notebook'
import IconNotes from '~icons/tabler/notes'
import IconOther from '~icons/tabler/apps'
import IconOut from '~icons/tabler/cash-minus'
import IconPaused from '~icons/tabler/clipboard-text'
import IconPeople from '~icons/tabler/users'
import IconPin from '~icons/tabler/map-pin'
import IconPool from '~icons/tabler/user-search'
import IconReply from '~icons/tabler/message-reply'
import IconReport from '~icons/tabler/report-analytics'
import IconReturn from '~icons/tabler/arrow-back-up'
import IconSalary from '~icons/tabler/report-money'
import IconSettings from '~icons/tabler/settings'
import IconShare from '~icons/tabler/share'
import IconShield from '~icons/tabler/shield-check'
import IconStamp from '~icons/tabler/rubber-stamp'
import IconStar from '~icons/tabler/star'
import IconStock from '~icons/tabler/building-warehouse'
import IconStocktaking from '~icons/tabler/clipboard-check'
import IconStore from '~icons/tabler/building-store'
import IconTarget from '~icons/tabler/target-arrow'
import IconThumb from '~icons/tabler/thumb-up'
import IconTool from '~icons/tabler/tool'
import IconTrash from '~icons/tabler/trash-x'
import IconTruckBack from '~icons/tabler/truck-return'
import IconUnpaid from '~icons/tabler/receipt-yuan'
import IconVote from '~icons/tabler/chart-bar'
import IconWallet from '~icons/tabler/wallet'
import IconWarning from '~icons/tabler/alert-triangle'
import IconBeach from '~icons/tabler/beach'
import IconPlane from '~icons/tabler/plane'
import IconUserPlus from '~icons/tabler/user-plus'
import IconDoorExit from '~icons/tabler/door-exit'
import IconSitemap from '~icons/tabler/sitemap'
import IconUserCheck from '~icons/tabler/user-check'
import IconUnlink from '~icons/tabler/unlink'
import IconTrain from '~icons/tabler/train'
import IconDiscount from '~icons/tabler/discount'

/** These colours are dark enough for a white icon. */
export const tileColours = {
  blue: '#3a7bd5',
  green: '#1f9d61',
  orange: '#d9730d',
  red: '#d9534a',
  purple: '#7c5cd6',
  teal: '#12939a',
  pink: '#cc4b8b',
  yellow: '#b38600',
  grey: '#77808c',
}
type Glyph = [icon: Component, colour: keyof typeof tileColours]

/** The service's names of icons, each with its picture and the colour of its tile. */
export const glyphs = {
  // modules
  iconqianbi: [IconNotebook, 'green'],
  iconqiandai: [IconBoxes, 'orange'],
  iconkehu: [IconPeople, 'blue'],
  iconOA: [IconChat, 'teal'],
  iconhr: [IconIdCard, 'purple'],
  iconshenpi: [IconStamp, 'red'],
  icongonggao: [IconMegaphone, 'yellow'],
  // money
  iconshouruguanli: [IconIn, 'green'],
  iconzhichuguanli: [IconOut, 'red'],
  iconguadan: [IconPaused, 'grey'],
  icontubiao13: [IconListTree, 'purple'],
  iconzhnaghuzhuanzhang: [IconExchange, 'teal'],
  iconswipe: [IconCard, 'orange'],
  iconkehuyingshou: [IconCard, 'orange'],
  iconqiankuan: [IconUnpaid, 'pink'],
  icongongyingshangzhangdan: [IconInvoice, 'pink'],
  iconqiandai1: [IconBag, 'yellow'],
  icongongyingshangyingfu: [IconStore, 'purple'],
  iconshouzhiguanli: [IconWallet, 'blue'],
  iconshezhi: [IconSettings, 'grey'],
  icontoupiao: [IconVote, 'blue'],
  // goods
  iconxiaoshoudan: [IconBasket, 'green'],
  icontuihuodan: [IconReturn, 'red'],
  iconjinhuotuihuo: [IconTruckBack, 'purple'],
  iconjinhuodan: [IconBoxIn, 'blue'],
  iconshangpin: [IconBox, 'yellow'],
  iconcangku: [IconStock, 'teal'],
  iconcangkudiaobo: [IconExchange, 'teal'],
  iconcangkupandian: [IconStocktaking, 'purple'],
  iconkucunyujing: [IconWarning, 'orange'],
  iconyujing: [IconTool, 'orange'],
  iconbiangeng: [IconShield, 'green'],
  iconbaofei: [IconTrash, 'grey'],
  // customers
  iconkehugonghai: [IconPool, 'teal'],
  iconlianxiren: [IconAddressBook, 'purple'],
  iconxiansuo: [IconBulb, 'yellow'],
  iconshangji: [IconTarget, 'red'],
  iconhetong: [IconContract, 'green'],
  icongenjin: [IconHandshake, 'orange'],
  'iconicon-test': [IconChart, 'blue'],
  icongengduo: [IconOther, 'grey'],
  // office
  iconfenxiang: [IconShare, 'blue'],
  iconshouzhikemu1: [IconReport, 'green'],
  iconrenwu1: [IconChecklist, 'orange'],
  iconzhiling: [IconFlag, 'red'],
  iconricheng: [IconCalendar, 'purple'],
  iconyuanquandagou: [IconCheckRound, 'grey'],
  'iconhuifu-copy': [IconReply, 'grey'],
  iconaite: [IconAt, 'grey'],
  icontuijian: [IconThumb, 'grey'],
  iconyishoucang: [IconStar, 'grey'],
  iconguanzhu1: [IconEye, 'grey'],
  icondaitoupiao: [IconBallot, 'purple'],
  iconwangpan: [IconCloud, 'blue'],
  iconbeiwanglu: [IconNotes, 'yellow'],
  // people
  iconrenwu: [IconIdCard, 'purple'],
  iconzhanghuzhuangzhang: [IconWallet, 'green'],
  iconxiaoshoubaobiao: [IconShield, 'teal'],
  icondingwei: [IconPin, 'teal'],
  iconziyuan1: [IconSalary, 'green'],
  iconchuqin: [IconCalendarStats, 'orange'],
  iconpiaoju: [IconInvoice, 'orange'],
  // approvals
  'apply-leave': [IconBeach, 'orange'],
  'apply-business-trip': [IconPlane, 'purple'],
  'apply-recruitment': [IconUserPlus, 'pink'],
  'apply-departure': [IconDoorExit, 'grey'],
  'apply-adjust': [IconSitemap, 'blue'],
  'apply-salary': [IconSalary, 'red'],
  'apply-employed': [IconUserCheck, 'teal'],
  'apply-unbind': [IconUnlink, 'green'],
  'apply-party-building': [IconUnpaid, 'blue'],
  'apply-business-travel': [IconTrain, 'teal'],
  'apply-loan': [IconBag, 'red'],
  'apply-payment-request': [IconCard, 'green'],
  'apply-invoice': [IconInvoice, 'orange'],
  'apply-free-flow': [IconStamp, 'purple'],
  'apply-office-recipients': [IconBox, 'yellow'],
  'apply-procurement': [IconBasket, 'red'],
  'apply-discount': [IconDiscount, 'orange'],
  'apply-attendance': [IconPin, 'teal'],
} satisfies Record<string, Glyph>

export type GlyphName = keyof typeof glyphs
export const unknownGlyph: Glyph = [IconOther, 'grey']
