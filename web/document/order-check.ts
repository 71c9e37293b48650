import { crowdedEntries } from './calendar/drawn/crowded-days';
import { partOfCard } from './card-pages';
import { photoOn } from './changes';
import type { ProjectContext } from './context';
import { type PageSide, sidesOf } from './layout/sides';
import { gridMonths, isSameMonth } from './months';
import { isUnderSign, signsOn } from './pages/signs';
import { spineOf } from './pages/spine';
import { isBlurred } from './photo-analysis';
import { isLost } from './photo-record';
import { boundsOf } from './placement/bounds';
import { printQuality, storedSize } from './placement/resolution';
import { bleedOf, isForWall } from './product-rules';
import { productKind, traitsOf } from './product-traits';
import { type Box, type ElementType, type Page, type PageObject, type Project, SPINE_TEXT, type Text } from './project';
import { isPrinted } from './texts/is-printed';
import { wordsIn } from './texts/make-room';
import { textRoleOf } from './texts/text-roles';

export type OrderCheckCase =
  | 'lowResolution'
  /** Good enough to print, but not ideal. The customer isn't asked about it before ordering. */
  | 'limitedResolution'
  /** A blurred photo on a wall picture, which is large enough to show it. */
  | 'blurred'
  | 'emptyPhotoContainer'
  | 'textCutOff'
  | 'throughSpineTxt'
  | 'missingCharacters'
  /** A text that the maker's logo is printed over. */
  | 'underSign'
  /** A placeholder that the customer hasn't replaced. It is visible in the editor, but isn't printed. */
  | 'blankTxt'
  /** A month with more entries on a day than can be printed legibly. */
  | 'crowdedDay'
  /** A blank page, or a blank side of a spread. The issue has no `elementId`. */
  | 'emptyPage';

export interface OrderCheckIssue {
  readonly case: OrderCheckCase;
  readonly elementId?: string;
  readonly elementType?: ElementType;
  readonly name?: string;
  /** The blank side of a spread whose other side has content. */
  readonly side?: PageSide;
}

export interface PageIssues {
  readonly pageId: string;
  readonly objects: readonly OrderCheckIssue[];
}

/** What the customer should check before ordering, page by page. None of it prevents a save. */
export const checkOrder = (project: Project, context: ProjectContext): readonly PageIssues[] =>
  project.pages
    .map((page) => ({ pageId: page.id, objects: checkBlankPageForOrder(page, project, context) }))
    .filter(({ objects }) => objects.length);

const issuesOf = (issues: readonly PageIssues[], isMeant: (name: OrderCheckCase) => boolean): readonly PageIssues[] =>
  issues
    .map((page) => ({ ...page, objects: page.objects.filter((issue) => isMeant(issue.case)) }))
    .filter(({ objects }) => objects.length);

/** The issues that the customer is asked about before ordering. */
export const issuesToConfirm = (issues: readonly PageIssues[]): readonly PageIssues[] =>
  issuesOf(issues, (name) => name !== 'limitedResolution');

/** The issues for the simple editor: unfinished work, and flaws that only show on the page or on a wall. */
export const unfinished = (project: Project, context: ProjectContext): readonly PageIssues[] =>
  issuesOf(checkOrder(project, context), (name) => isUnfinished.includes(name));

const isUnfinished: readonly OrderCheckCase[] = [
  'emptyPage',
  'emptyPhotoContainer',
  'blankTxt',
  'crowdedDay',
  'underSign',
  'blurred',
];

function checkBlankPageForOrder(page: Page, project: Project, context: ProjectContext): readonly OrderCheckIssue[] {
  const fold = foldOf(page, project, context);
  const bleed = bleedOf(page, project, context.product);
  const signs = signsOn(page, project, context.product);
  const issues: OrderCheckIssue[] = page.objects.flatMap((object): readonly OrderCheckIssue[] => {
    const found = casesOf(object, page, { bleed, fold, signs }, context);
    return found.map((name) => ({
      case: name,
      elementId: object.elementId,
      elementType: object.elementType,
      name: object.name,
    }));
  });
  const months = gridMonths(project);
  const crowded = crowdedEntries(project, context);
  const isCrowded = ({ elementId }: PageObject) => {
    const month = months.get(elementId);
    return !!month && crowded.some(({ entry }) => isSameMonth(entry, month));
  };
  const { elementId } = page.objects.find(isCrowded) ?? {};
  if (elementId) issues.push({ case: 'crowdedDay', elementId, elementType: 'calendar-grid' });
  const content = page.objects.filter((object) => isContent(object, context));
  if (!content.length) return mayBeBlank(page, project, context) ? issues : [...issues, { case: 'emptyPage' }];
  // The sides of a cover aren't checked separately, because its back may stay blank.
  const sides = page.kind === 'spread' ? sidesOf(project, page, context.product) : [];
  const empty = sides.filter((side) => !content.some((object) => reachesOnto(object, page, side)));
  return [...issues, ...empty.map((side) => ({ case: 'emptyPage', side }) as const)];
}

