/** For a step that outlives its page. One that belongs to the page takes `useDelay`. */
export const wait = (milliseconds: number) => new Promise<void>((resolve) => setTimeout(resolve, milliseconds))
