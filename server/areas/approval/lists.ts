/*
 * Answers the request list and the view of a single request. A list call picks a tab, which brings
 * its own right and its own test, then narrows by state, type, period and search text before
 * paging.
 */
import dayjs from 'dayjs'
import { isAsked, refuseIf } from '../../frame/checks'
import { holds, paged, type Area, type Ask, type Company } from '../../frame/company'
import { isOwn, isWaiting, type Request, type Requests } from './requests'
import { typeOf } from './types'

/**
 * SearchState is an index into this list. 0 and numbers past the end give nothing to compare with,
 * so they don't filter.
 */
const states = ['', '待审批', '同意', '不同意', '撤回']

/** The three tabs, and one request. */
export function lists(company: Company, { table, take, shown, ranges }: Requests): Area['routes'] {
  const tabs: Record<string, [right: string, holds: (ask: Ask, request: Request) => boolean]> = {
    '': ['查看我的申请', ({ me }, request) => isOwn(me, request)],
    myapv: ['查看待我审批', ({ me }, { approverid }) => approverid === me.id],
    sendtome: ['查看抄送给我', ({ me }, { copies }) => ranges.has(copies, me.id)],
  }
  /** The app names a period by the day that lies as far ahead as the period reaches back. */
  function firstDay(ask: Ask) {
    // A day 30 days ahead turns into the day 30 days back. With no day sent the result is '',
    // which sorts before every time and lets all through.
    const ahead = ask.text('CreatedDateTime2')
    return ahead && company.today(-dayjs(ahead).diff(company.today(), 'day'))
  }
  function inState(ask: Ask, request: Request) {
    const state = states[ask.int('SearchState')]
    return !state || (state === '待审批' ? isWaiting(request) : request.state === state)
  }
  return {
    'POST apv/myapply/list': (ask) => {
      const tab = tabs[ask.text('modular')]
      refuseIf([!tab, '参数错误'])
      ask.need(`审批.我的.${tab[0]}`)
      const from = firstDay(ask)
      // filter makes a new array, so sort leaves the table's own order alone. The text search
      // comes after shown, which supplies the number and names it looks in.
      const rows = table.rows
        .filter((row) => tab[1](ask, row) && inState(ask, row) && isAsked(ask, 'APVType', typeOf(row.modular).id))
        .filter(({ createddatetime }) => createddatetime >= from)
        .sort((a, b) => b.createddatetime.localeCompare(a.createddatetime) || b.id - a.id)
        .map((row) => shown(ask.me, row))
        .filter(({ number, applyname, type, remarks }) => holds(ask.text('Key'), number, applyname, type, remarks))
      return paged(rows, ask)
    },
    'POST apv/APVSearch/GetDetialData': (ask) => shown(ask.me, take(ask)),
  }
}
