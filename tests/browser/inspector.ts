import { expect } from 'vitest'
import { watchProblems, type App } from './app'
import { top } from './steps'

/** For walks over many pages: it gathers what is wrong with each, so that the first fault doesn't hide the others. */
export function inspector(app: App) {
  const { page, service, settled } = app
  const problems = watchProblems(page)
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
      if (await top(app).getByRole('button', { name: '重试' }).count()) {
        const refused = service.calls.slice(callsBefore).filter(({ answer }) => answer === 503)
        const calls = refused.map(({ route, wire }) => `${route} ${JSON.stringify(wire)}`)
        problems.push(`could not load. Does the demo lack a row for ${calls.join(' or ')}?`)
      }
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
