/*
 * Table-driven checks of the pure helpers behind forms and lists: validation rules, reading and
 * tidying of numbers and texts, named periods, and the merging of a whole record before it is
 * saved. Most need no set-up. The date tests fix the system time, and the confirm test reads the
 * shared list of questions.
 */
import { afterEach, expect, test, vi } from 'vitest'
import { confirm, questions } from '@/platform/dialogs'
import { getDate, friendlyDate, periodIn, periodOf, resolvePeriods } from '@/util/date'
import { checkRules, numbered, rowCopies, rowRules, type CheckType, type FormRule } from '@/util/form'
import { rmoney, sumMoney, tidyAmount, tidyCode, tidyLine, tidyNumber, toFloat, toInt } from '@/util/numbers'
import { withChanges } from '@/util/wholeRecord'

// Undoes the fixed date, which would otherwise hold for the tests that follow.
afterEach(() => vi.useRealTimers())

// Each row gives a rule, its range, values that pass and values that fail. The range limits the
// length, so "0,9" for int takes nine digits and refuses ten. With that range an empty text passes
// int, while pint and Decimal refuse it.
test.each<[CheckType, string | undefined, unknown[], unknown[]]>([
  ['notnull', undefined, [0, ' x', ['a']], [undefined, null, '', '  ', []]],
  ['chosen', undefined, [1, '7'], [0, '0', '', undefined]],
  ['pint', undefined, [1, '12'], [0, '', '1.5', -1, 'a']],
  ['int', '0,9', ['', '0', 123456789], ['1234567890', '1.2', 'a', -1]],
  ['Decimal', undefined, ['12.5', 0, '-3', '.5'], ['', '1,2', '1.2.3', 'abc', '1e3']],
  ['string', '2,4', ['ab', '四个汉字'], ['a', 'abcde']],
  ['phoneno', undefined, ['13800000001'], ['1380000000', '23800000001', '']],
  ['email', undefined, ['a@b.cn'], ['a@b', 'a b@c.cn', '@b.cn']],
])('the rule "%s"', (type, rule, good, bad) => {
  const fails = (value: unknown) => checkRules({ value }, [['value', type, 'wrong', rule]]) === 'wrong'
  // Comparing the filtered lists with [] makes a failing test print the very values that were
  // misjudged.
  expect(good.filter(fails)).toEqual([])
  expect(bad.filter((value) => !fails(value))).toEqual([])
})

test('the first broken rule speaks, line by line, and names the line', () => {
  const lines = [{ amount: '5' }, { amount: '' }, { amount: 'x' }]
  // The rules address fields by line, such as amount1, and rowCopies supplies the values under the
  // same names. Rules run line by line in order, so the empty second line answers with its first
  // rule, and the "x" in the third is not reached.
  const rules = rowRules(lines, numbered('科目'), (i, label) => [
    [`amount${i}`, 'notnull', `${label}金额不能为空`],
    [`amount${i}`, 'Decimal', `${label}金额格式错误`],
  ])
  expect(checkRules(rowCopies(lines, 'amount'), rules)).toBe('科目2金额不能为空')
})

test('a rule whose field the body lacks says so, or it would check nothing', () => {
  const said = vi.spyOn(console, 'error').mockReturnValue()
  // A rule with an empty field name is meant to have no field and raises no complaint. A field
  // that is present but undefined is also fine; only the misspelt "Remarks" leaves the rule for
  // Remark without a field.
  const rules: FormRule[] = [
    ['', 'notnull', '暂不能提交'],
    ['Remark', 'string', '备注过长', '0,200'],
  ]
  checkRules({ Remark: undefined }, rules)
  expect(said).not.toHaveBeenCalled()
  checkRules({ Remarks: '' }, rules)
  expect(said).toHaveBeenCalledExactlyOnceWith(expect.stringContaining('Remark'))
  said.mockRestore()
})

test('numbers are read from whatever a user types, and amounts never in part', () => {
  expect(['12.7', 'abc', undefined, ' -8x'].map(toInt)).toEqual([12, 0, 0, -8])
  // Rounded to two places, a half going up, so -12.345 gives -12.34. 1.005 gives 1 because its
  // binary value lies just below the half.
  expect(['12.346', 1.005, '', '-12.345', '1,200.5'].map(toFloat)).toEqual([12.35, 1, 0, -12.34, 1200.5])
  // A text that is not a number as a whole counts as 0. Taking the leading digits would turn
  // "12,5" into 12 without anyone noticing.
  expect(['12,5', '5abc', '1.2.3', '12 5', '1e3', undefined].map(toFloat)).toEqual([0, 0, 0, 0, 0, 0])
  expect(['¥1,012.345', '-12.345', 'abc', 0.125, null].map(rmoney)).toEqual([1012.35, -12.34, 0, 0.13, 0])
  // Unreadable entries add nothing, and the sum is free of binary remainders: 0.07 and 0.14 make
  // exactly 0.21.
  expect(
    [
      ['0.1', '0.2', 'x', 100.1, 200.2],
      [0.07, 0.14],
      ['1,200.50', '860.00'],
    ].map(sumMoney),
  ).toEqual([300.6, 0.21, 2060.5])
})

