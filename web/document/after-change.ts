import { withMonthsOnTop } from './calendar/months-on-top';
import { differsOnlyIn, mapPages, withObjectsOf } from './changes';
import type { ProjectContext } from './context';
import { colourOfPicture, keepReadable } from './designs/readable-texts';
import { withTitleOnSpine } from './pages/cover-title';
import { moveIntoEditArea } from './pages/edit-area';
import { moveOffEndSheets } from './pages/end-sheets';
import { withPhotosBesideSigns } from './pages/signs';
import { fitSpineText } from './pages/spine';
import { fitCover } from './placement/fit-cover';
import { withHiddenBorders } from './placement/hidden-borders';
import { withHeadsOnPage } from './placement/zoom-to-faces';
import { followPhoto, photoOf } from './prints/prints';
import { productKind } from './product-traits';
import type { Box, Page, PageObject, Project, Text } from './project';
import { withCaptions } from './texts/captions';
import { withRoomRestored } from './texts/make-room';
import { roomForText, withBoxesInArea } from './texts/words-area';

export interface Surroundings extends ProjectContext {
  /**
   * Makes a new or changed text printable and fits it into its box or the area for words on its page. Missing where
   * texts can't be measured; an editor fits them later.
   */
  readonly fitText?: (text: Text, area: Box, former: PageObject | undefined) => Text;
  /** The customer has made the change on the page itself, for example by dragging, and has seen its result. */
  readonly isByHand?: boolean;
  /** The project before the customer's current step, if that consists of several changes, such as typed letters. */
  readonly begun?: Project;
}

/** A changed project on its way through the rules. */
interface Change {
  readonly project: Project;
  /** The project before the change. */
  readonly before: Project;
  readonly context: Surroundings;
  /** The ids of new pages that are copies of others. */
  readonly copies: ReadonlySet<string>;
}

/** A new or changed page of a project on its way through the rules. */
interface PageChange extends Pick<Change, 'project' | 'context'> {
  readonly page: Page;
  /** The page before the change. Missing if the page is new. */
  readonly former?: Page;
}

/** Something that holds after every change. */
export interface Rule {
  readonly name: string;
  /** Returns the given project unless the change requires a correction. */
  readonly run: (change: Change) => Project;
}

/** The ids of new pages that are copies of others. */
function copiesIn(project: Project, before: Project): ReadonlySet<string> {
  const known = new Set(before.pages.map(({ id }) => id));
  const added = project.pages.filter(({ id }) => !known.has(id));
  const originals = new Set(added.length ? before.pages.map(contentOf) : []);
  return new Set(added.filter((page) => originals.has(contentOf(page))).map(({ id }) => id));
}

/** The content of a page as a string, equal for identical pages. */
const contentOf = ({ width, height, objects }: Page): string =>
  JSON.stringify([width, height, objects], (key, value: unknown) => (key === 'elementId' ? undefined : value));

/** A rule for new and changed pages. Copies are skipped, so that they stay like the original. */
const pageRule = (name: string, run: (change: PageChange) => Page): Rule => ({
  name,
  run: ({ project, before, context, copies }) =>
    mapPages(project, (page, index) => {
      // Most pages are unchanged and in the same place.
      if (page === before.pages[index] || copies.has(page.id)) return page;
      const former = before.pages.find(({ id }) => id === page.id);
      return page === former ? page : run({ page, former, project, context });
    }),
});

/** Everything that determines the size of a book's cover and the text on its spine. */
function bodyOf({ pages, cover }: Project): string {
  const page = pages.find(({ kind }) => kind === 'cover');
  return [pages.length, cover, page?.width, page?.height].join();
}

/** Fits new and changed texts. Texts that were only moved keep their stored size. */
export function withFittedTexts({ page, former, project, context }: PageChange): Page {
  const { fitText, product } = context;
  if (!fitText) return page;
  const known = new Map(former?.objects.map((object) => [object.elementId, object]));
  return withObjectsOf(
    page,
    page.objects.map((object) => {
      const was = known.get(object.elementId);
      if (object.elementType !== 'text' || object === was) return object;
      if (was && differsOnlyIn(['left', 'top', 'angle'], was, object)) return object;
      return fitText(object, roomForText(object, page, project, product), was);
    }),
  );
}

