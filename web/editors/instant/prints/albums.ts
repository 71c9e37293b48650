import type { CartItem } from '#web/api/records/cart';
import { albumName, partAlbums, withPaper } from '#web/document/prints/formats';
import { changedOption } from '#web/document/product-rules';
import type { Project } from '#web/document/project';
import type { NamedAlbum } from '#web/editors/shared/editor-kind';
import type { ProjectSession } from '#web/editors/shared/project-session';
import { PrintFormats } from './print-formats';

/** In the shop, each print format is a separate album. */

export const albumsOf = ({ editor, get, projectName }: ProjectSession): readonly NamedAlbum[] =>
  partAlbums(editor.project(), (format) => get(PrintFormats).contextOf(format)).map((album, index) => ({
    ...album,
    name: albumName(projectName(), album.context, !index),
  }));

/**
 * Gives the albums of all formats new codes. The shop could only copy a single album, which would lose its link to the
 * other formats.
 */
export function becomeCopy({ context, editor, saves }: ProjectSession): void {
  const codes = new Map<string, string>();
  const codeFor = (projectId: string): string => {
    const code = codes.get(projectId) ?? crypto.randomUUID();
    codes.set(projectId, code);
    return code;
  };
  // Undo steps may contain formats that are no longer in the project, so codes are created as needed.
  editor.amend((project) => ({
    ...project,
    packageIds: project.packageIds?.map((format) => ({ ...format, projectId: codeFor(format.projectId) })),
  }));
  const albumCode = editor.project().packageIds?.[0]?.projectId ?? '';
  saves.stored.clear();
  saves.stored.set(albumCode, { xml: '' });
  editor.replaceContext({ ...context(), albumCode });
}

export const onOrderedPaper = (
  { get }: ProjectSession,
  project: Project,
  lines: ReadonlyMap<string, CartItem>,
): Project =>
  (project.packageIds ?? []).reduce((next, { projectId, productCode, paper }) => {
    const papers = get(PrintFormats).known(productCode)?.papers ?? [];
    const chosen = changedOption(papers, paper, lines.get(projectId)?.paperCode);
    return chosen ? withPaper(next, productCode, chosen) : next;
  }, project);
