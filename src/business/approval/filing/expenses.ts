/*
 * Supplies the empty line of a reimbursement form, and the copies and rules derived from its
 * lines.
 */
import { rowCopies } from '@/util/form'
import { amountRules, lineRules } from './useRequest'

/** A line of a reimbursement. */
export const newExpense = () => ({ TypeId: 0, TypeName: '', Amount: '', Note: '' })
export type Expense = ReturnType<typeof newExpense>

/**
 * `TypeName` isn't among the copied fields.
 */
export const expenseCopies = ({ Details }: { Details: Expense[] }) => rowCopies(Details, 'TypeId', 'Amount', 'Note')
/**
 * Keys carry the line's index: for `i` = 1 they are `TypeId1`, `Amount1` and `Note1`.
 */
export const expenseRules = ({ Details }: { Details: Expense[] }) =>
  lineRules(Details, (i, line) => [
    [`TypeId${i}`, 'chosen', `请选择${line}报销类型`],
    ...amountRules(`Amount${i}`, `请填写${line}报销金额`, `${line}报销金额格式错误`),
    [`Note${i}`, 'notnull', `请填写${line}费用说明`],
  ])
