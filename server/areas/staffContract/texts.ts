/** The entry of the category 32 whose contracts end on a day. */
export const fixedTerm = 1
/** `typeid` is an entry of the category 32. */
export const templates = [
  { id: 1, typeid: 1, name: '劳动合同（通用版）', extra: '乙方应遵守甲方依法制定的各项规章制度。' },
  { id: 2, typeid: 1, name: '劳动合同（销售岗）', extra: '乙方的销售提成按甲方《销售激励办法》计发，随当月工资支付。' },
  { id: 3, typeid: 2, name: '无固定期限劳动合同', extra: '除法定情形外，任何一方不得单方解除本合同。' },
]

/**
 * Stands in a contract where a value isn't known.
 */
const blank = '＿＿＿＿＿＿'
/**
 * Turns the four marks into numeric references, so '<' becomes '&#60;' and a typed place or name
 * can't break the table's markup.
 */
const escaped = (text: string | number) => String(text).replace(/[&<>"]/g, (mark) => `&#${mark.charCodeAt(0)};`)

/** A template's text, with what is known filled in. */
export function contractText(
  { name, typeid, extra }: (typeof templates)[number],
  known: Partial<Record<'firm' | 'staff' | 'startdate' | 'enddate' | 'worklocation' | 'contractwage', string | number>>,
) {
  // `??` puts the blank only for null and undefined; a 0 or an empty text is shown as it is.
  const filled = (key: keyof typeof known) => escaped(known[key] ?? blank)
  // `name` and `extra` go in unescaped, so markup in a template would take effect. The end date is
  // printed for a fixed term alone; other types say that they have no end.
  return `<h2 align="center">${name}</h2>
<table width="100%"><tbody>
<tr><th>甲方</th><td>${filled('firm')}</td></tr>
<tr><th>乙方</th><td>${filled('staff')}</td></tr>
<tr><th>合同期限</th><td>${filled('startdate')} ${typeid === fixedTerm ? `至 ${filled('enddate')}` : '起，无固定期限'}</td></tr>
<tr><th>工作地点</th><td>${filled('worklocation')}</td></tr>
<tr><th>月工资</th><td>${filled('contractwage')} 元</td></tr>
</tbody></table>
<p>根据《中华人民共和国劳动合同法》及有关规定，甲乙双方在平等自愿、协商一致的基础上订立本合同。</p>
<p><b>第一条　工作时间</b><br>甲方实行标准工时制，乙方每日工作不超过 8 小时，每周不超过 40 小时。</p>
<p><b>第二条　劳动报酬</b><br>甲方于每月 15 日以货币形式足额支付乙方上月工资，并依法代扣个人所得税。</p>
<p><b>第三条　社会保险</b><br>双方依法参加社会保险、缴存住房公积金，乙方应缴部分由甲方从工资中代扣。</p>
<p><b>第四条　其他约定</b><br>${extra}</p>
<p>本合同经乙方在线签署后生效，与纸质合同具有同等效力。</p>`
}
