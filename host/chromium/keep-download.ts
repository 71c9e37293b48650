/*
 * Tries the suggested name first and then rising numbers, until a copy succeeds.
 */
import { constants } from 'node:fs';
import { copyFile, mkdir } from 'node:fs/promises';
import { join, parse } from 'node:path';
import type { Download } from 'playwright';

/** Copies a download into a folder. If the name is taken, adds a number: "prices (1).pdf". */
export async function keepDownload(
  download: Pick<Download, 'path' | 'suggestedFilename'>,
  folder: string,
): Promise<void> {
  const file = await download.path();
  await mkdir(folder, { recursive: true });
  const { name, ext } = parse(download.suggestedFilename());
  const place = (count: number): string => join(folder, `${name}${count ? ` (${count})` : ''}${ext}`);
  // `COPYFILE_EXCL` makes the copy itself fail if the name exists. Checking beforehand would leave
  // a gap in which a parallel call could take the name.
  const isKept = (count: number): Promise<boolean> =>
    copyFile(file, place(count), constants.COPYFILE_EXCL).then(
      () => true,
      (error: NodeJS.ErrnoException) => {
        // Other errors must end the loop, because a higher number wouldn't help against a full
        // disk.
        if (error.code === 'EEXIST') return false;
        throw error;
      },
    );
  for (let count = 0; !(await isKept(count));) count++;
}
