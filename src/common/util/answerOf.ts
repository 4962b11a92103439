/**
 * Waits for a call that has to answer. The back end also calls a reply good that only says there was nothing to do:
 * it brings no record, and no rows, which doesn't mean that there are none.
 */
export async function answerOf<Reply extends { code?: unknown }>(call: Promise<Reply>): Promise<Reply> {
  const reply = await call
  if (reply.code !== 200) throw reply
  return reply
}
