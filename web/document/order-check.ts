import type { TextValues } from '#web/core/language/fill';
import { shortList } from '#web/core/language/short-list';
import { isAdventCalendar } from './advent';
import { crowdedEntries } from './calendar/drawn/crowded-days';
import { hidesDates } from './calendar/drawn/looks';
import { isPast } from './calendar/range-choices';
import { partOfCard } from './card-pages';
import { photoOn, printCount } from './changes';
import type { ProductInfo, ProjectContext } from './context';
import { looksAlike } from './designs/packs/palette';
import { colourBehind, groundBehind } from './designs/readable-texts';
import { type PageSide, sidesOf } from './layout/sides';
import { gridMonths, isSameMonth } from './months';
import { isUnderSign, signsOn } from './pages/signs';
import { spineOf } from './pages/spine';
import { isBlurred } from './photo-analysis';
import { isLost } from './photo-record';
import { boundsOf, isOver } from './placement/bounds';
import { printResolutions } from './placement/print-size';
import { overlapOf } from './placement/push-neighbours';
import { printQuality, storedSize } from './placement/resolution';
import { lackOfPrints } from './prints/prints';
import { bleedOf, getPageCount, isForWall, pageRangeState } from './product-rules';
import { isSoldByPrint, productKind, traitsOf } from './product-traits';
import { type Box, isEmptyHolder, type Page, type PageObject, type Project, SPINE_TEXT, type Text } from './project';
import { isPrinted } from './texts/is-printed';
import { wordsIn } from './texts/make-room';
import { isNote, textRoleOf } from './texts/text-roles';

/** What the check before ordering finds on a page, and the text that tells the customer. */
const pageCases = {
  lowResolution: 'blank_info_popup.order_checklist_resolution_warning',
  /** Good enough to print, but not ideal. */
  limitedResolution: 'resCheck.resolution_notsufficient_msg',
  /** A blurred photo on a wall picture, which is large enough to show it. */
  blurred: 'blank_info_popup.order_checklist_blurred',
  emptyPhotoContainer: 'blank_info_popup.order_checklist_blankImage_warning',
  /** A photo that the shop doesn't have. */
  missingPhoto: 'se.prints.lost_title',
  textCutOff: 'blank_info_popup.order_checklist_outSideText_warning',
  throughSpineTxt: 'resCheck.order_checklist_throughSpineTxt_warning',
  missingCharacters: 'web.missing_characters',
  /** A text that the maker's logo is printed over. */
  underSign: 'blank_info_popup.order_checklist_under_sign',
  /** A text whose words lie over those of another. */
  overText: 'blank_info_popup.order_checklist_over_text',
  /** A text in the colour of the page, such as a white one that reaches beyond its photo. */
  faintText: 'blank_info_popup.order_checklist_faint_text',
  /** A placeholder that the customer hasn't replaced. It is visible in the editor, but isn't printed. */
  blankTxt: 'blank_info_popup.order_checklist_blank_warning',
  /** A month with more entries on a day than can be printed legibly. */
  crowdedDay: 'lite.editor_calendar_look.no_room',
  /** A month in a style that doesn't show the entries of its days. */
  hiddenDates: 'lite.editor_calendar_look.without_dates',
  /** A blank page, or a blank side of a spread. */
  emptyPage: 'blank_info_popup.order_checklist_blankPage_warning',
} as const;

export type PageCase = keyof typeof pageCases;

export interface Finding {
  readonly case:
    PageCase | 'tooFewPrints' | 'lackingPhotos' | 'lostPrints' | 'unsoldLength' | 'begunCalendar' | 'otherOptions';
  /**
   * `stops`: the project can't be ordered like this. `asks`: it can, if the customer agrees. `tells`: only shown while
   * the customer edits.
   */
  readonly level: 'stops' | 'asks' | 'tells';
  /** The title of a dialog that tells why the order stops. Without a title, a short notice does. */
  readonly title?: string;
  readonly text: string;
  readonly values?: TextValues;
  /** The product of the album that can't be ordered. Prints have an album for each format. */
  readonly productCode?: string;
  /** The page, or the first of several that stop the order. Missing if the finding is about the whole project. */
  readonly pageId?: string;
  /** The object, unless the finding is about the whole page or side. */
  readonly elementId?: string;
  /** The blank side of a spread whose other side has content. */
  readonly side?: PageSide;
}

