/** Writes a value so that it stays one literal wherever it is put into a script. */
const literal = (value: unknown) =>
  JSON.stringify(value).replace(
    /[<\u2028\u2029]/g,
    (character) => `\\u${character.charCodeAt(0).toString(16).padStart(4, '0')}`,
  )

/**
 * A script that calls a function of the page with plain data, if the page has it. The page may have changed while the
 * script was on its way, so the script itself checks the origin.
 */
export const callScript = (origin: string, name: string, argument: unknown): string =>
  `if (location.origin === ${literal(origin)} && typeof ${name} === 'function') ${name}(JSON.parse(${literal(JSON.stringify(argument))}))`
