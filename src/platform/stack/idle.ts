/** Resolves when the browser has nothing else to do. Safari doesn't tell that, so there it resolves after a short time. */
export const whenIdle = () =>
  new Promise<unknown>((idle) => {
    if (typeof requestIdleCallback === 'function') requestIdleCallback(idle, { timeout: 1000 })
    else setTimeout(idle, 200)
  })
