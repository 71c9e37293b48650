import type { Occupation, ProjectSession } from './project-session';

/*
 * How tools of an editor keep out of each other's way:
 * - `occupy` runs work that takes time and needs the project unchanged, or must not run beside other such work.
 * - `canChangeNow` comes before a change or a question that must not happen during such work.
 * - `waitForSaves` comes before the project is left.
 * - `runOnce` only keeps a task from starting twice.
 */

/**
 * Returns whether the project can be changed now. Waits for a running save, because the program may save at any time.
 */
export async function canChangeNow(session: ProjectSession): Promise<boolean> {
  while (session.busy() === 'saving') await session.saves.latest;
  return !session.busy();
}

/** Waits for running saves to end, including their questions, which don't occupy the project. */
export async function waitForSaves(session: ProjectSession): Promise<void> {
  do await session.saves.latest;
  while (session.busy() === 'saving');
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

const running = new WeakMap<ProjectSession, Set<string>>();

/** Runs a task unless it is already running for this project, for example after a double click. */
export async function runOnce(session: ProjectSession, task: string, work: () => Promise<void>): Promise<void> {
  const tasks = running.get(session) ?? new Set();
  running.set(session, tasks);
  if (tasks.has(task)) return;
  tasks.add(task);
  await work().finally(() => tasks.delete(task));
}
