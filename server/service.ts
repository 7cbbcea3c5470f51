/*
 * Runs an HTTP server whose data lives in memory. `respond` reads each logged call, carries out a
 * waiting order, ends or finds the session by its token, and tries the open routes before the
 * session's own. The handler turns the result, or what was thrown, into a response. Pushes take
 * another way: an open line names a phone, the phone its last valid token, and the token a
 * session. Companies are founded before the accounts and the server are made, as calls without a
 * session use the first company.
 */
import { readdirSync } from 'node:fs'
import { createServer, type IncomingMessage, type ServerResponse } from 'node:http'
import { makeAccounts, mayStay } from './frame/accounts'
import {
  asking,
  makeCompany,
  Refusal,
  Reply,
  type Area,
  type Company,
  type MakeArea,
  type Person,
  type World,
} from './frame/company'
import { findRoute, fold } from './frame/routing'
import { portrait } from './data/portrait'

export interface Session {
  company: Company
  me: Person
}
interface Order {
  route: string
  run: () => void | Promise<void>
}
/**
 * Thrown by an order from `lose`. The handler then breaks the connection off instead of answering.
 */
class Gone extends Error {}

/**
 * A malformed escape such as "%E0%A4" makes `decodeURI` throw. The path then stays as it came, so
 * that the call is still logged and routed.
 */
function readable(path: string) {
  try {
    return decodeURI(path)
  } catch {
    return path
  }
}

/**
 * Awaited while the module loads, so `found` can make areas without waiting. One folder that can't
 * be imported makes the whole import fail.
 */
const makers = await Promise.all(
  readdirSync(new URL('./areas/', import.meta.url), { withFileTypes: true })
    .filter((entry) => entry.isDirectory())
    .map(
      async ({ name }) =>
        ((await import(/* @vite-ignore */ `./areas/${name}/index.ts`)) as { default: MakeArea }).default,
    ),
)

/**
 * The bytes are kept as they came, also when they aren't JSON. An empty body or another content
 * type gives no fields; broken JSON throws and ends as a 500.
 */
async function bodyOf(request: IncomingMessage) {
  const parts: Buffer[] = []
  for await (const part of request) parts.push(part as Buffer)
  const raw = Buffer.concat(parts)
  const json = raw.length && (request.headers['content-type'] ?? '').includes('json')
  return { raw, sent: json ? (JSON.parse(raw.toString()) as object) : {} }
}

/** The first area would answer for both, and nobody would notice. */
function refuseTwins(areas: Area[]) {
  const answered = ({ routes, lookups = {} }: Area) => [
    ...Object.keys(routes),
    ...Object.entries(lookups).flatMap(([kind, declared]) => Object.keys(declared).map((name) => `${kind} ${name}`)),
  ]
  const known = new Set<string>()
  // Compared in lower case because routes match that way: "GET Staff/List" and "GET staff/list"
  // are twins.
  for (const question of areas.flatMap(answered).map((text) => text.toLowerCase())) {
    if (known.has(question)) throw new Error(`Two areas answer ${question}`)
    known.add(question)
  }
}