test('what is plainly a number is tidied, and nothing else', () => {
  // Full-width digits and signs, the Chinese full stop as a decimal point, and commas or blanks
  // between groups of three are all accepted as plain.
  const plain = ['１２', '12。5', '－１，２００．５０', ' 1 234 567 ', '007', '12.', '0.5', '.5', '-3', '  ']
  expect(plain.map(tidyNumber)).toEqual(['12', '12.5', '-1200.50', '1234567', '7', '12', '0.5', '.5', '-3', ''])
  expect(['\u202d1,200.50\u202c', '8\u200b0', '\u200b'].map(tidyNumber)).toEqual(['1200.50', '80', ''])
  // Texts with more than one reading come back untouched, so that a rule can refuse them: "12,5"
  // could mean 12.5 or 125.
  const unclear = ['', '-', '12,5', '1,2345', '0,500', '1200,500', '12 5', '5abc', '1e3', '1.2.3', '1.234,50']
  expect(unclear.map(tidyNumber)).toEqual(unclear)
  // Only a third decimal causes rounding, with a half going up: 33.335 becomes 33.34 and -0.125
  // becomes -0.12. One or two decimals stay as typed, so "12.50" keeps its zero.
  const amounts = ['33.335', '8.165', '１，２００。５０９', '-0.125', '33.3', '12.50', '5.']
  expect(amounts.map(tidyAmount)).toEqual(['33.34', '8.17', '1200.51', '-0.12', '33.3', '12.50', '5'])
  expect(['1.2.345', '5.123元', '-'].map(tidyAmount)).toEqual(['1.2.345', '5.123元', '-'])
})

test('a line loses the blanks around it, and a mobile number also what stands between its digits', () => {
  // Pasted numbers bring invisible direction marks, no-break spaces, special hyphens and a +86
  // prefix. All eight variants must end as the same eleven digits.
  const mobiles = ['137 1234 5678', '13712345678 ', '137-1234-5678', '\u202d+86 137\u00a01234\u20115678\u202c']
  const withSigns = ['\u2068137\u200b12345678\u2069', '+\u200e86 13712345678']
  const onEnglishPhones = ['1 (371) 234-5678', '1 371-234-5678']
  expect([...mobiles, ...withSigns, ...onEnglishPhones].map(tidyLine)).toEqual(Array(8).fill('13712345678'))
  // These must keep their inside: a landline, ten digits, a document number, and eleven digits
  // grouped 3-8 or 4-4-3, which is not how a mobile number is split. The joiner inside the emoji
  // stays too, or it would fall apart into two.
  const others = [
    '砥墨 文具',
    '１号店',
    '0571-8888 6666',
    '137 1234 567',
    '13-2026-00001',
    '150-20260512',
    '1380 0138 000',
    '👩\u200d🌾农场',
    '',
  ]
  expect(others.map((text) => ` ${text} `).map(tidyLine)).toEqual(others)
  // Full-width characters are converted only where the whole text is a code. The one with Chinese
  // words keeps its full-width digits, and blanks within an account number stay.
  const codes = {
    '１３７　１２３４　５６７８': '13712345678',
    '0571－8888，转８０１２（王工）': '0571－8888，转８０１２（王工）',
    '０５７１－８８８８６６６６': '0571-88886666',
    'ｃｈｅｎ＠163。com': 'chen@163.com',
    ' 6222 0200': '6222 0200',
    '\u200b246810\u202c': '246810',
  }
  expect(Object.keys(codes).map(tidyCode)).toEqual(Object.values(codes))
})

// The days are chosen at the edges: quarters and months that reach into the former year, and leap
// days. The "recent" periods run both ways from today, and a month from 31 March is cut to 29
// February and 30 April.
test.each([
  ['2026-05-15', '本季度', '2026-04-01', '2026-06-30'],
  ['2025-02-15', '上季度', '2024-10-01', '2024-12-31'],
  ['2026-01-31', '上月', '2025-12-01', '2025-12-31'],
  ['2026-03-31', '上月', '2026-02-01', '2026-02-28'],
  ['2024-02-29', '上年', '2023-01-01', '2023-12-31'],
  ['2024-03-31', '最近一周', '2024-03-24', '2024-04-07'],
  ['2024-03-31', '最近一月', '2024-02-29', '2024-04-30'],
  ['2026-03-01', '昨日', '2026-02-28', '2026-02-28'],
  ['2026-03-01', '全部', undefined, undefined],
])('on %s, %s', (day, period, time1, time2) => {
  vi.setSystemTime(`${day}T10:00:00`)
  expect(getDate(period)).toEqual(time1 ? { time1, time2 } : {})
  // A period survives the way through a query: periodOf writes it under the Date prefix and
  // resolvePeriods turns it into days. "All" gives empty texts here, while getDate gives no
  // fields. Type is not a date and passes unchanged.
  expect(resolvePeriods({ ...periodOf(period, 'Date'), Type: period })).toEqual({
    ...{ Date1: time1 ?? '', Date2: time2 ?? '', Type: period },
  })
})

