/** Resolves once the app has nothing to draw. Safari can't tell, so there a short while has to do. */
export const whenIdle = () =>
  new Promise<unknown>((idle) => {
    if (typeof requestIdleCallback === 'function') requestIdleCallback(idle, { timeout: 1000 })
    else setTimeout(idle, 200)
  })
