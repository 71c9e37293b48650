import type { FastifyReply } from 'fastify';
import { Refusal } from './fields';

/**
 * What can go wrong on the way to the shop and back: it turns the request down, breaks down over it, can't be reached,
 * or does what was asked and its answer is lost.
 */
export type Trouble = 'refused' | 'broken' | 'unreachable' | 'lost';

/** Does the work behind a request, with the trouble that was ordered for it. */
export async function withTrouble<Answer>(
  trouble: Trouble | undefined,
  reply: FastifyReply,
  work: () => Promise<Answer>,
): Promise<Answer | FastifyReply> {
  if (trouble === 'refused') throw new Refusal('The shop cannot do this at the moment.');
  if (trouble === 'broken') return reply.status(500).send({ success: false, message: 'The shop could not answer.' });
  const answer = trouble === 'unreachable' ? undefined : await work();
  if (!trouble) return answer!;
  reply.hijack();
  reply.raw.destroy();
  return reply;
}
