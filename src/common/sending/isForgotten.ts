/**
 * Whether a press is too old to send anything: the phone was put away while the press waited for answers, and the
 * passenger has gone on since. `longest` is the time that these waits take at most while the phone is awake.
 */
export const isForgotten = (pressedAt: number, longest = 60_000) => Date.now() - pressedAt > longest
