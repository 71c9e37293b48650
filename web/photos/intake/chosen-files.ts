/** What systems keep for themselves in every folder. */
const hidden = /^(\.|thumbs\.db$|desktop\.ini$)/i;

/** The files of a chosen folder itself, without those of folders in it. */
export const filesOfFolder = (files: readonly File[]): readonly File[] =>
  byName(files.filter(({ webkitRelativePath: path }) => path.split('/').length === 2));

const byName = (files: readonly File[]): readonly File[] =>
  files
    .filter(({ name }) => !hidden.test(name))
    .toSorted((one, other) => one.name.localeCompare(other.name, undefined, { numeric: true }));

/** What was dropped. A folder gives the files that lie directly in it. Must be asked while the drop is being told. */
export function droppedFiles({ items, files }: DataTransfer): Promise<readonly File[]> {
  const all = [...files];
  const dropped = [...items].map(async (item) => {
    const entry = item.webkitGetAsEntry();
    return entry?.isDirectory ? filesIn(entry as FileSystemDirectoryEntry) : [item.getAsFile() ?? []].flat();
  });
  // A folder that can't be read is named with what else couldn't.
  return Promise.all(dropped).then(
    (parts) => parts.flat(),
    () => all,
  );
}

async function filesIn(folder: FileSystemDirectoryEntry): Promise<readonly File[]> {
  const reader = folder.createReader();
  const entries: FileSystemEntry[] = [];
  // It answers some at a time, and none at the end.
  for (let some; (some = await new Promise<FileSystemEntry[]>((...answer) => reader.readEntries(...answer))).length;)
    entries.push(...some);
  const files = entries.filter(({ isFile }) => isFile) as FileSystemFileEntry[];
  return byName(await Promise.all(files.map((file) => new Promise<File>((...answer) => file.file(...answer)))));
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
