import type { Occupation, ProjectSession } from './project-session';

/**
 * Returns whether the project can be changed now. Waits for a running save, because the program may save at any time.
 */
export async function canChangeNow(session: ProjectSession): Promise<boolean> {
  while (session.busy() === 'saving') await session.saves.latest;
  return !session.busy();
}

/**
 * Runs work that nothing else may interrupt. Waits for a running save, but does nothing and returns undefined if the
 * project is busy with anything else. Work that ends with a question can release the project before asking.
 */
export async function occupy<Result>(
  session: ProjectSession,
  occupation: Occupation,
  work: (release: () => void) => Promise<Result>,
): Promise<Result | undefined> {
  const { occupied, busy } = session;
  // No `await` between the check and `occupied.set`, because others may have waited for the same save.
  while (busy() === 'saving') await session.saves.latest;
  if (busy()) return undefined;
  const mark = { occupation };
  const release = () => occupied.update((now) => (now === mark ? undefined : now));
  occupied.set(mark);
  const working = work(release).finally(release);
  if (occupation === 'saving') session.saves.latest = working;
  return working;
}