export interface PageFinding extends Finding {
  readonly case: PageCase;
  readonly pageId: string;
}

type Album = { readonly project: Project; readonly context: ProjectContext };

/**
 * Checks saved albums before they are ordered. What stops the order comes first. `needsAllPhotos`: pictures and cards
 * with an empty holder can't be ordered.
 */
export const checkOrder = (albums: readonly Album[], needsAllPhotos = false): readonly Finding[] => [
  ...albums.flatMap(({ project, context }) => stopsOf(project, context, needsAllPhotos)),
  ...albums.flatMap(({ project }) => (project.calendar && isPast(project.calendar.first) ? begunCalendar : [])),
  ...albums.flatMap(({ project, context }) => checkPages(project, context)),
];

const begunCalendar: Finding = { case: 'begunCalendar', level: 'asks', text: 'calendar.begun' };

function stopsOf(project: Project, context: ProjectContext, needsAllPhotos: boolean): readonly Finding[] {
  const { product } = context;
  const stop = (name: Finding['case'], found: Omit<Finding, 'case' | 'level'> | undefined): Finding | [] =>
    found ? { case: name, level: 'stops', productCode: product.productCode, ...found } : [];
  return [
    stop('tooFewPrints', lackOfPrints([{ project, context }])),
    stop('lackingPhotos', lackOfPhotos(project, product, needsAllPhotos)),
    stop('lostPrints', lostPrints(project, context)),
    stop('unsoldLength', unsoldLength(project, product)),
  ].flat();
}

/** Prints always need their photos. Books and calendars may have gaps, also behind doors. */
function lackOfPhotos(project: Project, { preview, pageRange }: ProductInfo, needsAllPhotos: boolean) {
  const { pages } = project;
  const isPrint = isSoldByPrint(preview);
  const mayHaveGaps = ['BOOK', 'CALENDAR'].includes(productKind(preview)) || isAdventCalendar({ preview });
  if (!isPrint && (mayHaveGaps || !needsAllPhotos)) return undefined;
  const open = pages.filter(({ objects }) => objects.some(isEmptyHolder) || (isPrint && !objects.some(photoOn)));
  if (!open.length) return undefined;
  const pageId = open[0]!.id;
  if (!isPrint)
    return { pageId, title: 'blank_page_checker.modal_title', text: 'blank_page_checker.modal_description' };
  const numbers = open.map((page) => String(pages.indexOf(page) + 1));
  const values = { value1: open.length, value2: printCount(project), value5: shortList(numbers) };
  // The next smaller set may need fewer changes than this one.
  const filled = printCount(project) - open.length;
  const smaller = pageRange.length > 1 ? (pageRange.findLast((count) => count < filled) ?? 0) : 0;
  return smaller && filled - smaller < open.length
    ? { pageId, text: 'se.retro.missing_or_fewer', values: { ...values, value3: filled - smaller, value4: smaller } }
    : { pageId, text: 'se.retro.missing_photos', values };
}

/** Each print is paid for, so none is printed without its photo. */
function lostPrints({ pages }: Project, context: ProjectContext) {
  const isLostOn = (object: PageObject) => {
    const image = photoOn(object);
    return !!image && isLost(context.photo(image));
  };
  const lost = isSoldByPrint(context.product.preview) ? pages.filter(({ objects }) => objects.some(isLostOn)) : [];
  return lost[0] && { pageId: lost[0].id, text: 'se.prints.lost_text', values: { value1: lost.length } };
}

/** If a book can't be bound with its number of pages, tells how many to add or delete. */
export function unsoldLength({ pages }: Project, { preview, pageRange }: ProductInfo) {
  const { allowed, toAdd, toDelete } = pageRangeState(getPageCount(pages.length, preview), pageRange);
  if (allowed || productKind(preview) !== 'BOOK') return undefined;
  const kind = toAdd && toDelete ? '' : toAdd ? '_add_only' : '_remove_only';
  return { text: `topmenu.page_range_not_matched${kind}`, values: { value1: toAdd, value2: toDelete } };
}

