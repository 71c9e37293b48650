import type { FastifyReply } from 'fastify';

/** How long a lost answer is kept: whoever got none asks again within that time. */
const keptMs = 30_000;

interface LostAnswer {
  readonly customer: string;
  readonly request: string;
  readonly answer: Promise<unknown>;
}

/**
 * Answers that never arrived. A browser whose line breaks sends its request again without a word to the page, and a customer
 * presses again: what was done already isn't done twice then, and they hear how it went.
 */
export class LostAnswers {
  private readonly kept = new Set<LostAnswer>();

  /**
   * Does the work, unless the answer to the same request got lost. Customers who have done something else since mean it anew:
   * what they took out of the cart meanwhile has to get in again.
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
