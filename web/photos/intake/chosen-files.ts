/** What was chosen. The field forgets it, so that the same files can be chosen again. */
export function takeFiles(chooser: HTMLInputElement): readonly File[] {
  const files = [...(chooser.files ?? [])];
  chooser.value = '';
  return files;
}

/** What systems keep for themselves among files: lists, small pictures, and what was thrown away. */
const hidden = /^(\.|\$|thumbs\.db$|desktop\.ini$|__macosx$|@eadir$)/i;

/** The files of a chosen folder and of those in it, in the order in which they lie there. */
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

/** What was dropped. A folder gives its files and those of the folders in it. Must be asked while the drop is being told. */
export async function droppedFiles({ items }: DataTransfer): Promise<readonly File[]> {
  const dropped = [...items].map(async (item) => {
    const entry = item.webkitGetAsEntry();
    return entry?.isDirectory ? filesIn(entry as FileSystemDirectoryEntry) : [item.getAsFile() ?? []].flat();
  });
  return (await Promise.all(dropped)).flat();
}

/** All that is in a folder. What can't be read keeps nothing else out: it stands there empty, to be named. */
const filesIn = (folder: FileSystemDirectoryEntry): Promise<readonly File[]> =>
  readFolder(folder).catch(() => [new File([], folder.name)]);

async function readFolder(folder: FileSystemDirectoryEntry): Promise<readonly File[]> {
  const reader = folder.createReader();
  const entries: FileSystemEntry[] = [];
  // The folder answers some entries at a time, and none at the end.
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

/** Pictures that are pasted, as screenshots are, which have no names of their own. */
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