export function checkPages(project: Project, context: ProjectContext): readonly PageFinding[] {
  const { product } = context;
  const isPrint = productKind(product.preview) === 'PRINT';
  const checked = isPrint ? { ...context, product: printResolutions(product) } : context;
  return project.pages.flatMap((page) =>
    checkPage(page, project, checked).map((found) => ({
      ...found,
      pageId: page.id,
      level: found.case === 'limitedResolution' ? 'tells' : 'asks',
      text: pageCases[found.case],
    })),
  );
}

type Found = Pick<PageFinding, 'case' | 'elementId' | 'side'>;

function checkPage(page: Page, project: Project, context: ProjectContext): readonly Found[] {
  const fold = foldOf(page, project, context);
  const bleed = bleedOf(page, project, context.product);
  const signs = signsOn(page, project, context.product);
  const found: Found[] = page.objects.flatMap((object, index) =>
    casesOf(object, page, { bleed, fold, signs, below: page.objects.slice(0, index) }, context).map((name) => ({
      case: name,
      elementId: object.elementId,
    })),
  );
  const blank = blankParts(page, project, context);
  // The warning about a blank page makes the one about its empty holders unnecessary.
  const told = found.filter((each) => !blank.length || each.case !== 'emptyPhotoContainer');
  return [...told, ...checkMonths(page, project, context), ...blank];
}

/** Finds the first month of a page whose entries aren't all printed, and the first one that lacks characters. */
function checkMonths({ objects }: Page, project: Project, context: ProjectContext): readonly Found[] {
  const { calendar } = project;
  const months = calendar && gridMonths(project);
  const grids = objects.filter((object) => object.elementType === 'calendar-grid' && months?.has(object.elementId));
  if (!calendar || !months || !grids.length) return [];
  const crowded = crowdedEntries(project, context);
  const isCrowded = ({ elementId }: PageObject) =>
    crowded.some(({ entry }) => isSameMonth(entry, months.get(elementId)!));
  const hasGaps = (grid: PageObject) =>
    grid.elementType === 'calendar-grid' &&
    context
      .monthMarks?.(grid, months.get(grid.elementId)!, calendar)
      ?.some((mark) => mark.kind === 'text' && context.lacksCharacters?.({ text: mark.text, fontFamily: mark.face }));
  const [full, lacking] = [grids.find(isCrowded), grids.find(hasGaps)];
  return [
    ...(full
      ? [{ case: hidesDates(calendar) ? 'hiddenDates' : 'crowdedDay', elementId: full.elementId } as const]
      : []),
    ...(lacking ? [{ case: 'missingCharacters', elementId: lacking.elementId } as const] : []),
  ];
}