/** Whether a page may stay blank: the inside and the back of a card leave room for handwriting. */
function mayBeBlank(page: Page, { pages }: Project, { product }: ProjectContext): boolean {
  const part = partOfCard(product, pages.indexOf(page));
  return !!part && part !== 'front';
}

/** Whether enough of an object lies on a side to count as content. An edge across the fold doesn't. */
function reachesOnto(object: PageObject, page: Page, side: PageSide): boolean {
  const { left, width } = boundsOf(object);
  const middle = page.width / 2;
  const there = side === 'left' ? middle - left : left + width - middle;
  return there > Math.min(width, middle) / 10;
}

const photoOf = ({ currentImageName }: { readonly currentImageName?: string }, context: ProjectContext) =>
  currentImageName ? context.photo(currentImageName) : undefined;

const isContent = (object: PageObject, context: ProjectContext): boolean =>
  (object.elementType === 'calendar-grid' && !traitsOf(context.product.preview).hasPhotoPages) ||
  (object.elementType === 'image' && !isLost(photoOf(object, context))) ||
  (object.elementType === 'text' && !!(object.text.trim() || object.pt) && isPrinted(object));

function casesOf(
  object: PageObject,
  page: Page,
  { bleed, fold, signs }: { readonly bleed: number; readonly fold?: Fold; readonly signs: readonly Box[] },
  context: ProjectContext,
): readonly OrderCheckCase[] {
  if (object.elementType === 'text') {
    if (!isPrinted(object)) return object.pt && object.name !== SPINE_TEXT ? ['blankTxt'] : [];
    if (!isContent(object, context)) return [];
    const gaps = context.lacksCharacters?.(object) ? (['missingCharacters'] as const) : [];
    const covered = isUnderSign(object, signs) ? (['underSign'] as const) : [];
    return [...textCases(object, page, bleed, fold), ...gaps, ...covered];
  }
  if (object.elementType !== 'image' && object.elementType !== 'background') return [];
  const photo = photoOf(object, context);
  if (photoOn(object) && isLost(photo)) return ['emptyPhotoContainer'];
  const size = storedSize(object, context);
  if (size) {
    const found = { good: [], limit: ['limitedResolution'], bad: ['lowResolution'] } as const;
    const blurred = isForWall(context.product) && isBlurred(photo?.analysis) ? (['blurred'] as const) : [];
    return [...found[printQuality(object, size, context.product)], ...blurred];
  }
  return object.elementType === 'image' ? ['emptyPhotoContainer'] : [];
}

/** Tolerance for lengths, which are stored with four decimals: an object that ends on a line doesn't cross it. */
const HAIR = 0.0001;

/** Checks the place of a text. The spine's text may reach from edge to edge and lie on the fold. */
function textCases(text: Text, page: Page, bleed: number, fold: Fold | undefined): readonly OrderCheckCase[] {
  const isSpine = text.name === SPINE_TEXT;
  // The box of a centred heading or caption may reach over the edge by design, so only its words count.
  const isGround = ['heading', 'caption'].includes(textRoleOf(text) ?? '') && text.textAlign === 'center';
  const { left, top, width, height } = isGround && !text.angle ? wordsIn(text) : boundsOf(text);
  const [right, bottom] = [left + width, top + height];
  const isCut =
    !(isGround && text.angle) &&
    (left < bleed - HAIR ||
      right > page.width - bleed + HAIR ||
      (!isSpine && (top < bleed - HAIR || bottom > page.height - bleed + HAIR)));
  const isFolded = !isSpine && !!fold?.some((line) => left < line - HAIR && right > line + HAIR);
  return [...(isCut ? (['textCutOff'] as const) : []), ...(isFolded ? (['throughSpineTxt'] as const) : [])];
}

/** The lines that no text may cross: a book's fold, and on its cover also the line between back and spine. */
type Fold = readonly number[];

function foldOf(page: Page, project: Project, { product }: ProjectContext): Fold | undefined {
  if (productKind(product.preview) !== 'BOOK') return undefined;
  const middle = page.width / 2;
  if (page.kind !== 'cover') return [middle];
  const spine = spineOf(page, project, product);
  return [middle, middle - spine.width / 2];
}
