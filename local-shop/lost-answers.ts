import type { FastifyReply } from 'fastify';

/** Within so long whoever got no answer asks again. */
const keptMs = 30_000;

/**
 * Answers that never arrived. A browser whose line breaks sends its request again without a word to the page, and a customer
 * presses again: what was done already isn't done twice then, and they hear how it went.
 */
export class LostAnswers {
  private readonly kept = new Map<string, Promise<unknown>>();

  /** Does the work, unless the answer to the same request got lost. */
  once<Answer>(request: string, { raw }: FastifyReply, work: () => Promise<Answer>): Promise<Answer> {
    const answer = (this.kept.get(request) as Promise<Answer> | undefined) ?? work();
    this.kept.delete(request);
    raw.once('close', () => {
      if (raw.writableFinished) return;
      const forget = () => void this.kept.delete(request);
      this.kept.set(request, answer);
      answer.catch(forget);
      setTimeout(forget, keptMs).unref();
    });
    return answer;
  }
}
