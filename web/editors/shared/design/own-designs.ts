import type { IdeaPageRecord } from '#web/api/records/themes';
import { problemOf } from '#web/api/reply';
import { coverSide, drawFinished } from '#web/canvas/draw-finished';
import { EnvironmentConfig } from '#web/core/edition/environment';
import { mapPages } from '#web/document/changes';
import { designJson, keptByDesign } from '#web/document/designs/write-design';
import { coverOf, hasHalves } from '#web/document/product-rules';
import { productKind } from '#web/document/product-traits';
import type { Page } from '#web/document/project';
import { isWritten } from '#web/document/texts/is-printed';
import { runOnce } from '../occupy';
import type { ProjectSession } from '../project-session';
import { renewPicture } from './design-picture';
import type { DesignStore } from './design-store';

/** What the customer enters before a design is saved. */
export interface DesignNotes {
  readonly title: string;
  readonly color: string;
  /** Offers the design to all customers. */
  readonly isPublic: boolean;
  /** The customer's own design that this one replaces. */
  readonly former?: IdeaPageRecord;
}

/** The customer's own design that the open page is based on, which can be updated. */
export const ownDesignOf = ({ editor }: ProjectSession, store: DesignStore): IdeaPageRecord | undefined =>
  store.own().find(({ ID }) => ID === editor.page()?.idPageId);

/** Saves the open page as a design of the project's theme. Returns whether the shop has it. */
export async function saveDesign(
  session: ProjectSession,
  store: DesignStore,
  { title, color, isPublic, former }: DesignNotes,
): Promise<boolean> {
  const { editor, product, shop } = session;
  editor.settle();
  const [project, page] = [editor.project(), editor.page()];
  if (!page) return false;
  // Cards and wall pictures have one design for all their pages.
  const designed = productKind(product().preview) === 'INPAGE' ? project.pages : [page];
  const images = await Promise.all(designed.map((each) => pictureOf(session, each)));
  const picture = images[0]!;
  const reply = await shop.updateMultiIdpage({
    ...placeOf(session, store),
    pageId: former?.pageId ?? '',
    ID: former?.ID ?? null,
    layoutCode: '',
    json: designJson(project, page, product()),
    xmldata: '',
    layoutType: layoutTypeOf(session, page),
    pagePosition: page.height > page.width ? 'P' : 'L',
    status: isPublic ? 'Active' : 'Inactive',
    // Published designs are applied together with their theme.
    isDefault: isPublic ? 'Yes' : (former?.isDefault ?? 'No'),
    isDesignSet: page.objects.some(({ elementType }) => elementType === 'image') ? 'Yes' : 'No',
    webEx: former?.webEx ?? 'No',
    byteArrayImage: picture,
    byteArrayImageContent: picture,
    arrByteArrayImage: images,
    arrByteArrayName: images.map((_, index) => String(index + 1)),
    resourceImages: [],
    langCode: EnvironmentConfig.defaultLang,
    title,
    comment: former?.comment ?? '',
    tags: '',
    idpageGroupCode: product().idpageGroupCode,
    pageVersion: '',
    color,
  });
  const saved = reply.success && reply.data[0];
  if (!saved) return false;
  store.note(saved.ID, saved);
  if (former) renewPicture(saved.parentPageId || saved.pageId);
  // A customer's page isn't linked to the saved design, so that it stays freely editable.
  if (!store.isDesigner()) return true;
  const ids = new Set(designed.map(({ id }) => id));
  editor.amend((each) => mapPages(each, (now) => (ids.has(now.id) ? { ...now, idPageId: saved.ID } : now)));
  return true;
}

/**
 * Draws what the design keeps of the page, with sample texts and without the maker's logos. A book's cover is
 * represented by its front.
 */
async function pictureOf({ editor, context, product, pictures }: ProjectSession, page: Page): Promise<string> {
  const drawing = document.createElement('canvas');
  const project = editor.project();
  const isUnfolded = page.kind === 'cover' && hasHalves(page, product());
  const part = isUnfolded ? coverSide(page, project, context(), 'front') : undefined;
  const objects = keptByDesign(page.objects).map((object) =>
    object.elementType === 'text' && !isWritten(object) ? { ...object, text: object.pt ?? '' } : object,
  );
  const way = { part, width: 1200, isUnsigned: true, showsPlaces: true };
  await drawFinished(drawing, { ...page, objects }, project, context(), pictures, way);
  return drawing.toDataURL('image/jpeg', 1).split(',')[1]!;
}

function layoutTypeOf({ product, editor }: ProjectSession, { kind }: Page): string {
  if (kind !== 'cover') return kind;
  if (productKind(product().preview) !== 'BOOK') return 'softcover-front';
  return coverOf(product(), editor.project().cover)?.coverType ?? 'hardcover';
}

const placeOf = ({ product, albumCode }: ProjectSession, store: DesignStore) => ({
  oemCode: EnvironmentConfig.oemCode,
  productCode: product().productCode,
  themeCode: store.themeId(),
  albumCode: albumCode(),
});

/** Publishes a designer's own design, or withdraws it. A double click counts once. */
export const switchDesign = (session: ProjectSession, store: DesignStore, design: IdeaPageRecord): Promise<void> =>
  runOnce(session, `design ${design.ID}`, async () => {
    const status = design.status === 'Active' ? 'Inactive' : 'Active';
    const isDefault = status === 'Active' ? 'Yes' : design.isDefault;
    const reply = await session.shop.updateMultiIdpage({
      ...placeOf(session, store),
      ID: design.ID,
      status,
      isDefault,
    });
    if (reply.success) store.note(design.ID, { ...design, status, isDefault });
    else session.toasts.error(problemOf(reply));
  });

export async function deleteDesign(
  { shop, ask, toasts }: ProjectSession,
  store: DesignStore,
  { ID, title }: IdeaPageRecord,
): Promise<void> {
  const answer = await ask({
    title: 'idpages.delete_idpage',
    text: 'idpages.delete_idpage_msg',
    lists: [{ names: [title] }],
    buttons: [
      { answer: 'no', text: 'modal.delete_object_no' },
      { answer: 'yes', text: 'idpages.delete_idpage_yes', isDanger: true },
    ],
    size: 'sm',
  });
  if (answer !== 'yes') return;
  const reply = await shop.deleteIdeaPage({ ID });
  if (reply.success) store.note(ID);
  else toasts.error(problemOf(reply));
}
