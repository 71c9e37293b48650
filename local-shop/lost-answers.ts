import type { FastifyReply } from 'fastify';

/** How long a lost answer is kept for a client that repeats its request. */
const keptMs = 30_000;

interface LostAnswer {
  readonly customer: string;
  readonly request: string;
  readonly answer: Promise<unknown>;
}

/**
 * Keeps answers that never reached the client. After a broken connection, browsers repeat a request without telling the
 * page, and customers click again. Both receive the first answer, and nothing is done twice.
 */
export class LostAnswers {
  private readonly kept = new Set<LostAnswer>();

  /**
   * Does the work, unless the answer to the same request got lost. Any other request of the customer discards the lost
   * answers, because repeating a request after that is intended: a product that was removed from the cart meanwhile has
   * to be added again.
   */
  once<Answer>(
    { customer, request }: Omit<LostAnswer, 'answer'>,
    { raw }: FastifyReply,
    work: () => Promise<Answer>,
  ): Promise<Answer> {
    const own = [...this.kept].filter((lost) => lost.customer === customer);
    const same = own.find((lost) => lost.request === request);
    for (const lost of same ? [same] : own) this.kept.delete(lost);
    const answer = (same?.answer as Promise<Answer> | undefined) ?? work();
    raw.once('close', () => {
      if (raw.writableFinished) return;
      const lost = { customer, request, answer };
      const forget = () => void this.kept.delete(lost);
      this.kept.add(lost);
      answer.catch(forget);
      setTimeout(forget, keptMs).unref();
    });
    return answer;
  }
}