/** Finds out whether a page or one of its sides is blank. */
export function blankParts(page: Page, project: Project, context: ProjectContext): readonly Found[] {
  const content = page.objects.filter((object) => isContent(object, context));
  if (!content.length) return mayBeBlank(page, project, context) ? [] : [{ case: 'emptyPage' }];
  // The sides of a cover aren't checked separately, because its back may stay blank.
  const sides = page.kind === 'spread' ? sidesOf(project, page, context.product) : [];
  const empty = sides.filter((side) => !content.some((object) => reachesOnto(object, page, side)));
  return empty.map((side) => ({ case: 'emptyPage', side }));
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

/** A missing photo counts as content, because it is reported itself. */
const isContent = (object: PageObject, context: ProjectContext): boolean =>
  (object.elementType === 'calendar-grid' && !traitsOf(context.product.preview).hasPhotoPages) ||
  !!photoOn(object) ||
  (object.elementType === 'text' && !!(object.text.trim() || object.pt) && isPrinted(object));

interface Surroundings {
  readonly bleed: number;
  readonly fold?: Fold;
  readonly signs: readonly Box[];
  /** The objects under the object. */
  readonly below: readonly PageObject[];
}

function casesOf(
  object: PageObject,
  page: Page,
  { bleed, fold, signs, below }: Surroundings,
  context: ProjectContext,
): readonly PageCase[] {
  if (object.elementType === 'text') {
    if (!isPrinted(object)) return object.pt && object.name !== SPINE_TEXT ? ['blankTxt'] : [];
    if (!isContent(object, context)) return [];
    const gaps = context.lacksCharacters?.(object) ? (['missingCharacters'] as const) : [];
    const covered = isUnderSign(object, signs) ? (['underSign'] as const) : [];
    const covering = isOverText(object, below) ? (['overText'] as const) : [];
    const faint = isFaint(object, below) ? (['faintText'] as const) : [];
    return [...textCases(object, page, bleed, fold), ...gaps, ...covered, ...covering, ...faint];
  }
  if (object.elementType !== 'image' && object.elementType !== 'background') return [];
  const photo = photoOf(object, context);
  if (photoOn(object) && isLost(photo)) return ['missingPhoto'];
  const size = storedSize(object, context);
  if (size) {
    const found = { good: [], limit: ['limitedResolution'], bad: ['lowResolution'] } as const;
    const blurred = isForWall(context.product) && isBlurred(photo?.analysis) ? (['blurred'] as const) : [];
    return [...found[printQuality(object, size, context.product)], ...blurred];
  }
  return object.elementType === 'image' ? ['emptyPhotoContainer'] : [];
}

/** Whether the words of a text cover most of another text's height. Notes are meant to lie over other objects. */
function isOverText(text: Text, below: readonly PageObject[]): boolean {
  const isUpright = (object: Text) => !object.angle && !isNote(object);
  return below.some((other) => {
    if (other.elementType !== 'text' || !isPrinted(other) || !isUpright(other) || !isUpright(text)) return false;
    const [words, covered] = [wordsIn(text), wordsIn(other)];
    const { width = 0, height = 0 } = overlapOf(words, covered) ?? {};
    return height > 0.6 * Math.min(words.height, covered.height) && width > 0.3 * Math.min(words.width, covered.width);
  });
}

/**
 * Whether a quarter of the words can't be seen, because they have the colour of the paper or the background there.
 * Texts with a look that may set them off aren't checked, and neither are those on pictures.
 */
function isFaint(text: Text, below: readonly PageObject[]): boolean {
  const { angle, backgroundColor, boxFill = 'transparent', fill, name, styles = {}, textEffects = [] } = text;
  const isPlain = !backgroundColor && boxFill === 'transparent' && !Object.keys(styles).length && !textEffects.length;
  if (!isPlain || angle || name === SPINE_TEXT) return false;
  const words = wordsIn(text);
  const [width, height] = [words.width / PARTS, words.height / PARTS];
  const parts = Array.from({ length: PARTS ** 2 }, (_, part) => ({
    left: words.left + (part % PARTS) * width,
    top: words.top + Math.floor(part / PARTS) * height,
    width,
    height,
  }));
  const isLost = (part: Box) => {
    if (below.some((object) => isOverlayOrSticker(object) && isOver(part, object))) return false;
    const ground = groundBehind(part, below);
    if (typeof ground === 'object' && ground.currentImageName) return false;
    return looksAlike(fill, colourBehind(part, below, () => undefined) ?? '');
  };
  return parts.filter(isLost).length > parts.length / 4;
}

/** The number of parts across and down in which a text is compared with what is behind it. */
const PARTS = 8;

const isOverlayOrSticker = ({ elementType }: PageObject): boolean =>
  elementType === 'clipart' || elementType === 'overlay';

/** Tolerance for lengths, which are stored with four decimals: an object that ends on a line doesn't cross it. */
const HAIR = 0.0001;

/** Checks the place of a text. The spine's text may reach from edge to edge and lie on the fold. */
function textCases(text: Text, page: Page, bleed: number, fold: Fold | undefined): readonly PageCase[] {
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

/** The lines that no text may cross: the fold of a book, and on its cover both edges of the spine. */
type Fold = readonly number[];

function foldOf(page: Page, project: Project, { product }: ProjectContext): Fold | undefined {
  if (productKind(product.preview) !== 'BOOK') return undefined;
  const middle = page.width / 2;
  if (page.kind !== 'cover') return [middle];
  const spine = spineOf(page, project, product);
  return [middle - spine.width / 2, middle + spine.width / 2];
}
