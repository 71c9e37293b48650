import type { Ask } from '#web/core/ask';
import { isOtherPicture } from './photo-files';

const NAMED = 12;

/** Names the files that were left out: sound pictures that aren't taken here, and what is damaged or no photo. */
export async function tellUnreadable(ask: Ask, names: readonly string[]): Promise<void> {
  const others = names.filter(isOtherPicture);
  await nameFiles(ask, 'web.photos_save_as_jpg', others);
  await nameFiles(
    ask,
    'web.myphotos_popup_skipped_message',
    names.filter((name) => !others.includes(name)),
  );
}

/** Names files that the shop won't get; nothing where there are none. */
export async function nameFiles(ask: Ask, title: string, names: readonly string[]): Promise<void> {
  if (!names.length) return;
  const more = names.length > NAMED ? ['…'] : [];
  await ask({
    title,
    values: { d: names.length },
    text: [...names.slice(0, NAMED), ...more].join('\n'),
    buttons: [{ answer: 'ok', text: 'web.myphotos_popup_skipped_ok' }],
  });
}
