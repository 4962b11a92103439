/** The address of a drawing under `pictures/static/sandbox/`. */
export const picture = (name: string) => `/static/sandbox/${name}.png`
