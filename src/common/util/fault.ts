/** For `catch`. What a back end refuses is no Error, and the request layer has shown it; a fault of our own must not be hidden. */
export function throwFault(failure: unknown): void {
  if (failure instanceof Error) throw failure
}
