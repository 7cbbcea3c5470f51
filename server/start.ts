import { createServer } from 'vite'
import { startService } from './service'
import { standInOnly } from './standInOnly'

/** The app with its stand-in service, on one address: this machine's own, unless `HOST` names another. */
const port = Number(process.env.PORT) || 5173
const host = process.env.HOST || '127.0.0.1'
const { url, server } = await startService({
  ...{ port, host, lively: true },
  others: async (request, response) => (await app).middlewares(request, response),
}).catch((problem: NodeJS.ErrnoException) => {
  if (!problem.code) throw problem // a slip in the code
  console.error(`Choose another PORT or HOST, as in PORT=5174 npm start (${problem.message})`)
  process.exit(1)
})
standInOnly()
const app = createServer({
  cacheDir: `node_modules/.vite/${port}`, // several may run side by side
  server: { middlewareMode: true, allowedHosts: [host], ws: { server } },
})
await app
console.log(`
  ${url}   手机号 13800000001   密码 123456   验证码 246810
`)
