/*
 * Prepares the contract form for its three uses: a new contract, a stored one that is edited, and
 * one made from an opportunity. Each gives a `ContractStart`, so that the form needs to know only
 * the address, the body and the names to show. The first is built at once from the page's query;
 * the second waits for the record and its goods. The third takes two steps: `readForContract`
 * reads the opportunity, and `contractFromOpportunity` lays the result over the defaults.
 */
import dayjs from 'dayjs'
import { today } from '@/util/date'
import { storedNames } from '@/util/files/file'
import { rmoney } from '@/util/numbers'
import { getRecord } from '@/util/request'
import { account } from '@/util/session/account'
import type { GoodsLine } from '@/business/goods/lines'
import type { Contract } from './contract'
import { copyOf, readLines } from '../goods/lines'
import { contractKind, opportunityKind } from '../kinds'
import { readOpportunity } from '../opportunity/opportunity'

/**
 * A function, so that each form gets its own `goodsList` and the dates of the present day. Three
 * months on from 30 November is the last day of February, as dayjs stops at the month's end.
 */
const shared = () => ({
  Number: '',
  Name: '',
  CustomerId: 0 as number | string,
  ContactsId: 0 as number | string,
  TypeId: 0,
  Amount: '' as number | string,
  SettlementMethodId: 0,
  StartTime: today(),
  EndTime: dayjs().add(3, 'month').format('YYYY-MM-DD'),
  SignDate: today(),
  BelongerId: account.id,
  Remarks: '',
  goodsList: [] as GoodsLine[],
})

/** Everything that is read before the form is shown. */
export interface ContractStart {
  url: string
  /**
   * The body. A contract that is made from an opportunity has no attachments and no signatories, and its state is
   * called `Status`.
   */
  form: ReturnType<typeof shared> &
    Partial<{ Id: string; State: number; Files: string; PartyA: number; PartyB: string; PartyBMobil: string }> &
    Partial<{ OpportunityId: string; Status: number }>
  /**
   * Texts for the ids in the form. They stand beside it and so aren't part of the body.
   */
  names: Partial<Record<'customer' | 'contact' | 'owner' | 'partya', string>>
  record?: Contract
}

/**
 * A contact counts only together with its customer: `contactid` "7" without an `id` leaves
 * `ContactsId` at 0.
 */
export function newContract(query: {
  id?: string
  name?: string
  contactid?: string
  contactname?: string
}): ContractStart {
  return {
    url: '/api/crm/contract/create',
    form: {
      ...shared(),
      CustomerId: query.id || 0,
      ContactsId: (query.id && query.contactid) || 0,
      State: 0,
      Files: '',
      PartyA: 0,
      PartyB: '',
      PartyBMobil: '',
    },
    names: { customer: query.name, contact: query.contactname, owner: account.name },
  }
}

/**
 * The goods are read after the record, whose id they need. If either call fails, there is no start
 * at all.
 */
export async function storedContract(id: string): Promise<ContractStart> {
  const record = await getRecord<Contract>(contractKind.view(id))
  return {
    url: '/api/crm/contract/edit',
    form: {
      Id: id,
      Number: record.number ?? '',
      Name: record.name ?? '',
      CustomerId: record.customerid,
      ContactsId: record.contactsid,
      TypeId: record.typeid,
      State: record.statusid,
      Amount: rmoney(record.amount),
      SettlementMethodId: record.settlementmethodid,
      StartTime: record.starttime ?? '',
      EndTime: record.endtime ?? '',
      SignDate: record.signdate ?? '',
      BelongerId: record.belongerid,
      Remarks: record.remarks ?? '',
      Files: storedNames(record.files),
      PartyA: record.partya ?? 0,
      PartyB: record.partyb ?? '',
      PartyBMobil: record.partybmobil ?? '',
      goodsList: await readLines(contractKind, record.id),
    },
    names: {
      customer: record.customername,
      contact: record.contactsname,
      owner: record.belongername,
      partya: record.partyaname,
    },
    record,
  }
}

/** What a contract takes over from its opportunity. */
export async function readForContract(id: string) {
  // The lines pass through `copyOf`, which takes over only the fields it lists, so nothing else
  // that ties a line to the opportunity comes along.
  const opportunity = await readOpportunity(id)
  return {
    OpportunityId: id,
    Name: opportunity.name ?? '',
    CustomerId: opportunity.customerid,
    ContactsId: opportunity.contactsid ?? 0,
    Amount: rmoney(opportunity.salesvolume),
    BelongerId: opportunity.belongerid,
    SignDate: opportunity.estimatedtime ?? '',
    Remarks: opportunity.remarks ?? '',
    goodsList: (await readLines(opportunityKind, id)).map(copyOf),
    names: { customer: opportunity.customername, contact: opportunity.contactsname, owner: opportunity.belongername },
  }
}
/**
 * `taken` comes last and wins over the defaults, even where it is empty: without an
 * `estimatedtime` the sign date is blank, not today. Number, type, settlement method, start and
 * end keep their defaults.
 */
export const contractFromOpportunity = ({
  names,
  ...taken
}: Awaited<ReturnType<typeof readForContract>>): ContractStart => ({
  url: '/api/crm/Opportunity/Transfer',
  form: { ...shared(), Status: 0, ...taken },
  names,
})
