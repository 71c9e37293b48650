import type { Occupation, ProjectSession } from './project-session';

/** Answers whether something can be changed now. The program saves by itself at any time: that is waited for. */
export async function canChangeNow(session: ProjectSession): Promise<boolean> {
  while (session.busy() === 'saving') await session.saves.latest;
  return !session.busy();
}

/**
 * Does what nothing else may come between. A save on its way is waited for; when anything else is, nothing begins and
 * nothing is answered. Work that ends in a question can release the project before it.
 */
export async function occupy<Result>(
  session: ProjectSession,
  occupation: Occupation,
  work: (release: () => void) => Promise<Result>,
): Promise<Result | undefined> {
  const { occupied, busy } = session;
  // Looked at and taken in one go: others may have waited for the same save.
  while (busy() === 'saving') await session.saves.latest;
  if (busy()) return undefined;
  const mark = { occupation };
  const release = () => occupied.update((now) => (now === mark ? undefined : now));
  occupied.set(mark);
  const working = work(release).finally(release);
  if (occupation === 'saving') session.saves.latest = working;
  return working;
}
