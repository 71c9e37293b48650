import type { ProjectSession } from '../project-session';

interface Lost {
  readonly text: string;
  readonly values: Readonly<Record<string, string | number>>;
  /** Some of the photos only failed to upload, so that another attempt makes sense. */
  readonly canRetry: boolean;
}

/** Asks whether to order without photos that the shop doesn't have, or to upload them again first. */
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
