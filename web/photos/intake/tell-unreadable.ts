import type { Ask, NameList } from '#web/core/ask';
import { isCalledPhoto, isRaw } from './photo-files';
import { otherPicture } from './photo-kind';
import { headOf } from './picture-head';
import { isWholePng } from './whole-file';

/**
 * Tells the customer which files were left out: damaged files, files that aren't photos, and valid pictures that aren't
 * accepted here.
 */
export async function reportUnreadable(ask: Ask, files: readonly File[]): Promise<void> {
  await showFileLists(ask, await listUnreadable(files));
}

export async function listUnreadable(files: readonly File[]): Promise<readonly NameList[]> {
  // Files with the extension of a photo come first, because the customer will miss them.
  const wanted = files.toSorted((one, other) => Number(isCalledPhoto(other)) - Number(isCalledPhoto(one)));
  const others = await Promise.all(wanted.map((file) => nameOfOther(file).catch(() => undefined)));
  return [
    {
      heading: 'web.myphotos_popup_skipped_message',
      names: wanted.flatMap(({ name }, index) => (others[index] ? [] : name)),
    },
    { heading: 'web.photos_save_as_jpg', names: others.filter((name) => name !== undefined) },
  ].filter(({ names }) => names.length);
}

/** Returns the file's name if it is a valid picture of another format. */
async function nameOfOther(file: File): Promise<string | undefined> {
  const name = otherPicture(file.name, await headOf(file)) ?? (isRaw(file) ? file.name : undefined);
  return name && /\bpng\b/i.test(name) && !(await isWholePng(file)) ? undefined : name;
}

/** Lists files that the shop won't get in a single dialog. Does nothing if there are none. */
export async function showFileLists(ask: Ask, lists: readonly NameList[]): Promise<void> {
  const named = lists.filter(({ names }) => names.length);
  if (!named.length) return;
  await ask({
    title: 'web.myphotos_popup_skipped_title',
    lists: named,
    buttons: [{ answer: 'ok', text: 'web.myphotos_popup_skipped_ok' }],
  });
}
