import type { Ask } from '#web/core/ask';

/** Asks before something happens to several photos. `text` is the common beginning of the question's text keys. */
export async function isSureAboutPhotos(ask: Ask, text: string, count: number, ok: string): Promise<boolean> {
  const answer = await ask({
    title: `${text}_title`,
    text: `${text}_text`,
    values: { d: count },
    buttons: [
      { answer: 'no', text: 'web.myphotos_album_delete_cancel_cta' },
      { answer: 'yes', text: ok, isDanger: true },
    ],
  });
  return answer === 'yes';
}
