/**
 * Waits for a call that must bring a record or rows. The back end also answers code 1002, "nothing to do", as a
 * success: without data, though there may be some. This function turns that answer into a failure.
 */
export async function answerOf<Reply extends { code?: unknown }>(call: Promise<Reply>): Promise<Reply> {
  const reply = await call
  if (reply.code !== 200) throw reply
  return reply
}
