import type { ProjectContext } from '#web/document/context';
import { joinAlbums } from '#web/document/prints/formats';
import { optionOf } from '#web/document/product-rules';
import type { Project } from '#web/document/project';
import type { ProjectSession } from '#web/editors/shared/project-session';
import { askForFormat, type ProjectAnswers } from '#web/projects/ask-for-project';
import { tellGoneFormat } from '#web/projects/open-albums';
import { openProject, type OpenProject } from '#web/projects/open-project';
import { takeProjectOver } from '#web/projects/save-project';
import { NewPrints } from './new-prints';
import { PrintFormats } from './print-formats';

/**
 * Joins the albums of all formats into one project. If an album can't be read, the project doesn't open, because the
 * next save would lose that album.
 */
export async function openFormats(
  session: ProjectSession,
  opened: OpenProject,
  answers: ProjectAnswers,
): Promise<OpenProject | undefined> {
  const { albumCode } = opened.context;
  const inDocument = opened.project.packageIds ?? [];
  const related = (
    answers.record?.relatedAlbumID ??
    inDocument.map(({ projectId, productCode }) => ({ AlbumId: projectId, productCode, isDeleted: 'No' }))
  ).filter(({ AlbumId, isDeleted }) => isDeleted === 'No' && AlbumId !== albumCode);
  const others = await Promise.all(related.map((each) => openFormat(session, each)));
  if (others.includes('unanswered')) {
    session.toasts.error('se.prints.not_loaded');
    return undefined;
  }
  const albums = [opened, ...others.filter((album) => typeof album === 'object')];
  // The component may have shown another project before.
  session.get(NewPrints).settle(opened.isNew ? [] : albums.flatMap(({ project }) => project.photos));
  session.get(PrintFormats).know(...albums.map(({ context }) => context.product));
  // The project's code is that of its first format, whichever format the address named.
  const there = new Set([albumCode, ...related.map(({ AlbumId }) => AlbumId)]);
  const isThere = ({ projectId }: { readonly projectId: string }) => there.has(projectId);
  const code = inDocument.find(isThere)?.projectId;
  const first = albums.find(({ context }) => context.albumCode === code) ?? opened;
  session.uploads.follow(first.context.albumCode, session.photos);
  const project = joinAlbums(withoutBlank(first), albums.filter((album) => album !== first).map(withoutBlank));
  return {
    ...first,
    project: { ...project, packageIds: project.packageIds?.filter(isThere) },
    isConverted: albums.some(({ isConverted }) => isConverted),
    newOptions: albums.flatMap((album) => [...(album.newOptions ?? []), ...newPaper(album, project)]),
  };
}

/** The paper of prints whose format has joined another one, if they had a different paper. */
function newPaper({ project, context: { product } }: OpenProject, { packageIds }: Project): readonly string[] {
  const format = packageIds?.find(({ productCode }) => productCode === product.productCode);
  const paper = optionOf(product.papers, format?.paper);
  return paper && paper !== optionOf(product.papers, project.paper) ? [paper.name] : [];
}

/**
 * Opens the album of a format. If the format is no longer sold, tells the customer and leaves the album unchanged in
 * the shop.
 */
async function openFormat(
  { photos, saves, shop, toasts }: ProjectSession,
  { AlbumId: albumCode, productCode }: { AlbumId: string; productCode: string },
) {
  const answers = await askForFormat(shop, { albumCode, productCode });
  if (answers === 'no-product') {
    void tellGoneFormat(shop, toasts, { albumCode, productCode });
    return 'gone';
  }
  const album = typeof answers === 'object' && (await openProject(shop, answers, { photos, newText: '' }));
  if (!album) return 'unanswered';
  void takeProjectOver(shop, albumCode);
  saves.stored.set(albumCode, { xml: answers.xml });
  return album;
}

/** Removes the blank pages with which the product of a new project starts, because every print needs a photo. */
function withoutBlank({ project, context, isNew }: OpenProject): { project: Project; context: ProjectContext } {
  return { project: isNew ? { ...project, pages: [] } : project, context };
}
