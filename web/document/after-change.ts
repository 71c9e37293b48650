import { withMonthsOnTop } from './calendar/months-on-top';
import { mapPages, withObjectsOf } from './changes';
import type { ProjectContext } from './context';
import { colourOfPicture, keepReadable } from './designs/readable-texts';
import { intoEditArea } from './pages/edit-area';
import { offEndSheets } from './pages/end-sheets';
import { fitSpineText } from './pages/spine';
import { fitCover } from './placement/fit-cover';
import { withHiddenBorders } from './placement/hidden-borders';
import { withHeadsOnPage } from './placement/zoom-to-faces';
import { followPhoto, photoOf } from './prints/prints';
import { bleedOf } from './product-rules';
import { productKind } from './product-traits';
import type { Page, PageObject, Project, Text } from './project';
import { withRoomBack } from './texts/make-room';
import { withCaptions, withSeenCaptions } from './texts/text-roles';

interface Surroundings extends ProjectContext {
  /** The text as large as its lines need. Missing where nothing can be measured: an editor does it later. */
  readonly fitText?: (text: Text) => Text;
}

/** Answers the project that it was given unless something has to follow from what changed. */
type Rule = (project: Project, before: Project, context: Surroundings) => Project;

const fingerprints = new WeakMap<Page, string>();

/** A text that pages have in common when they are alike: so a copy is told from a new page. */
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

/** A rule for each page that has changed, or has come. A copy stays as the customer has made the page that it is like. */
const forPages =
  (rule: (page: Page, former: Page | undefined, context: Surroundings, project: Project) => Page): Rule =>
  (project, before, context) =>
    mapPages(project, (page, index) => {
      // Nearly all pages are what and where they were.
      if (page === before.pages[index]) return page;
      const known = before.pages.find(({ id }) => id === page.id);
      const isCopy = !known && before.pages.some((each) => fingerprintOf(each) === fingerprintOf(page));
      return page === known || isCopy ? page : rule(page, known, context, project);
    });

/** What the size of a book's cover and the text on its spine hang on. */
function bodyOf({ pages, cover }: Project): string {
  const page = pages.find(({ kind }) => kind === 'cover');
  return [pages.length, cover, page?.width, page?.height].join();
}

/** Measures texts that have come or changed. Those that only lie elsewhere keep the size they were stored with. */
function withMeasuredTexts(page: Page, former: Page | undefined, { fitText }: Surroundings): Page {
  if (!fitText) return page;
  const known = new Map(former?.objects.map((object) => [object.elementId, object]));
  return withObjectsOf(
    page,
    page.objects.map((object) =>
      object.elementType === 'text' && !isOnlyMoved(object, known.get(object.elementId)) ? fitText(object) : object,
    ),
  );
}

function isOnlyMoved(text: Text, former: PageObject | undefined): boolean {
  const { left, top, angle } = text;
  return text === former || JSON.stringify({ ...former, left, top, angle }) === JSON.stringify(text);
}

/** A photo print goes with its photo. The last page stays, and waits for another one. */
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

/** What holds after every change, whoever made it. Each rule sees what those above it have done. */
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
  forPages((page, _, { product }, project) => withSeenCaptions(page, bleedOf(page, project, product))),
  forPages(withRoomBack),
  forPages(withMeasuredTexts),
  (project, before, { product }) => offEndSheets(project, before, product),
  (project, before, { product }) => intoEditArea(project, before, product),
];

/** The project after a change with all that follows from it, so that no tool can forget it. */
export const completed: Rule = (project, before, context) =>
  project === before ? project : rules.reduce((done, rule) => rule(done, before, context), project);
