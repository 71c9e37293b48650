import type { TextValues } from '#web/core/language/fill';
import { getPlatformForPayload } from '#web/core/platform';

const MOST_FILES = 2000;
/** More than this at once is too much for a phone. */
const MOST_MEGABYTES = 800;

/** Returns the message why these files can't be uploaded at once, or undefined if they can. */
export function tooMuchAtOnce(
  files: readonly Pick<File, 'size'>[],
  isPhone = getPlatformForPayload() === 'WebMobile',
): { readonly text: string; readonly values?: TextValues } | undefined {
  if (files.length > MOST_FILES)
    return { text: 'web.myphotos_toaster_project_max_image_selection_allowed', values: { d: MOST_FILES } };
  const megabytes = Math.round(files.reduce((sum, { size }) => sum + size, 0) / 1024 ** 2);
  return isPhone && megabytes > MOST_MEGABYTES ? { text: 'web.ie_max_size_upload_in_one_batch' } : undefined;
}