/** Removes photo prints that have lost their photo. One page always stays, to take the next photo. */
function withPhotosOnly({ project, context }: Change): Project {
  if (productKind(context.product.preview) !== 'PRINT') return project;
  const pages = project.pages.filter((page) => photoOf(page)?.currentImageName);
  if (pages.length === project.pages.length) return project;
  return { ...project, pages: pages.length ? pages : project.pages.slice(0, 1) };
}

function withRemovedPhotos({ project, before }: Change): Project {
  if (project.photos === before.photos) return project;
  const there = new Set(project.photos);
  const known = new Set([...(before.removedPhotos ?? []), ...before.photos]);
  return { ...project, removedPhotos: [...known].filter((image) => !there.has(image)) };
}

/** The rules that hold after every change, whichever tool made it. Each rule sees the result of those above it. */
export const rules: readonly Rule[] = [
  {
    // Must come first: all rules for pages need the final size of the cover.
    name: 'The cover and the text on its spine fit the number of pages.',
    run: ({ project, before, context }) =>
      bodyOf(project) === bodyOf(before)
        ? project
        : fitSpineText(fitCover(project, context.product, before.cover), context),
  },
  {
    name: 'The spine repeats a corrected title.',
    run: ({ project, before, context }) => withTitleOnSpine(project, context.begun ?? before),
  },
  { name: 'The project remembers which photos were removed from it.', run: withRemovedPhotos },
  { name: 'Each photo print has a photo.', run: withPhotosOnly },
  pageRule('The paper of a print has the shape of its photo.', ({ page, former, context: { product } }) =>
    productKind(product.preview) === 'PRINT' ? followPhoto(page, former, product) : page,
  ),
  pageRule('Drawn months are above everything else.', ({ page, project }) =>
    project.calendar?.look ? withMonthsOnTop(page) : page,
  ),
  pageRule('Photos get their room back from a removed text.', ({ page, former }) => withRoomRestored(page, former)),
  // Must come after the rules that resize photos.
  pageRule('Captions follow their photos.', ({ page, former, project, context }) =>
    withCaptions(page, former, context, project),
  ),
  // Must come after the captions have moved.
  pageRule('New headings and captions are where words are readable.', ({ page, former, project, context }) =>
    withBoxesInArea(page, former, context, project),
  ),
  // Must come after the rules that resize the boxes of texts.
  pageRule('Texts fit into their boxes.', withFittedTexts),
  {
    // Must come after the texts are fitted, because a text may grow onto the end sheet.
    name: 'Nothing new is on an end sheet.',
    run: ({ project, before, context }) => moveOffEndSheets(project, before, context.product),
  },
  {
    name: 'New objects are visible in the window of the cover.',
    run: ({ project, before, context }) => moveIntoEditArea(project, before, context.product),
  },
  pageRule("The maker's logo lies on a photo or beside it.", ({ page, former, project, context }) =>
    context.isByHand ? page : withPhotosBesideSigns(page, former, project, context.product),
  ),
  // Must come after the rules that resize photos.
  pageRule('Heads are visible in new photos.', ({ page, former, project, context }) =>
    context.isByHand ? page : withHeadsOnPage(page, former, context, project),
  ),
  // Must come after the rules that resize and move photos, because only photos that fill their page lose a border.
  pageRule('Borders at the edge of a page are visible.', ({ page, project, context: { product, form } }) =>
    withHiddenBorders(page, { project, product, form }),
  ),
  // Must come after the rules that move texts and photos, because it compares a text with what is behind it.
  pageRule('Texts contrast with what is behind them.', ({ page, former, context }) =>
    keepReadable(page, former, colourOfPicture(context)),
  ),
];

/** Runs all rules on a changed project, so that no tool has to. */
export function applyRules(project: Project, before: Project, context: Surroundings): Project {
  if (project === before) return project;
  const copies = copiesIn(project, before);
  return rules.reduce((done, { run }) => run({ project: done, before, context, copies }), project);
}