/** Answers in the place of the cloud service, with a demo company that lives in memory. */
export async function startService({
  port = 0,
  host = '127.0.0.1',
  people = 0,
  now = () => new Date(),
  lively,
  others,
}: {
  port?: number
  host?: string
  /** The demo company is filled up to that many people. */
  people?: number
  now?: () => Date
  /** Shortly after each login one reminder is pushed, to show how that looks. */
  lively?: boolean
  /** Answers what isn't the service's: the app itself. */
  others?: (request: IncomingMessage, response: ServerResponse) => unknown
} = {}) {
  const sessions = new Map<string, Session>()
  /** The token that each phone has sent last. */
  const tokens = new Map<string, string>()
  /** The open lines, each with its phone. Two tabs are one phone with two lines. */
  const lines = new Map<ServerResponse, string>()
  const world: World = {
    now,
    users: [],
    files: new Map(),
    // Returns the number of lines, not of people: one person with two tabs counts as 2. JSON
    // escapes line breaks, so the text fits one `data:` line, and the blank line ends the event.
    push(company, staff, payload) {
      const reached = [...lines].filter(([, phone]) => {
        const session = sessions.get(tokens.get(phone) ?? '')
        return session?.company === company && staff.includes(session.me.id)
      })
      const text = JSON.stringify({ enterpriseid: company.id, staffid: staff, ...payload })
      for (const [line] of reached) line.write(`data: ${text}\n\n`)
      return reached.length
    },
  }
  // Held weakly, so that having been greeted doesn't keep an ended session in memory.
  const greeted = new WeakSet<Session>()
  function greet(session: Session) {
    if (greeted.has(session)) return
    greeted.add(session)
    setTimeout(() => session.company.call(session.me, 'CALL oa/Greet'), 4000).unref()
  }

  const companies: Company[] = []
  // All areas are made and checked before the first `ready` runs, so that it finds the others in
  // place. The company joins the list last; if a step throws, the list is unchanged and the id is
  // free again.
  function found(name: string, { demo = false } = {}) {
    const company = makeCompany(world, { id: companies.length + 1, name, demo, people })
    for (const make of makers) company.areas.push(make(company))
    refuseTwins(company.areas)
    for (const area of company.areas) area.ready?.()
    companies.push(company)
    return company
  }
  found('澄屿商贸有限公司', { demo: true })
  found('澄屿文具（苏州）有限公司', { demo: true })
  const accounts: Area = makeAccounts({ companies, sessions, found })

  function catchUp() {
    for (const area of companies.flatMap(({ areas }) => areas)) area.catchUp?.()
  }
  // Otherwise areas catch up only when a call comes in. The timer doesn't keep the process alive.
  if (lively) setInterval(catchUp, 5000).unref()

  // `answer` stays unset while a call is held, and for good if it was lost.
  const calls: { route: string; sent: Record<string, unknown>; wire?: Record<string, unknown>; answer?: number }[] = []
  const orders: Order[] = []
  const next = (route: string, run: Order['run']) => void orders.push({ route: route.toLowerCase(), run })

  async function respond(request: IncomingMessage, url: URL, call: (typeof calls)[number]) {
    const { raw, sent } = await bodyOf(request)
    const query = Object.fromEntries(url.searchParams)
    call.wire = { ...query, ...sent }
    // Keys are folded so that `Id` in the query and `id` in the body meet as one; the body wins.
    call.sent = { ...fold(query), ...fold(sent) }
    // An order names the end of a route: "account/login" fits "POST /api/Account/Login". The
    // oldest match is taken out before it runs, so it works once even if it throws. A held call
    // stops here, and its session is looked up only after it is let go.
    const at = orders.findIndex((order) => call.route.toLowerCase().endsWith(order.route))
    if (at >= 0) await orders.splice(at, 1)[0].run()

    const token = request.headers.authorization?.replace('Bearer ', '') ?? ''
    catchUp()
    // This must come before the lookup below, so that a session that has just ended counts as
    // none.
    if (sessions.has(token) && !mayStay(sessions.get(token)!)) sessions.delete(token)
    const session = sessions.get(token)
    const phone = String(request.headers.clientid ?? '')
    // A call without a valid session leaves the phone's earlier token in place.
    if (session && phone) tokens.set(phone, token)
    if (session && lively) greet(session)
    const more = { raw, headers: request.headers }

    // Open routes come before the session check, since logging in has to work without one. Their
    // handlers then get no `me`, whatever the cast says.
    const open = findRoute([accounts, ...companies[0].areas], 'open', call.route)
    if (open)
      return open.run(
        asking(session?.company ?? companies[0], session?.me as Person, call.sent, { ...more, rest: open.rest }),
      )
    if (!session) throw new Refusal({ login: '登录已失效，请重新登录' })
    const own = findRoute([accounts, ...session.company.areas], 'routes', call.route)
    if (!own) throw new Refusal('', 404)
    return own.run(asking(session.company, session.me, call.sent, { ...more, rest: own.rest }))
  }

  const server = createServer(async (request, response) => {
    const url = new URL(`http://service${request.url}`) // as one text: "//" by itself is no address
    // a phone's web view has an origin of its own
    if (/^\/(push$|storage\/)/.test(url.pathname)) response.setHeader('Access-Control-Allow-Origin', '*')
    if (url.pathname === '/push') {
      // A line without a phone is kept under an empty name, which `tokens` never holds, so pushes
      // pass it by.
      lines.set(response, url.searchParams.get('clientid') ?? '')
      response.on('close', () => lines.delete(response))
      // The response is never ended here. The lone colon is a comment in the event format, which
      // sends the headers off at once.
      response.writeHead(200, { 'Content-Type': 'text/event-stream', 'Cache-Control': 'no-cache' }).write(':\n\n')
      return
    }
    const face = /^\/upload\/face\/(\d+)\.svg$/.exec(url.pathname)
    if (face) return void response.writeHead(200, { 'Content-Type': 'image/svg+xml' }).end(portrait(Number(face[1])))
    const own = /^\/(api|upload|storage)\//i.test(url.pathname)
    // An open GET route may also lie outside the three prefixes, so it is looked for before the
    // request is handed on.
    if (!own && !findRoute(companies[0].areas, 'open', `GET ${url.pathname}`)) {
      if (others) others(request, response)
      else response.writeHead(404).end()
      return
    }

    // A preflight is answered before the log, so `calls` holds only the real requests.
    if (url.pathname.startsWith('/storage/') && request.method === 'OPTIONS') return void response.writeHead(204).end()

    const call: (typeof calls)[number] = { route: `${request.method} ${readable(url.pathname)}`, sent: {} }
    calls.push(call)
    const answer = (status: number, body: unknown) => {
      call.answer = status
      // A handler that returns nothing sends `null`, because `JSON.stringify(undefined)` would
      // give no text.
      if (body instanceof Reply) response.writeHead(body.status, { 'Content-Type': body.type }).end(body.body)
      else response.writeHead(status, { 'Content-Type': 'application/json' }).end(JSON.stringify(body ?? null))
    }
    try {
      answer(200, await respond(request, url, call))
    } catch (problem) {
      if (problem instanceof Gone) {
        // begun and cut off: a browser would quietly repeat a request that got nothing at all
        response.writeHead(200, { 'Content-Length': 100 }).write('{')
        return void setTimeout(() => response.destroy(), 20)
      }
      // A refusal is an expected answer with its own status. Anything else is logged and sent as
      // an empty 500.
      if (problem instanceof Refusal) return answer(problem.status, problem.reply ? { message: problem.reply } : {})
      console.error(call.route, problem)
      answer(500, {})
    }
  })
  // With port 0 the system picks a free one, so the address can be read only after this. A taken
  // port rejects here.
  await new Promise<void>((ready, failed) => server.once('error', failed).listen(port, host, ready))

  return {
    server,
    url: `http://${host}:${(server.address() as { port: number }).port}`,
    companies,
    /** Every call so far: `wire` as it came, `sent` with its keys in lower case. */
    calls,
    /** The session of whoever has that mobile number, without the login page. */
    signIn: (mobile: string) =>
      accounts.open!['POST Account/Login'](
        asking(companies[0], undefined as unknown as Person, { account: mobile, password: '123456' }),
      ) as { token: string; id: number },
    /** The next such call is refused, gets no answer, or waits until it is let go. */
    refuse: (route: string, message: string | object, status?: number) =>
      next(route, () => {
        throw new Refusal(message, status)
      }),
    lose: (route: string) =>
      next(route, () => {
        throw new Gone()
      }),
    // The promise runs its function at once, so `go` is set before it is returned. Calling it
    // before the request arrives is fine too: the order then doesn't wait.
    hold: (route: string) => {
      let go!: () => void
      const free = new Promise<void>((done) => {
        go = done
      })
      next(route, () => free)
      return go
    },
    stop: () =>
      new Promise<void>((done) => {
        // `close` alone would wait for the push lines, which stay open, so all connections are cut
        // as well.
        server.close(() => done())
        server.closeAllConnections()
      }),
  }
}
export type Service = Awaited<ReturnType<typeof startService>>
