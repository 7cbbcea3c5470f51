import type { MakeArea, Row } from '../../frame/company'

interface Login extends Row {
  code: string
  waiting: boolean
}

/** The web client shows a login code that ends in "nvl". Here every "demo…nvl" is one; it serves once. */
const scan: MakeArea = (company) => {
  const logins = company.table<Login>()
  const end = (id: number) => {
    const login = logins.rows.find((row) => row.id === id && row.waiting)
    if (login) login.waiting = false
    return !!login
  }
  return {
    routes: {
      'GET account/ScanCodeRemind': (ask) => {
        const code = ask.text('id')
        if (!/^demo/i.test(code)) return { qrcodeexist: false }
        const login = logins.rows.find((known) => known.code === code) ?? logins.add({ code, waiting: true })
        return { qrcodeexist: login.waiting, id: login.id }
      },
      'GET account/ScanCodeLogin': (ask) => end(ask.int('id')),
      'GET account/ScanCodeCancellogin': (ask) => void end(ask.int('id')),
    },
  }
}
export default scan
