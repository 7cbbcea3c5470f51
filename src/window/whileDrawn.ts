/** Whether Vue caught the error while it set up or drew a component. A finished build only has numbers for this. */
export const whileDrawn = (during: string) => /^(setup|render) function$|#runtime-[01]$/.test(during)
