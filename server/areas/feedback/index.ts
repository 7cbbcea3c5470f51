/*
 * Stores what users send in and serves it back to them. One route adds a row, one lists the
 * caller's rows and one opens a single row by id. Both reading routes pass rows through the same
 * mapper, which looks up the creator's name and the type's name at that moment, so neither is
 * stored. Reading is limited to rows whose creator id is the caller's own.
 */
import { paged, Refusal, type MakeArea, type Row } from '../../frame/company'
import { named, nameIn } from '../../frame/lookups'

const kinds = named('功能建议 操作问题 系统错误 其他')

interface Feedback extends Row {
  createpersonid: number
  createddatetime: string
  feedbacktypeid: number
  mobile: string
  qq: string
  remarks: string
  replystate: '未回复' | '已回复'
  content: string
}

/** What users tell the service, and its answers. */
const feedback: MakeArea = (company) => {
  const table = company.table<Feedback>()
  // The offsets i * 9 - 30 come to -30, -21 and -12, so the demo rows are added oldest first, as
  // the list route's reverse expects. The third has no answer text and therefore starts as
  // unanswered.
  if (company.demo)
    for (const [i, [remarks, content]] of [
      ['收入列表希望能按金额排序。', '感谢您的建议，该功能已列入下个版本。'],
      ['打印进货单时表头偏移。', '请在打印设置中选择 A4 纸张后重试；如仍偏移，请附上截图再次反馈。'],
      ['能否支持把备忘录导出为文档？', ''],
    ].entries())
      table.add({
        createpersonid: 1,
        createddatetime: company.time(i * 9 - 30, '14:05'),
        feedbacktypeid: [1, 3, 1][i],
        mobile: '13800000001',
        qq: '',
        remarks,
        replystate: content ? '已回复' : '未回复',
        content,
      })
  const shown = (row: Feedback) => ({
    ...row,
    createpersonname: company.nameOf(row.createpersonid),
    feedbacktypename: nameIn(kinds, row.feedbacktypeid),
  })
  return {
    lookups: { systemCategories: { 42: kinds } },
    routes: {
      'POST sys/Feedback/Create': (ask) => {
        // Trimmed before the test, so that a text of blanks is refused like an empty one.
        const remarks = ask.text('remarks').trim()
        if (!remarks) throw new Refusal({ Remarks: '请填写您的意见' })
        // Creator and time are set here and not read from the request; reply state and answer
        // start out empty-handed for the same reason.
        table.add({
          createpersonid: ask.me.id,
          createddatetime: company.time(),
          feedbacktypeid: ask.int('feedbacktypeid'),
          mobile: ask.text('mobile'),
          qq: ask.text('qq'),
          remarks,
          replystate: '未回复',
          content: '',
        })
      },
      'POST Sys/Feedback/list': (ask) =>
        paged(
          table.rows
            .filter((row) => row.createpersonid === ask.me.id)
            .map(shown)
            .reverse(),
          ask,
        ),
      'GET sys/Feedback/Views': (ask) => {
        const row = table.get(ask.int('id'))
        // The id comes from the request, so ownership has to be tested here again; the list's
        // filter does not cover this route.
        if (row.createpersonid !== ask.me.id) throw new Refusal('数据不存在')
        return shown(row)
      },
    },
  }
}
export default feedback
