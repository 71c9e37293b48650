/** Returns the chosen files and resets the input, so that the same files can be chosen again. */
export function takeFiles(chooser: HTMLInputElement): readonly File[] {
  const files = [...(chooser.files ?? [])];
  chooser.value = '';
  return files;
}

/** Files and folders that operating systems create themselves: hidden files, thumbnails and deleted files. */
const hidden = /^(\.|\$|thumbs\.db$|desktop\.ini$|__macosx$|@eadir$)/i;

/** Returns the files of a chosen folder and its subfolders in natural order, without those of the system. */
export const filesOfFolder = (files: readonly File[]): readonly File[] =>
  files
    .filter(
      ({ webkitRelativePath: path }) =>
        !path
          .split('/')
          .slice(1)
          .some((name) => hidden.test(name)),
    )
    .toSorted((one, other) => inOrder(one.webkitRelativePath, other.webkitRelativePath));

const inOrder = (one: string, other: string): number => one.localeCompare(other, undefined, { numeric: true });

/**
 * Returns the dropped files, including those in dropped folders and their subfolders. Must be called synchronously in
 * the drop event.
 */
export async function droppedFiles({ items }: DataTransfer): Promise<readonly File[]> {
  const dropped = [...items].map(async (item) => {
    const entry = item.webkitGetAsEntry();
    return entry?.isDirectory ? filesIn(entry as FileSystemDirectoryEntry) : [item.getAsFile() ?? []].flat();
  });
  return (await Promise.all(dropped)).flat();
}

/**
 * Returns all files in a folder. An unreadable entry becomes an empty file, so that it is reported by name and doesn't
 * keep the others out.
 */
const filesIn = (folder: FileSystemDirectoryEntry): Promise<readonly File[]> =>
  readFolder(folder).catch(() => [new File([], folder.name)]);

async function readFolder(folder: FileSystemDirectoryEntry): Promise<readonly File[]> {
  const reader = folder.createReader();
  const entries: FileSystemEntry[] = [];
  // `readEntries` returns the entries in batches, and an empty batch at the end.
  for (let some; (some = await new Promise<FileSystemEntry[]>((...answer) => reader.readEntries(...answer))).length;)
    entries.push(...some);
  const shown = entries
    .filter(({ name }) => !hidden.test(name))
    .toSorted((one, other) => inOrder(one.name, other.name));
  const files = shown.map((entry) =>
    entry.isDirectory
      ? filesIn(entry as FileSystemDirectoryEntry)
      : new Promise<File>((...answer) => (entry as FileSystemFileEntry).file(...answer)).catch(
          () => new File([], entry.name),
        ),
  );
  return (await Promise.all(files)).flat();
}

/** Returns pasted pictures, such as screenshots, and names those that have no file name. */
export function pastedPictures({ items }: DataTransfer): readonly File[] {
  const now = Date.now();
  return [...items].flatMap((item, index) => {
    const file = item.kind === 'file' && item.type.startsWith('image/') && item.getAsFile();
    if (!file) return [];
    const ending = /^image\/([^+]+)/.exec(item.type)?.[1] ?? 'png';
    const name = file.name.includes('.') ? file.name : `pasted-${now}-${index}.${ending}`;
    return new File([file], name, { type: item.type });
  });
}
