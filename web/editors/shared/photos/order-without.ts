import type { ProjectSession } from '../project-session';

interface Lost {
  readonly text: string;
  readonly values: Readonly<Record<string, string | number>>;
  /** Some of the photos only failed to arrive. */
  readonly canRetry: boolean;
}

/** Whether the customer orders without photos that the shop doesn't have, or has them brought there once more first. */
export async function mayOrderWithout(
  { ask, uploads }: ProjectSession,
  { text, values, canRetry }: Lost,
): Promise<boolean> {
  const answer = await ask({
    title: 'se.prints.lost_title',
    text,
    values,
    buttons: [
      { answer: 'without', text: 'se.prints.lost_order' },
      ...(canRetry ? [{ answer: 'retry', text: 'modal.project_save_retry_btn' } as const] : []),
    ],
  });
  if (answer === 'retry') uploads.retry();
  return answer === 'without';
}
