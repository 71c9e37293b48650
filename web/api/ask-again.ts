import { refusalOf, type Reply } from './reply';

/** How long to wait before the shop is asked once more: it may have stumbled, or mean what it says. */
const pauses = { stumbled: [400, 1200, 3000, 6000], refused: [1500, 4000] };

/** Who finds out whether the shop answers again, for each operation; answers whether it does. */
const scouts = new Map<string, Promise<boolean>>();

/**
 * Asks for something that changes nothing, again and again where the shop stumbles. One refusal isn't the whole truth, and
 * a shop in trouble isn't helped by everybody asking at once: the first who meets it goes on asking, the others wait.
 */
export async function askAgain<Answer extends Reply>(
  path: string,
  ask: () => Promise<Answer>,
  signal?: AbortSignal,
): Promise<Answer | Reply> {
  if ((await scouts.get(path)) === false) return refusalOf(undefined);
  const reply = await ask();
  if (isClear(reply)) return reply;
  const scout = scouts.get(path);
  if (scout) return (await scout) ? ask() : reply;
  const search = goOnAsking(reply, ask, signal);
  scouts.set(
    path,
    search.then((last) => last.success),
  );
  return search.finally(() => scouts.delete(path));
}

const isClear = (reply: Reply) => reply.success || reply.reason === 'aborted';

async function goOnAsking<Answer extends Reply>(
  first: Answer,
  ask: () => Promise<Answer>,
  signal?: AbortSignal,
): Promise<Answer> {
  let reply = first;
  for (let turn = 0; !isClear(reply) && !signal?.aborted; turn++) {
    const pause = pauses[!reply.success && reply.reason === 'refused' ? 'refused' : 'stumbled'][turn];
    if (pause === undefined) break;
    await new Promise((resolve) => setTimeout(resolve, pause));
    reply = await ask();
  }
  return reply;
}
