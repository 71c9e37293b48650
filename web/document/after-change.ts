import { withMonthsOnTop } from './calendar/months-on-top';
import { mapPages, withObjectsOf } from './changes';
import type { ProjectContext } from './context';
import { colourOfPicture, keepReadable } from './designs/readable-texts';
import { moveIntoEditArea } from './pages/edit-area';
import { moveOffEndSheets } from './pages/end-sheets';
import { fitSpineText } from './pages/spine';
import { fitCover } from './placement/fit-cover';
import { withHiddenBorders } from './placement/hidden-borders';
import { withHeadsOnPage } from './placement/zoom-to-faces';
import { followPhoto, photoOf } from './prints/prints';
import { productKind } from './product-traits';
import type { Box, Page, PageObject, Project, Text } from './project';
import { withRoomRestored } from './texts/make-room';
import { withCaptions } from './texts/text-roles';
import { withBoxesInArea, wordsAreaAround } from './texts/words-area';

export interface Surroundings extends ProjectContext {
  /**
   * Makes a new or changed text printable and fits it into its box or the area for words on its page. Missing where
   * texts can't be measured; an editor fits them later.
   */
  readonly fitText?: (text: Text, area: Box, former: PageObject | undefined) => Text;
}

/** Returns the given project unless the change requires a correction. */
type Rule = (project: Project, before: Project, context: Surroundings) => Project;

const fingerprints = new WeakMap<Page, string>();

/** The content of a page as a string, equal for identical pages. It tells a copied page from a new one. */
function fingerprintOf(page: Page): string {
  const known = fingerprints.get(page);
  if (known !== undefined) return known;
  const { width, height, objects } = page;
  const fingerprint = JSON.stringify([width, height, objects], (key, value: unknown) =>
    key === 'elementId' ? undefined : value,
  );
  fingerprints.set(page, fingerprint);
  return fingerprint;
}

/** Applies a rule to new and changed pages. Copies are skipped, so that they stay like the original. */
const forPages =
  (rule: (page: Page, former: Page | undefined, context: Surroundings, project: Project) => Page): Rule =>
  (project, before, context) =>
    mapPages(project, (page, index) => {
      // Most pages are unchanged and in the same place.
      if (page === before.pages[index]) return page;
      const known = before.pages.find(({ id }) => id === page.id);
      const isCopy = !known && before.pages.some((each) => fingerprintOf(each) === fingerprintOf(page));
      return page === known || isCopy ? page : rule(page, known, context, project);
    });

/** Everything that determines the size of a book's cover and the text on its spine. */
function bodyOf({ pages, cover }: Project): string {
  const page = pages.find(({ kind }) => kind === 'cover');
  return [pages.length, cover, page?.width, page?.height].join();
}

/** Fits new and changed texts. Texts that were only moved keep their stored size. */
export function withFittedTexts(page: Page, former: Page | undefined, context: Surroundings, project: Project): Page {
  const { fitText, product } = context;
  if (!fitText) return page;
  const known = new Map(former?.objects.map((object) => [object.elementId, object]));
  return withObjectsOf(
    page,
    page.objects.map((object) => {
      const was = known.get(object.elementId);
      if (object.elementType !== 'text' || isOnlyMoved(object, was)) return object;
      return fitText(object, wordsAreaAround(object, page, project, product), was);
    }),
  );
}

function isOnlyMoved(text: Text, former: PageObject | undefined): boolean {
  const { left, top, angle } = text;
  return text === former || JSON.stringify({ ...former, left, top, angle }) === JSON.stringify(text);
}

/** Removes photo prints that have lost their photo. One page always stays, to take the next photo. */
function withPhotosOnly(project: Project, _before: Project, { product }: ProjectContext): Project {
  if (productKind(product.preview) !== 'PRINT') return project;
  const pages = project.pages.filter((page) => photoOf(page)?.currentImageName);
  if (pages.length === project.pages.length) return project;
  return { ...project, pages: pages.length ? pages : project.pages.slice(0, 1) };
}

function withRemovedPhotos(project: Project, before: Project): Project {
  if (project.photos === before.photos) return project;
  const there = new Set(project.photos);
  const known = new Set([...(before.removedPhotos ?? []), ...before.photos]);
  return { ...project, removedPhotos: [...known].filter((image) => !there.has(image)) };
}

/** The rules that hold after every change, whichever tool made it. Each rule sees the result of those above it. */
const rules: readonly Rule[] = [
  (project, before, context) =>
    bodyOf(project) === bodyOf(before)
      ? project
      : fitSpineText(fitCover(project, context.product, before.cover), context),
  withRemovedPhotos,
  withPhotosOnly,
  forPages((page, former, { product }) =>
    productKind(product.preview) === 'PRINT' ? followPhoto(page, former, product) : page,
  ),
  forPages((page, _, __, { calendar }) => (calendar?.look ? withMonthsOnTop(page) : page)),
  forPages((page, former, context) => keepReadable(page, former, colourOfPicture(context))),
  forPages(withHeadsOnPage),
  forPages((page, _, { product, form }, project) => withHiddenBorders(page, { project, product, form })),
  forPages(withCaptions),
  forPages(withBoxesInArea),
  forPages(withRoomRestored),
  forPages(withFittedTexts),
  (project, before, { product }) => moveOffEndSheets(project, before, product),
  (project, before, { product }) => moveIntoEditArea(project, before, product),
];

/** Runs all rules on a changed project, so that no tool has to. */
export const applyRules: Rule = (project, before, context) =>
  project === before ? project : rules.reduce((done, rule) => rule(done, before, context), project);
