/** A pause in a step that outlives its page. A step that ends with its page takes `useDelay`. */
export const wait = (milliseconds: number) => new Promise<void>((resolve) => setTimeout(resolve, milliseconds))
