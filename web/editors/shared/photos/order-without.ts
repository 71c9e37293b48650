import type { ProjectSession } from '../project-session';

interface Lost {
  readonly text: string;
  readonly values: Readonly<Record<string, string | number>>;
  /** Some of them only failed to arrive. */
  readonly canRetry: boolean;
}

/** Photos that the shop doesn't have are brought there once more, or the customer orders without them. */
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
