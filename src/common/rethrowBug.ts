/**
 * For `catch`: throws a programming error again, so that it isn't hidden. A back end's refusal is no Error, and the
 * request layer has already shown it.
 */
export function rethrowBug(failure: unknown): void {
  if (failure instanceof Error) throw failure
}
