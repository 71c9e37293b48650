import type { IdeaPageRecord, Theme } from '#web/api/records/themes';
import type { StepName } from '#web/canvas/step-name';
import { loadFaces } from '#web/canvas/texts/faces';
import { mapPages, photoOn, withPage } from '#web/document/changes';
import { applyDesign, applyTheme, applyToAll, suitsPage } from '#web/document/designs/apply-design';
import { type Design, readDesign, readDesigns } from '#web/document/designs/read-design';
import { colourOfPicture, withReadableTexts } from '#web/document/designs/readable-texts';
import { blankTheme } from '#web/document/designs/theme-list';
import { fittingVariant } from '#web/document/placement/shape-variants';
import { productKind } from '#web/document/product-traits';
import { isFilled, type Page, type Project } from '#web/document/project';
import { isWritten } from '#web/document/texts/is-printed';
import { lookAtOrnaments } from '#web/photos/pictures/ornament-colours';
import { withPhotosOf } from '#web/projects/photos-of-designs';
import { withNewPlacesFilled } from '../auto-design/fill-in-order';
import { occupy } from '../occupy';
import { mayChangeOthers } from '../pages/asked-changes';
import type { ProjectSession } from '../project-session';
import type { DesignStore } from './design-store';
import { missingPictures } from './put-resource';

/**
 * Applies a theme to all pages as one step, or only the design that was `chosen` from it. Designs whose pictures can't
 * be loaded are left out and reported. Pages without a design then stay as they are.
 */
export async function putTheme(
  session: ProjectSession,
  store: DesignStore,
  { id }: Pick<Theme, 'id'>,
  chosen?: IdeaPageRecord,
): Promise<boolean> {
  const records = chosen ? [chosen] : ((await store.suitableDesignsOf(id)) ?? []);
  const { product, toasts } = session;
  const designs = chosen ? [readDesign(chosen) ?? []].flat() : readDesigns(records);
  if (!designs.some(({ isForCover }) => !isForCover)) {
    toasts.info('toaster.no_theme_id_pages');
    return false;
  }
  const there = await whole(session, designs, records);
  if (!there.length) return false;
  const colours = await store.coloursFor(id);
  return commit(session, 'theme_apply', (project) => {
    const worn = withNewPlacesFilled(applyTheme(project, id, there, product()), project, session);
    return mapPages(worn, (page, index) => withReadableTexts(page, colours, project.pages[index]));
  });
}

/** Removes everything that themes have added to the pages. Photos and texts stay. */
export async function takeThemeOff(session: ProjectSession): Promise<void> {
  const colours = colourOfPicture(session.context());
  await commit(session, 'theme_apply', (project) =>
    mapPages(applyTheme(project, blankTheme, [], session.product()), (page) => withReadableTexts(page, colours)),
  );
}

/** Offers a theme's designs and resources. The pages stay as they are. */
export function chooseTheme({ editor }: ProjectSession, { id }: Pick<Theme, 'id'>): void {
  editor.change('theme_choose', (project) => ({ ...project, design: { ...project.design, themeId: id } }));
}

/** Whether the customer has put photos or words on a page. Sample words belong to its design. */
const isBegun = ({ objects }: Page): boolean =>
  objects.some((object) => (object.elementType === 'text' ? isWritten(object) : !!photoOn(object)));