// Plain dates have no name, even with a TimeLimit beside them. Where two named periods compete,
// the one other than 本月 is reported: 上月 from TimeLimit in one row, 今日 from BusinessDate in the
// next. A Type that is no period, such as "11", is passed over.
test.each<[query: object, name: string]>([
  [periodOf('上季度', 'ServiceDate'), '上季度'],
  [periodOf('全部', 'BusinessDate'), ''],
  [{ BusinessDate1: '2026-05-01', BusinessDate2: '2026-05-31', TimeLimit: '本月' }, ''],
  [{ ...periodOf('本月', 'BusinessDate'), TimeLimit: '上月' }, '上月'],
  [{ ...periodOf('今日', 'BusinessDate'), TimeLimit: '本月' }, '今日'],
  [periodOf('本月', 'CreatedDateTime'), ''],
  [{ TimeLimit: '本月', Key: '' }, '本月'],
  [{ Type: '上月' }, '上月'],
  [{ Type: '11', ...periodOf('本月', 'BusinessDate') }, '本月'],
  [{ Key: '' }, ''],
])('the period that %j asks for is called "%s"', (query, name) => {
  expect(periodIn(query)).toBe(name)
})

test('how long ago', () => {
  const ago = (seconds: number) => friendlyDate(Date.now() - seconds * 1000)
  vi.setSystemTime('2026-05-12T10:00:00')
  // Units are rounded down, so 90 seconds are one minute and 65 days two months; zero seconds
  // still read as one.
  expect([0, 90, 7200, 3 * 86400, 65 * 86400, 400 * 86400].map(ago)).toEqual([
    '1 秒前',
    '1 分钟前',
    '2 小时前',
    '3 天前',
    '2 月前',
    '1 年前',
  ])
})

// Where the action itself is a cancelling, a button "取消" would be ambiguous, so the other text is
// used. The word inside a quoted customer name must not trigger it.
test.each([
  ['不取消', ['确定取消分享吗？', '确定要取消收藏这条信息吗？', '您确定取消该任务吗？']],
  ['取消', ['确定删除该客户？', '确认把选中客户合并到“岚舟书店（已取消合作）”？合并后无法恢复']],
])('beside "确定" stands "%s"', (other, texts) => {
  // Nobody answers these dialogs, so their promises are not awaited. The splice below empties the
  // shared list for the next row.
  texts.forEach((text) => void confirm(text))
  expect(questions.splice(0).map(({ cancelText }) => cancelText)).toEqual(texts.map(() => other))
})

// Per row: what a colleague has stored meanwhile, what this user changed, and what must be sent on
// top of the stored record. In a list that the user touched, rows are matched by id and merged
// field by field: a:1 from the user and b:2 from the colleague both end up in row 1. A row with id
// 0 is new and is sent as it is.
test.each<[string, now: object, after: object, sent: object]>([
  ['nothing was touched', { name: '乙', tel: '2', rows: [{ id: 1 }] }, {}, {}],
  ['another field than the colleague', { tel: '2' }, { name: '丙' }, { name: '丙' }],
  ['the same field', { name: '乙' }, { name: '丙' }, { name: '丙' }],
  ['a field was emptied', { tel: '2' }, { name: '' }, { name: '' }],
  [
    'a row was changed, where the colleague has added one',
    { rows: [{ id: 1 }, { id: 2 }] },
    { rows: [{ id: 1, a: 1 }] },
    { rows: [{ id: 1, a: 1 }] },
  ],
  [
    'another part of the row than the colleague',
    { rows: [{ id: 1, b: 2 }] },
    { rows: [{ id: 1, a: 1 }, { id: 0 }] },
    { rows: [{ id: 1, a: 1, b: 2 }, { id: 0 }] },
  ],
  [
    'a row was added, and saved before, but that answer was lost',
    { rows: [{ id: 1 }, { id: 2, a: 1 }] },
    { rows: [{ id: 1 }, { id: 0, a: 1 }] },
    { rows: [{ id: 1 }, { id: 0, a: 1 }] },
  ],
  ['a row was removed', { name: '乙', rows: [{ id: 1 }] }, { rows: [] }, { rows: [] }],
])('a whole record goes out with the changes of this user only: %s', (_, theirs, mine, sent) => {
  const before = { name: '甲', tel: '1', rows: [{ id: 1 }] }
  // "more" stands for a field the form never knew; it has to survive the saving.
  const now = { ...before, ...theirs, more: 1 }
  expect(withChanges(now, before, { ...before, ...mine })).toEqual({ ...now, ...sent })
})
