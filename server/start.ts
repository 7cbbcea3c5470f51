import { createServer } from 'vite'
import { startService } from './service'

/** The app with its stand-in service, on one address. */
const port = Number(process.env.PORT) || 5173
const vite = await createServer({
  cacheDir: `node_modules/.vite/${port}`, // several may run side by side
  server: { middlewareMode: true, hmr: { host: '127.0.0.1', port: port + 10_000 } },
})
const { url } = await startService({ port, lively: true, others: vite.middlewares })
console.log(`
  ${url}   手机号 13800000001   密码 123456   验证码 246810
`)
