const most = 3;
const mostBytes = 6 * 1024 * 1024;

/** Ends of the keys of their texts. */
export type AttachmentProblem = 'too_many' | 'too_large' | 'wrong_type';

/** The files of a message after more were chosen, and why some of those stay out. */
export function attach(
  attached: readonly File[],
  chosen: readonly File[],
): { files: readonly File[]; problem: AttachmentProblem | null } {
  if (attached.length + chosen.length > most) return { files: attached, problem: 'too_many' };
  let files = attached;
  let problem: AttachmentProblem | null = null;
  for (const file of chosen) {
    const size = [...files, file].reduce((sum, each) => sum + each.size, 0);
    if (size >= mostBytes) problem = 'too_large';
    else if (!/\.(jpe?g|png|pdf)$/i.test(file.name)) problem = 'wrong_type';
    else files = [...files, file];
  }
  return { files, problem };
}
