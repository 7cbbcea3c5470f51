/*
 * Serves what concerns the user alone, namely the face picture and the reward wallet, along with a
 * few open pages and QR codes. A picture takes two calls: GetFace hands out a random key and
 * remembers whose it is, and the storage route accepts one upload under that key and learns the
 * person from it. Withdrawals are rows of a company table. The balance is stored nowhere; it is
 * worked out from those rows whenever it is asked for or checked.
 */
import { renderSVG } from 'uqr'
import { randomBytes } from 'node:crypto'
import { originOf, paged, Refusal, Reply, type MakeArea, type Person, type Row, type World } from '../../frame/company'

/**
 * The field of holds the id of the person who asked for the money, and state is an index into
 * stateNames: 0 waits, 1 is refused, 2 is agreed.
 */
interface Withdrawal extends Row {
  of: number
  state: 0 | 1 | 2
  number: string
  amount: number
  bankname: string
  accountname: string
  accountnumber: string
  cardno: string
  remarks: string
  rejectreason: string
  createddatetime: string
}
const stateNames = ['待审核', '已驳回', '已通过']
const loweramount = 50
/**
 * Rounds to two decimals after each sum, since 0.1 + 0.2 gives 0.30000000000000004 and would spoil
 * comparisons with the balance.
 */
const cents = (amount: number) => Math.round(amount * 100) / 100

/** Whose picture comes in under which name. The storage belongs to no company. */
const expected = new WeakMap<World, Map<string, Person>>()

const page = (title: string, ...lines: string[]) =>
  new Reply(
    `<!doctype html><html lang="zh-CN"><meta charset="utf-8"><meta name="viewport" content="width=device-width"><title>${title}</title><body style="margin:24px;font:16px/1.8 sans-serif;color:#1f2329"><h1 style="font-size:20px">${title}</h1>${lines.map((line) => `<p>${line}</p>`).join('')}`,
    'text/html; charset=utf-8',
  )

/** What belongs to the signed-in user: the picture, and the reward for invitations. */
const personal: MakeArea = (company) => {
  const { world } = company
  // The first company of a world makes the map and the others share it, so a key is found
  // whichever company handed it out.
  if (!expected.has(world)) expected.set(world, new Map())
  const pictures = expected.get(world)!

  const withdrawals = company.table<Withdrawal>()
  const earned = company.demo ? 888.5 : 0
  // The fields after the spread win over anything of the same name in what was sent. The number
  // joins the day and a count that runs through the whole company and doesn't restart daily: the
  // third withdrawal, filed on 2024-05-08, is TX20240508003. A negative days dates it back.
  function file(me: Person, sent: Partial<Withdrawal>, days = 0, state: Withdrawal['state'] = 0) {
    withdrawals.add({
      amount: 0,
      bankname: '',
      accountname: '',
      accountnumber: '',
      cardno: '',
      remarks: '',
      rejectreason: '',
      ...sent,
      of: me.id,
      state,
      number: `TX${company.today(days).replaceAll('-', '')}${String(withdrawals.rows.length + 1).padStart(3, '0')}`,
      createddatetime: company.time(days, days ? '09:30' : undefined),
    })
  }
  if (company.demo) {
    const holder = {
      bankname: '中国工商银行杭州延安路支行',
      accountname: '林晓峰',
      accountnumber: '6000000000000004567',
      cardno: '000000198202170001',
    }
    const [owner] = company.people.rows
    file(owner, { ...holder, amount: 200, remarks: '三月份推荐奖励' }, -64, 2)
    file(owner, { ...holder, amount: 120, accountname: '林小峰', rejectreason: '账户名称与身份证不符' }, -21, 1)
  }
  const own = ({ id }: Person) => withdrawals.rows.filter(({ of }) => of === id)
  const total = (rows: Withdrawal[]) => cents(rows.reduce((sum, { amount }) => sum + amount, 0))
  // Waiting withdrawals are already taken off, so the same money can't be asked for twice; refused
  // ones come back. With the demo rows, 888.5 less the agreed 200 leaves 688.5, and the refused
  // 120 doesn't count.
  const balance = (me: Person) => cents(earned - total(own(me).filter(({ state }) => state !== 1)))

  return {
    open: {
      'POST /storage/face': async ({ raw, headers }) => {
        const type = String(headers['content-type'])
        // Wrapping the body in a Response borrows its multipart parser. The content type must go
        // along, as it holds the boundary between the parts.
        const form = await new Response(new Uint8Array(raw), { headers: { 'content-type': type } }).formData()
        const [file, key] = [form.get('file'), String(form.get('key'))]
        const person = pictures.get(key)
        if (!person || form.get('token') !== key || !(file instanceof File))
          throw new Refusal({ error: 'bad token' }, 401)
        // The key goes before the next await, so a second upload that arrives meanwhile finds it
        // used up.
        pictures.delete(key)
        // A type outside this list is stored as JPEG, whatever the upload claims to be.
        const kind = /^image\/(png|gif|webp)$/.test(file.type) ? file.type : 'image/jpeg'
        world.files.set(key, { name: file.name, type: kind, body: Buffer.from(await file.arrayBuffer()) })
        person.face = key
        return { key }
      },
      'GET /QRCode': (ask) => new Reply(renderSVG(ask.text('url'), { border: 4 }), 'image/svg+xml'),
      'GET /help': () =>
        page(
          '使用手册',
          '一、在“通讯录”里邀请同事加入。',
          '二、在“应用”里打开记账、进销存、客户关系等模块。',
          '三、在“消息”里查看每个模块的最新提醒。',
        ),
      'GET /about/contact-us.html': () =>
        page('联系我们', '客服电话：400-000-0000', '服务时间：周一至周五 9:00–18:00', '电子邮箱：service@example.com'),
    },
    routes: {
      'GET common/upload/GetFace': (ask) => {
        const key = `upload/face/${randomBytes(16).toString('hex')}.jpg`
        pictures.set(key, ask.me)
        return { host: `${originOf(ask)}/storage/face`, uptoken: key, key }
      },
      'GET Common/Invite/MyWallet': (ask) => ({
        balance: balance(ask.me),
        withdraw: total(own(ask.me).filter(({ state }) => state === 2)),
        loweramount,
        url: `${originOf(ask)}/Invite?I=${ask.me.userid}&E=${company.id}`,
      }),
      'POST Common/Invite/Withdraw': (ask) => {
        const amount = cents(Number(ask.text('amount')))
        // Written as a negation so that text that isn't a number is refused too: NaN >= 50 is
        // false, but so is NaN < 50.
        if (!(amount >= loweramount)) throw new Refusal(`提现金额不能少于${loweramount}元`)
        if (amount > balance(ask.me)) throw new Refusal('余额不足')
        const texts = Object.fromEntries(
          ['bankname', 'accountname', 'accountnumber', 'cardno', 'remarks'].map((key) => [key, ask.text(key)]),
        )
        file(ask.me, { ...texts, amount })
      },
      'POST Common/Invite/WithdrawRecord': (ask) => paged([...own(ask.me)].reverse(), ask),
      'GET Common/Invite/WithdrawView': (ask) => {
        const record = withdrawals.get(ask.int('id'))
        // Ids run through the whole company's table, so the owner has to be compared.
        if (record.of !== ask.me.id) throw new Refusal('没有权限')
        return { ...record, state: stateNames[record.state] }
      },
    },
  }
}
export default personal
