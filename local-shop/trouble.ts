import type { FastifyReply } from 'fastify';
import { Refusal } from './fields';

/**
 * Failures that can be simulated: the shop refuses the request, crashes, can't be reached, or does the work but the
 * answer gets lost.
 */
export type Trouble = 'refused' | 'broken' | 'unreachable' | 'lost';

/** Does the work for a request and simulates the given failure. */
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
