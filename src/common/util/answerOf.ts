type CallbackCall<Input, Reply> = (
  data: Input,
  resolve?: (reply: Reply) => void,
  reject?: (reason: unknown) => void,
) => void

/** A call with callbacks as a promise. Only code 200 is an answer here, though the request layer accepts another. */
export const answerOf = <Input, Reply extends { code?: unknown }>(call: CallbackCall<Input, Reply>, data: Input) =>
  new Promise<Reply>((resolve, reject) => call(data, (reply) => (reply.code === 200 ? resolve : reject)(reply), reject))
