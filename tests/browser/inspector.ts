import type { Request } from 'playwright-core'
import { expect } from 'vitest'
import { watchProblems, type App } from './app'
import { top } from './steps'

/** Resolves once no request is under way, and what the answers led to has asked nothing more. */
export function watchRequests({ page }: App) {
  const underWay = new Set<Request>()
  let started = 0
  page.on('request', (request) => {
    if (request.resourceType() === 'eventsource') return
    underWay.add(request)
    started++
  })
  page.on('requestfinished', (request) => underWay.delete(request))
  page.on('requestfailed', (request) => underWay.delete(request))
  return async () => {
    for (let before = -1; before !== started;) {
      before = started
      await expect.poll(() => [...underWay].map((request) => request.url())).toEqual([])
      await page.evaluate(() => new Promise((drawn) => requestAnimationFrame(() => requestAnimationFrame(drawn))))
    }
  }
}

/** For walks over many pages: it gathers what is wrong with each, so that the first fault doesn't hide the others. */
export function inspector(app: App) {
  const { page, service } = app
  const problems = watchProblems(page)
  const settled = watchRequests(app)
  const faults: string[] = []

  /** Takes a step and waits for what it leads to. The page must have loaded, without an error or a failed call. */
  async function inspect(
    name: string,
    step: () => Promise<unknown>,
    { refusals = 'faults' as 'faults' | 'allowed' } = {},
  ) {
    const callsBefore = service.calls.length
    try {
      await step()
      await settled()
      await expect.poll(() => top(app).getByRole('status', { name: '正在加载中...' }).count()).toBe(0)
      if (await top(app).getByRole('button', { name: '重试' }).count()) problems.push('could not load')
    } catch (problem) {
      problems.push((problem as Error).message)
    }
    for (const { route, answer } of service.calls.slice(callsBefore))
      if (answer === 404 || answer === 500 || (answer === 503 && refusals === 'faults'))
        problems.push(`${answer} ${route}`)
    faults.push(...problems.splice(0).map((problem) => `${name}: ${problem}`))
  }
  return { inspect, faults }
}
