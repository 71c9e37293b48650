import type { Ask } from '#web/core/ask';

/** Asks whether to stop the upload. The question disappears once all photos have arrived (`isOver`). */
export async function mayStopUpload(ask: Ask, isOver: () => boolean): Promise<boolean> {
  const answer = await ask({
    title: 'web.myphotos_cancel_upload_title',
    text: 'web.myphotos_cancel_upload_description',
    buttons: [
      { answer: 'no', text: 'web.myphotos_cancel_upload_no' },
      { answer: 'stop', text: 'web.myphotos_cancel_upload_yes', isDanger: true },
    ],
    isOver,
  });
  return answer === 'stop';
}
