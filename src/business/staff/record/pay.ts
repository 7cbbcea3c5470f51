/*
 * Reads a person's pay and its adjustments and changes pay settings in groups. The adjustments
 * come first: comingAdjustment picks an id from them, and readPayItems takes that id to read the
 * matching items.
 */
import dayjs from 'dayjs'
import { today } from '@/util/date'
import { ajaxawait, getQuietly } from '@/util/request'
import { settingOptions } from './fields'

/**
 * A function, so that each call makes a new source. A shared one would keep its list beyond the
 * page that read it.
 */
export const dailyWageRules = () => settingOptions('/api/hr/setting/salary/DailyWagesRule/List')
export const socialSchemes = () => settingOptions('/api/hr/setting/salary/SocialSecurityScheme/List')

export interface WageAdjustment {
  id: number
  date: string
}
export const readAdjustments = async (Id: number, { quiet = false } = {}) =>
  (await ajaxawait<WageAdjustment[] | null>({
    url: '/api/hr/staff/WageAdjusList',
    method: 'get',
    data: { Id },
    quiet,
  })) ?? []

/** The id of the last adjustment that begins today or later. 0 stands for the present pay. */
export const comingAdjustment = (adjustments: WageAdjustment[]) =>
  adjustments.findLast(({ date }) => date && !dayjs(date).isBefore(today()))?.id ?? 0

export interface PayItem {
  wagename: string
  sourcewages: number | string
  changewages: number | string
}
/**
 * `adjustment` may be 0, which asks for the present pay. A null answer becomes an empty list.
 */
export const readPayItems = async (staffid: number, adjustment: number) =>
  (await getQuietly<PayItem[] | null>('/api/hr/staff/Salary', { Id: adjustment, staffid })) ?? []

/**
 * The codes are sent as `Type`. batchEdit writes it after the settings, so a `Type` among them
 * would be overridden.
 */
const settingGroups = { pay: 1, insurance: 2, attendance: 3 }
/** Changes one group of a person's settings. */
export const batchEdit = (Ids: number, group: keyof typeof settingGroups, settings: object, { stores = false } = {}) =>
  ajaxawait({ url: '/api/hr/staff/BatchEdit', data: { Ids, ...settings, Type: settingGroups[group] }, stores })
