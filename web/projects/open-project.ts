import { lacksCharacters } from '#web/canvas/texts/font-glyph-service';
import type { MonthGrids } from '#web/document/calendar/month-grids';
import type { ProductInfo, ProjectContext, StoredForm } from '#web/document/context';
import { canTurn, fitToProduct, rotateProduct } from '#web/document/layout/fit-to-product';
import { newProject, type NewProject } from '#web/document/new-project';
import { fitSpineText, spineTextOf } from '#web/document/pages/spine';
import { fitCover } from '#web/document/placement/fit-cover';
import { productKind } from '#web/document/product-traits';
import type { Project } from '#web/document/project';
import { readProduct } from '#web/document/read-product';
import { readProject } from '#web/document/read-project';
import { fromLibrary } from '#web/photos/photo-records';
import type { PhotoStore } from '#web/photos/photo-store';
import { ornamentColour } from '#web/photos/pictures/ornament-colours';
import type { ProjectAnswers } from './ask-for-project';
import { missingPhotos } from './missing-photos';

export interface OpenProject {
  readonly project: Project;
  readonly context: ProjectContext;
  /** Empty for a project that has no name yet. */
  readonly name: string;
  /** Nobody has designed it yet. */
  readonly isNew: boolean;
  /** A calendar that was stored without its months. */
  readonly hasNewMonths?: boolean;
  /** A copy that has become another kind of product. */
  readonly isOfOtherKind?: boolean;
  /** What the customer calls the photos on the pages that the shop doesn't have or doesn't show to them any more. */
  readonly missingPhotos: readonly string[];
}

/** What the editor that opens a project brings along. */
export interface OpeningEditor {
  readonly photos: PhotoStore;
  /** What a new text says until the customer types. */
  readonly newText: string;
  /** For a project that has no pages yet. */
  readonly choice?: NewProject;
  /** Draws the months of calendars. */
  readonly months?: MonthGrids;
  /** The form in which this editor stores projects; missing where nothing is stored, but shown as it was. */
  readonly form?: StoredForm;
}

/** The project as it was stored, or a new one where nobody has stored any. Nothing where it can't be read. */
export function openProject(answers: ProjectAnswers, opening: OpeningEditor): OpenProject | undefined {
  const { photos, newText, choice, months } = opening;
  photos.put(...answers.photos.map(fromLibrary));
  const known: ProjectContext = {
    product: readProduct(answers.product),
    albumCode: answers.albumCode,
    newText,
    lacksCharacters,
    ornamentColour,
    photo: (image) => photos.photo(image),
    monthMarks: months && ((grid, month, calendar) => months.monthMarks(grid, month, calendar)),
    startWeekOn: months && ((calendar) => months.startWeekOn(calendar)),
  };
  const stored = readProject(answers.xml, known, answers.record?.Page);
  if (stored.kind === 'failed') {
    console.warn('The project could not be read.', stored.reason);
    return undefined;
  }
  const { form = stored.kind === 'ok' ? stored.form : undefined } = opening;
  // Prints have one form, whichever editor stores them.
  const context = productKind(known.product.preview) === 'PRINT' ? known : { ...known, form };
  const project =
    stored.kind === 'ok'
      ? inTodaysSize(stored.project, context)
      : turned(newProject(context, offered(choice, context.product)), context.product, choice?.orientation);
  return {
    project: { ...project, photos: inOrder(answers, project, photos) },
    context,
    name: answers.record?.ProductName ?? '',
    isNew: stored.kind === 'none',
    hasNewMonths: stored.kind === 'ok' && stored.hasNewMonths,
    isOfOtherKind: stored.kind === 'ok' && stored.isOfOtherKind,
    missingPhotos: missingPhotos(project, photos).map(({ name }) => name),
  };
}

/**
 * Spines may have become thicker or thinner as well: then the front of the cover moves with them. Older programs stored some
 * thick ones without their text.
 */
function inTodaysSize(stored: Project, context: ProjectContext): Project {
  const project = fitToProduct(stored, context.product);
  const bound = fitCover(project, context.product);
  const hasSpineText = bound.pages.some((page) => spineTextOf(page));
  return bound === project && hasSpineText ? project : fitSpineText(bound, context);
}

/** The new project as it was chosen, lying or standing. */
const turned = (project: Project, product: ProductInfo, wanted = ''): Project =>
  wanted && canTurn(product) && wanted.toLowerCase() !== project.orientation
    ? rotateProduct(project, product)
    : project;

/** What of a choice the product really has: it came with the address. */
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
 * The shop lists the project's photos by number or by name, also those that are still being uploaded. Those on the pages
 * belong to it in any case, and so do those that came since it was saved, as from a phone.
 */
function inOrder(
  { photos, record }: ProjectAnswers,
  { photos: placed, removedPhotos = [] }: Project,
  known: PhotoStore,
): readonly string[] {
  const names = new Map(
    known.photos().flatMap(({ ID, Image }) => [[ID || Image, Image] as const, [Image, Image] as const]),
  );
  // Codes that say nothing today stay listed: the shop's answer may have been short.
  const codes = (record?.projectImages ?? '').split(',').map((code) => code.trim());
  const listed = codes.filter(Boolean).map((code) => names.get(code) ?? code);
  const uploaded = photos.flatMap(({ Image }) => (removedPhotos.includes(Image) ? [] : Image));
  return [...new Set([...listed, ...placed, ...uploaded])];
}
