/*
 * Answers requests with the files of a folder, read anew each time; one that can't be read gets a
 * 404.
 */
import { readFile } from 'node:fs/promises'
import type { IncomingMessage, ServerResponse } from 'node:http'
import { extname, join } from 'node:path'

const types: Record<string, string> = {
  '.html': 'text/html',
  '.js': 'text/javascript',
  '.css': 'text/css',
  '.svg': 'image/svg+xml',
  '.png': 'image/png',
}
/** Gives out a built app, as any web server would. */
export const site = (folder: string) => async (request: IncomingMessage, response: ServerResponse) => {
  // Only the path counts: `/a.js?v=1` gives `/a.js`, and `/` gives `index.html`.
  const path = new URL(`http://app${request.url}`).pathname
  const file = join(folder, path === '/' ? 'index.html' : path)
  try {
    const body = await readFile(file)
    response.writeHead(200, { 'Content-Type': types[extname(file)] ?? 'application/octet-stream' }).end(body)
  } catch {
    response.writeHead(404).end()
  }
}
