import { uri } from '@/platform/uri'
import type { StoredFile } from '@/util/files/file'
import { category, enumeration, type Option } from '@/util/options'
import { checkPermission } from '@/util/session/permission'
import type { Stamps } from '@/components/display/RecordStamps.vue'
import type { Colour } from '@/components/display/colours'
import type { GlyphName } from '@/components/display/glyphs'

/** A record as its detail reads it; each kind adds its own fields. */
export interface CrmRecord extends Stamps {
  id: number
  name: string
  remarks: string
  files?: StoredFile[] | null
}

/** One of the five kinds of records. */
export interface CrmKind {
  moduleid: 1 | 2 | 3 | 4 | 5
  noun: string
  icon: GlyphName
  /** Its name in the calls for the log, the feed and the goods. */
  table: string
  view: (id: string) => string
  remove: string
  /** The question before it is deleted, if it isn't the usual one. */
  removeQuestion?: string
  /** The detail page closes at once after deleting, and doesn't wait until the message has been read. */
  leavesAtOnce?: boolean
}
/** Every kind except contacts has a team, a state, a feed and reminders. */
export interface FollowedKind extends CrmKind {
  /** Its name in the calls for reminders. */
  remindType: string
  /** The path of the team's calls, and the fields that hold the record's id in them. */
  team: { path: string; add: string; cancel: string; follow: string }
  /** The record's field that says whether the user follows it. */
  followed: 'isfouse' | 'isfollow'
  state: {
    label: string
    /** The record's field with the name of the state. */
    name: string
    from: string
    /** The states that can be chosen on the detail page, and those in a follow-up. */
    offer?: (entry: Option) => unknown
    offerInFollowUp?: (entry: Option) => unknown
    method: 'get' | 'post'
    url: (id: string, state: Option['value']) => string
    /** The present state isn't sent again. */
    skipsSame?: boolean
  }
  /** The title of the picker for a new owner, whether the user is asked afterwards, and the final message. */
  owner: { title: string; asks?: boolean; done: string }
  /** A converted record is closed: this is its mark, and the message when somebody wants to follow it up. */
  closed?: { mark: string; refusal: string }
}

export const byHand = ({ sysdefault }: Option) => !sysdefault
/** These states come from a contract's sales order. Nobody can choose them. */
export const isSetByOrder = (state: string) => ['销售单未审核', '完成未结清'].includes(state)
export const isPlainContractState = ({ value }: Option) => [1, 2, 3].includes(Number(value))

export const customerKind: FollowedKind = {
  moduleid: 1,
  noun: '客户',
  icon: 'iconkehu',
  table: 'Customer',
  view: (id) => uri`/api/crm/customer/view?Id=${id}`,
  remove: '/api/crm/customer/delete',
  remindType: 'Customer',
  team: { path: '/api/crm/Customer/Participant/', add: 'CustomerId', cancel: 'CustomerId', follow: 'customerId' },
  followed: 'isfouse',
  state: {
    label: '跟进状态',
    name: 'followstatusname',
    from: category(2),
    offerInFollowUp: byHand,
    method: 'get',
    url: (id, state) => uri`/api/crm/Customer/ChangeFollowStatus?ids=${id}&FollowStatusId=${state}`,
  },
  owner: { title: '负责人', asks: true, done: '转移成功' },
}
export const contactKind: CrmKind = {
  moduleid: 2,
  noun: '联系人',
  icon: 'iconlianxiren',
  table: 'Contacts',
  view: (id) => uri`/api/crm/contacts?id=${id}`,
  remove: '/api/crm/contacts/delete',
  leavesAtOnce: true,
}
export const clueKind: FollowedKind = {
  moduleid: 3,
  noun: '线索',
  icon: 'iconxiansuo',
  table: 'Clue',
  view: (id) => uri`/api/crm/clue/view?Id=${id}`,
  remove: '/api/crm/clue/delete',
  leavesAtOnce: true,
  remindType: 'Clue',
  team: { path: '/api/crm/clue/Participant/', add: 'clueId', cancel: 'ClueId', follow: 'Id' },
  followed: 'isfollow',
  state: {
    label: '跟进状态',
    name: 'followstatusname',
    from: category(24),
    method: 'post',
    url: (id, state) => uri`/api/CRM/Clue/ChangeFollowStatus?id=${id}&FollowStatusId=${state}`,
    skipsSame: true,
  },
  owner: { title: '负责人', done: '转移成功' },
  closed: { mark: '已转出客户', refusal: '该线索已转换，无法写跟进' },
}
export const opportunityKind: FollowedKind = {
  moduleid: 4,
  noun: '商机',
  icon: 'iconshangji',
  table: 'Opportunity',
  view: (id) => uri`/api/crm/opportunity/view?Id=${id}`,
  remove: '/api/crm/opportunity/delete',
  remindType: 'opportunity',
  team: { path: '/api/crm/opportunity/Participant/', add: 'opportunityId', cancel: 'opportunityId', follow: 'Id' },
  followed: 'isfouse',
  state: {
    label: '跟进状态',
    name: 'stagename',
    from: category(7),
    offer: (entry) => entry.active && byHand(entry),
    offerInFollowUp: byHand,
    method: 'post',
    url: (id, state) => uri`/api/CRM/Opportunity/ChangeSaleStage?id=${id}&StageId=${state}`,
  },
  owner: { title: '负责人', done: '转移成功' },
  closed: { mark: '已生成合同', refusal: '该商机已生成合同，无法写跟进' },
}
export const contractKind: FollowedKind = {
  moduleid: 5,
  noun: '合同',
  icon: 'iconhetong',
  table: 'Contract',
  view: (id) => uri`/api/crm/contract/view?Id=${id}`,
  remove: '/api/crm/Contract/delete',
  removeQuestion: '确认删除该合同吗？',
  remindType: 'Contract',
  team: { path: '/api/crm/contract/Participant/', add: 'contractId', cancel: 'contractId', follow: 'Id' },
  followed: 'isfouse',
  state: {
    label: '合同状态',
    name: 'status',
    from: enumeration('ContractStatus'),
    offer: ({ label }) => !isSetByOrder(label),
    offerInFollowUp: isPlainContractState,
    method: 'get',
    url: (id, state) => uri`/api/CRM/Contract/ChangeContractStatus?id=${id}&Status=${state}`,
  },
  owner: { title: '转移负责人', done: '操作成功' },
}

export const followedKinds = [customerKind, clueKind, opportunityKind, contractKind]
export const crmKinds: CrmKind[] = [...followedKinds, contactKind]

export const may = ({ noun }: Pick<CrmKind, 'noun'>, operation: string) =>
  checkPermission(`客户关系.${noun}.${operation}`)

const stateColours: Record<string, Colour> = {
  成交: 'green',
  已转换: 'green',
  赢单: 'green',
  成功结束: 'green',
  未处理: 'yellow',
  未开始: 'yellow',
  销售单未审核: 'yellow',
  完成未结清: 'yellow',
  意外终止: 'red',
  输单: 'red',
  搁置: 'grey',
  关闭: 'grey',
}
/** An enterprise may have states of its own. They are blue. */
export const colourOf = (state: string) => stateColours[state] ?? 'blue'
