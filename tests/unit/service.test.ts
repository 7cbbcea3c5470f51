/*
 * Starts the demo service on a real port and talks to it over HTTP as a signed-in user, to check
 * what only shows on the wire: status codes, headers, upload addresses and content types. The last
 * test launches further processes, which are expected to fail at listening.
 */
import { spawnSync } from 'node:child_process'
import { afterAll, expect, test } from 'vitest'
import { startService } from '../../server/service'

const service = await startService()
afterAll(service.stop)
const { token } = service.signIn('13800000001')
/**
 * The caller's headers come last and can override the token. The time limit turns a request that
 * is not answered into a failure instead of a hanging run.
 */
const ask = (path: string, headers: Record<string, string> = {}) =>
  fetch(service.url + path, {
    headers: { Authorization: `Bearer ${token}`, ...headers },
    signal: AbortSignal.timeout(5000),
  })

test('an address of slashes alone is answered', async () => {
  expect((await ask('//')).status).toBe(404)
})

test('behind a proxy that does the encryption, the service names its files so', async () => {
  const hostFor = async (headers: object) =>
    ((await (await ask('/api/common/upload?filename=a.txt&size=7', { ...headers })).json()) as { host: string }).host
  expect(await hostFor({})).toBe(`${service.url}/storage/object`)
  // The service itself is reached over plain HTTP here; only the forwarded header tells it that
  // the outer address is encrypted.
  expect(await hostFor({ 'X-Forwarded-Proto': 'https' })).toMatch(/^https:/)
})

test('a phone, whose web view has an origin of its own, may listen for pushes', async () => {
  const line = await ask('/push?clientid=1', { Origin: 'capacitor://localhost' })
  expect(line.headers.get('access-control-allow-origin')).toBe('*')
  // The body is cancelled unread, so that the connection for pushes does not stay open after the
  // test.
  await line.body!.cancel()
})

// A type that a browser would run as a page is given out as a mere download, also when it is
// hidden behind a harmless one in a list.
test.each([
  ['text/plain', 'text/plain'],
  ['image/png', 'image/png'],
  ['text/html', 'application/octet-stream'],
  ['text/plain,text/html', 'application/octet-stream'],
])('what was uploaded as %s is given out as %s', async (type, given) => {
  // The order is fixed: the ticket names the host, the key and the upload token, the form sends
  // them back with the file, and the key is then the path for reading it.
  const ticket = (await (await ask('/api/common/upload?filename=a.txt&size=99')).json()) as Record<string, string>
  const form = new FormData()
  form.append('token', ticket.uptoken)
  form.append('key', ticket.key)
  form.append('file', new File(['<script>'], 'a.txt', { type }))
  expect((await fetch(ticket.host, { method: 'POST', body: form })).status).toBe(200)
  expect((await ask(`/${ticket.key}`)).headers.get('content-type')).toBe(given)
})

test('what keeps the demo from listening is told in one line, with the settings that change it', () => {
  // Two ways to fail: a port that the running service already holds, and one above the highest
  // possible, 65535.
  for (const PORT of [new URL(service.url).port, '99999']) {
    const { stderr } = spawnSync(process.execPath, ['--import', 'tsx', 'server/start.ts'], {
      env: { ...process.env, PORT, HOST: '', NODE_NO_WARNINGS: '1' },
      encoding: 'utf8',
    })
    // The dot does not match a line break and there is no m flag, so the whole error output has to
    // be one line that names PORT before HOST. Node's own warnings are switched off for that
    // reason.
    expect(stderr).toMatch(/^.*PORT.*HOST.*\n$/)
  }
})
