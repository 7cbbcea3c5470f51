import type { FormRule } from '@/util/form'

/** What kind of goods are asked for: an entry of the service's list, or the user's own words. */
export interface Nature {
  GoodsNature: number | ''
  OtherName: string
}
export const newNature = (): Nature => ({ GoodsNature: '', OtherName: '' })
/** The entry that stands for the user's own words. */
export const otherNature = 3

export const natureRule: FormRule = ['GoodsNature', 'chosen', '请选择物品性质']
export const otherNameRules = ({ GoodsNature }: Nature, message: string): FormRule[] =>
  GoodsNature === otherNature ? [['OtherName', 'notnull', message]] : []
