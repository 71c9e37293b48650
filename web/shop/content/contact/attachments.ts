const maxFiles = 3;
const maxBytes = 6 * 1024 * 1024;

/** Suffixes of the text keys for the problems. */
export type AttachmentProblem = 'too_many' | 'too_large' | 'wrong_type';

/** Adds the chosen files to a message. Returns all attached files, and the reason if some are left out. */
export function attach(
  attached: readonly File[],
  chosen: readonly File[],
): { files: readonly File[]; problem: AttachmentProblem | null } {
  if (attached.length + chosen.length > maxFiles) return { files: attached, problem: 'too_many' };
  let files = attached;
  let problem: AttachmentProblem | null = null;
  for (const file of chosen) {
    const size = [...files, file].reduce((sum, each) => sum + each.size, 0);
    if (size >= maxBytes) problem = 'too_large';
    else if (!/\.(jpe?g|png|pdf)$/i.test(file.name)) problem = 'wrong_type';
    else files = [...files, file];
  }
  return { files, problem };
}
