/** Resolves to the answer, or to undefined after `ms`. The work behind the answer continues. */
export const withTimeout = <Answer>(ms: number, answer: Promise<Answer>): Promise<Answer | undefined> =>
  Promise.race([answer, new Promise<undefined>((resolve) => setTimeout(resolve, ms))]);
