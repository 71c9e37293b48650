import type { Ask } from '#web/core/ask';

const NAMED = 12;

/** Names the files that were left out because they are damaged or no photos. */
export async function tellUnreadable(ask: Ask, names: readonly string[]): Promise<void> {
  const more = names.length > NAMED ? ['…'] : [];
  await ask({
    title: 'web.myphotos_popup_skipped_message',
    values: { d: names.length },
    text: [...names.slice(0, NAMED), ...more].join('\n'),
    buttons: [{ answer: 'ok', text: 'web.myphotos_popup_skipped_ok' }],
  });
}
