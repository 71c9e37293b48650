/** The answer, or nothing if it takes longer than `ms`. What was to bring it goes on then. */
export const atMost = <Answer>(ms: number, answer: Promise<Answer>): Promise<Answer | undefined> =>
  Promise.race([answer, new Promise<undefined>((resolve) => setTimeout(resolve, ms))]);
