import type { DataService } from '#web/api/data-service';
import { lacksCharacters } from '#web/canvas/texts/font-glyph-service';
import type { MonthGrids } from '#web/document/calendar/month-grids';
import type { ProductInfo, ProjectContext, StoredForm } from '#web/document/context';
import { convertToProduct } from '#web/document/layout/change-product';
import { canTurn, isMadeFor, rotateProduct } from '#web/document/layout/fit-to-product';
import { newProject, type NewProject } from '#web/document/new-project';
import { fitSpineText, spineTextOf } from '#web/document/pages/spine';
import { chosenOption, replacedOptions } from '#web/document/product-rules';
import { productKind, traitsOf } from '#web/document/product-traits';
import type { Project } from '#web/document/project';
import { readProduct } from '#web/document/read-product';
import { readProject, type Stored } from '#web/document/read-project';
import { fromLibrary } from '#web/photos/photo-records';
import type { PhotoStore } from '#web/photos/photo-store';
import { ornamentColour } from '#web/photos/pictures/ornament-colours';
import type { ProjectAnswers } from './ask-for-project';
import { loadForConversion } from './load-for-conversion';

export interface OpenProject {
  readonly project: Project;
  readonly context: ProjectContext;
  /** Empty for a project that has no name yet. */
  readonly name: string;
  /** Whether the project was never saved. */
  readonly isNew: boolean;
  /** Whether this is a calendar that was saved without its months. */
  readonly hasNewMonths?: boolean;
  /** Whether the project was stored for another product. The shop prints it as that until it is saved. */
  readonly isConverted?: boolean;
  /** Names of the options that take the place of chosen ones, because the product no longer has those. */
  readonly newOptions?: readonly string[];
}

/** What an editor provides to open a project. */
export interface OpeningEditor {
  readonly photos: PhotoStore;
  /** The placeholder in a new text. */
  readonly newText: string;
  /** The customer's choices for a project without pages. */
  readonly choice?: NewProject;
  /** Draws the months of calendars. */
  readonly months?: MonthGrids;
  /** The format in which this editor saves projects. Missing if the project is only shown. */
  readonly form?: StoredForm;
}

/** Opens the stored project, or a new one if none was saved. Undefined if the document can't be read. */
export async function openProject(
  shop: DataService,
  answers: ProjectAnswers,
  opening: OpeningEditor,
): Promise<OpenProject | undefined> {
  const { photos, newText, choice, months } = opening;
  photos.put(...answers.photos.map(fromLibrary));
  const product = readProduct(answers.product);
  // A calendar on one page has no front that says its year.
  const { isWholeYear } = traitsOf(product.preview);
  const known: ProjectContext = {
    product,
    albumCode: answers.albumCode,
    newText,
    copies: choice?.copies,
    lacksCharacters,
    ornamentColour,
    photo: (image) => photos.photo(image),
    monthMarks: months && ((grid, month, calendar) => months.monthMarks(grid, month, calendar, isWholeYear)),
    holidays: months && ((calendar) => months.holidays(calendar)),
    startWeekOn: months && ((calendar) => months.startWeekOn(calendar)),
  };
  const stored = readProject(answers.xml, known, answers.record?.Page);
  if (stored.kind === 'failed') {
    console.warn('The project could not be read.', stored.reason);
    return undefined;
  }
  const { form = stored.kind === 'ok' ? stored.form : undefined } = opening;
  // Prints have the same format in every editor.
  const context = productKind(known.product.preview) === 'PRINT' ? known : { ...known, form };
  const project =
    stored.kind === 'ok'
      ? withSpineText(await forProduct(shop, stored, context, months), context)
      : turned(newProject(context, offered(choice, context.product)), context.product, choice?.orientation);
  return {
    project: { ...project, photos: inOrder(answers, project, photos) },
    context,
    name: answers.record?.ProductName ?? '',
    isNew: stored.kind === 'none',
    hasNewMonths: stored.kind === 'ok' && stored.hasNewMonths,
    isConverted: stored.kind === 'ok' && !isMadeFor(stored, context),
    newOptions: stored.kind === 'ok' ? newOptions(stored.project, context.product) : [],
  };
}

const newOptions = (project: Project, product: ProductInfo): readonly string[] =>
  replacedOptions(product, project).map((kind) => chosenOption(product, project, kind)!.name);

/** Converts a project that was stored for another product, or before the product changed its size. */
async function forProduct(
  shop: DataService,
  stored: Stored,
  context: ProjectContext,
  months?: MonthGrids,
): Promise<Project> {
  const { project, madeFor } = stored;
  if (isMadeFor(stored, context)) return project;
  const { albumCode, product } = context;
  const automatic = await loadForConversion(shop, project, product, months);
  const converted = convertToProduct(project, madeFor, context, automatic);
  const { packageIds } = project;
  if (!packageIds?.some(({ projectId }) => projectId === albumCode)) return converted;
  // Prints whose format was replaced still belong to the other formats.
  return {
    ...converted,
    packageIds: packageIds.map((format) =>
      format.projectId === albumCode ? { ...format, productCode: product.productCode } : format,
    ),
  };
}

/** Older programs saved some thick spines without their text. */
const withSpineText = (project: Project, context: ProjectContext): Project =>
  project.pages.some((page) => spineTextOf(page)) ? project : fitSpineText(project, context);

/** Turns a new project to the chosen orientation. */
const turned = (project: Project, product: ProductInfo, wanted = ''): Project =>
  wanted && canTurn(product) && wanted.toLowerCase() !== project.orientation
    ? rotateProduct(project, product)
    : project;

/** Drops choices that the product doesn't offer, because they come from the address. */
function offered(choice: NewProject = {}, { pageRange, minPage, maxPage, papers }: ProductInfo): NewProject {
  const { pageCount = 0, paper } = choice;
  const isCount = pageRange.length ? pageRange.includes(pageCount) : pageCount >= minPage && pageCount <= maxPage;
  return {
    ...choice,
    pageCount: isCount ? pageCount : undefined,
    paper: papers.some(({ code }) => code === paper) ? paper : undefined,
  };
}

/**
 * The photos of a project in their order. The shop lists them by number or name, including those that are still
 * uploading. Photos on the pages, and photos that were added since the last save, belong to the project as well.
 */
function inOrder(
  { photos, record }: ProjectAnswers,
  { photos: placed, removedPhotos = [] }: Project,
  known: PhotoStore,
): readonly string[] {
  const names = new Map(
    known.photos().flatMap(({ ID, Image }) => [[ID || Image, Image] as const, [Image, Image] as const]),
  );
  // Unknown codes stay in the list, because the shop's answer may have been incomplete.
  const codes = (record?.projectImages ?? '').split(',').map((code) => code.trim());
  const listed = codes.filter(Boolean).map((code) => names.get(code) ?? code);
  const uploaded = photos.flatMap(({ Image }) => (removedPhotos.includes(Image) ? [] : Image));
  return [...new Set([...listed, ...placed, ...uploaded])];
}