/** Gives a page another design. Cards and wall pictures have one design for all their pages. */
export async function putDesign(
  session: ProjectSession,
  store: DesignStore,
  record: IdeaPageRecord,
  pageId: string = session.view.page(),
  step?: object,
): Promise<boolean> {
  const { editor, product, toasts } = session;
  const page = editor.project().pages.find(({ id }) => id === pageId);
  const design = readDesign(record);
  if (!page) toasts.info('toaster.select_canvas');
  else if (!design) toasts.error('web.resource_missing', { value1: record.title });
  else if (!suitsPage(design, page)) toasts.info('toaster.design_type_not_matched');
  if (!page || !design || !suitsPage(design, page)) return false;
  const [dressed] = await whole(session, [design], [record]);
  if (!dressed) return false;

  const photos = page.objects.filter(isFilled).length;
  const places = design.sheets.flatMap(({ elements }) => elements.filter(({ type }) => type === 'image')).length;
  const colours = await store.coloursFor(store.themeId());
  const isForAll = productKind(product().preview) === 'INPAGE';
  const begun = isForAll && !step ? editor.project().pages.filter(isBegun) : [];
  const isWanted = await mayChangeOthers(
    session,
    begun.map(({ id }) => id),
  );
  if (!isWanted) return false;
  // Customers may change everything on pages that they have designed themselves.
  const isFree = record.isOwner && !store.isDesigner();
  const next = (project: Project): Project => {
    const designed = isForAll
      ? applyToAll(project, dressed, product())
      : withPage(project, pageId, (each) => applyDesign({ project, page: each, product: product() }, dressed));
    return mapPages(designed, (each, index) => {
      if (!isForAll && each.id !== pageId) return each;
      const page = withReadableTexts(each, colours, project.pages[index]);
      return isFree ? { ...page, idPageId: undefined } : page;
    });
  };
  if (!(await commit(session, 'apply_design', next, step))) return false;
  if (!isForAll && design.hasHolders && photos && photos !== places)
    toasts.info('web.design_places', { value1: places, value2: photos });
  return true;
}

/**
 * Replaces the design after a product was rotated, as part of the same `step`. Chooses a design of the same colour for
 * the new format, preferably one with the same title.
 */
export async function putTurnedDesign(session: ProjectSession, store: DesignStore, step: object): Promise<void> {
  const [page] = session.editor.project().pages;
  const worn = store.designs().find(({ ID }) => ID === page?.idPageId);
  // Without a colour, there is no way to find the matching design.
  if (!worn?.color) return;
  const alike = store.library().filter(({ ID, color }) => ID !== worn.ID && color === worn.color);
  const other = alike.find(({ title }) => title === worn.title) ?? alike[0];
  if (other) await putDesign(session, store, other, page!.id, step);
}

/** The designs whose pictures can be loaded. Adds the photos of these designs to the project. */
async function whole(
  session: ProjectSession,
  designs: readonly Design[],
  records: readonly IdeaPageRecord[],
): Promise<readonly Design[]> {
  const there = await withPhotosOf(session.shop, session.photos, await withPictures(session, designs, records));
  session.editor.amend(there.addPhotos);
  return there.designs;
}

/** The designs whose pictures can all be loaded. Reports the others in a single message. */
async function withPictures(
  session: ProjectSession,
  designs: readonly Design[],
  records: readonly IdeaPageRecord[],
): Promise<readonly Design[]> {
  const picturesOf = ({ sheets }: Design) =>
    sheets.flatMap(({ elements }) =>
      elements.flatMap(({ type, src, mask, w: width, h: height }) => {
        if (type === 'text' || (type === 'image' && !mask)) return [];
        const name = type === 'image' ? fittingVariant(mask!, { width, height }) : src;
        return { kind: type === 'background' ? type : 'ornament', name } as const;
      }),
    );
  const missing = new Set(await missingPictures(session, designs.flatMap(picturesOf)));
  const there = designs.filter((design) => picturesOf(design).every(({ name }) => !missing.has(name)));
  const names = designs
    .filter((design) => !there.includes(design))
    .map(({ id }) => records.find(({ ID }) => ID === id)?.title ?? id);
  if (names.length) session.toasts.error('web.resource_missing', { value1: names.join(', ') });
  return there;
}

/** Loads the fonts that are needed to measure texts, then makes the change. Returns whether the change was made. */
async function commit(
  session: ProjectSession,
  name: StepName,
  next: (project: Project) => Project,
  step?: object,
): Promise<boolean> {
  const { editor, toasts } = session;
  const isDone = await occupy(session, 'designing', async () => {
    editor.settle();
    const objects = next(editor.project()).pages.flatMap((page) => page.objects);
    await Promise.all([loadFaces(objects), lookAtOrnaments(session.pictures, objects)]);
    editor.change(name, next, step);
    return true;
  });
  if (!isDone) toasts.info('toaster.loading-pages');
  return !!isDone;
}
