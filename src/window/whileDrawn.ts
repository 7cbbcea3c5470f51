/** Did Vue catch the error while a component was set up or drawn? A finished build tells that by a number only. */
export const whileDrawn = (during: string) => /^(setup|render) function$|#runtime-[01]$/.test(during)
