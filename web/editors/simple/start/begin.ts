/*
 * Leads a project from its first photos to filled pages. `beginWithQuestions` makes sure that
 * there are photos, and `continueWithPhotos` takes over once they have arrived. That function asks
 * for the order, then for the way of filling, and either lays out the pages automatically or
 * prepares them for filling by hand. Dismissing one of these two dialogs ends the sequence. Books
 * and calendars share the dialogs but part ways afterwards, as only books go on to a title and a
 * design pack.
 */
import { isAdventCalendar } from '#web/document/advent';
import { withPage } from '#web/document/changes';
import { addWithAutoLayout } from '#web/document/layout/add-photos';
import { type BookDesign, withPageCount } from '#web/document/layout/automatic/design-book';
import { productKind } from '#web/document/product-traits';
import type { Project } from '#web/document/project';
import { calendarDesign, inOrderOf, isProjectNotEmpty, layOutBook } from '#web/editors/shared/auto-design/auto-design';
import { fillImageBySequence } from '#web/editors/shared/auto-design/fill-in-order';
import { offerLaterPhotos } from '#web/editors/shared/auto-design/later-photos';
import { openSelectDateModal } from '#web/editors/shared/calendar/calendar-dialog';
import { askForFamily } from '#web/editors/shared/calendar/members-dialog';
import { bringTitle } from '#web/editors/shared/dialogs/cover-title';
import type { Arrival } from '#web/editors/shared/editor-kind';
import { applyPackToAll } from '#web/editors/shared/packs/pack-tools';
import { layoutOptions } from '#web/editors/shared/pages/box-photos';
import { dressNewPages, showPage } from '#web/editors/shared/pages/page-commands';
import { beginWithGiven } from '#web/editors/shared/photos/after-arrival';
import { ProjectLibrary } from '#web/editors/shared/photos/project-library';
import type { ProjectSession } from '#web/editors/shared/project-session';
import { saveFirst } from '#web/editors/shared/saving';
import { askForPack } from './pack-dialog';
import { PhotoOrder } from './photo-order';
import { type Start, StartDialog } from './start-dialog';

/** Asks for photos if the project is empty. An existing calendar whose months are over first asks for new ones. */
export async function beginWithQuestions(session: ProjectSession): Promise<void> {
  // Has to come before the check for content. Otherwise a filled calendar would return there and
  // never be asked for new dates.
  if (!session.saves.isNew) await openSelectDateModal(session);
  if (isProjectNotEmpty(session)) return;
  // Photos that aren't on pages yet are used at once in a new project. A saved project is left as
  // it is, without opening the library.
  if (session.editor.project().photos.length) return session.saves.isNew ? beginWithGiven(session) : undefined;
  await session.get(ProjectLibrary).pick();
}

/**
 * Continues after photos have arrived. For the first photos, the customer orders them and then fills the pages by hand
 * or automatically. For later photos, a book can get more spreads.
 */
export async function continueWithPhotos(session: ProjectSession, { chosen }: Arrival): Promise<void> {
  const { editor, product } = session;
  const type = productKind(product().preview);
  if (!editor.project().photos.length) return;
  // An empty advent calendar is filled in sequence and skips the dialogs below.
  if (isAdventCalendar(product()) && !isProjectNotEmpty(session)) return fillImageBySequence(session);
  if (!['BOOK', 'CALENDAR'].includes(type)) return;
  if (isProjectNotEmpty(session)) return offerLaterPhotos(session, chosen);

  const { pages, photos } = editor.project();
  // A book can be ordered even with one photo, but a calendar needs several pages and several
  // photos. With 12 pages and 1 photo, a calendar goes straight to the start dialog, and `design`
  // stays undefined.
  const hasOrder = type === 'BOOK' || (pages.length > 1 && photos.length > 1);
  const design = hasOrder ? await orderPhotos(session) : undefined;
  if (design === 'back') return session.get(ProjectLibrary).pick();
  if (design === 'by-itself') {
    const { designByItself } = await import('../assistant/run');
    return designByItself(session);
  }
  // A missing design means a dismissed dialog only if the dialog was shown, so `hasOrder` is
  // needed to let the other calendars continue.
  if (hasOrder && !design) return;
  const start = await session.dialog<Start, StartDialog>(StartDialog, {}, (dialog) =>
    dialog.pageCount.set(type === 'BOOK' ? design?.pageCount : undefined),
  );
  if (!start) return;
  // A book has a design at this point, because it was always asked for the order and a missing
  // design returned above. The second condition tells the compiler so for the code below.
  if (type === 'CALENDAR' || !design) {
    session.projectName.set(start.name);
    if (design) editor.amend((project) => ({ ...project, photos: inOrderOf(design, project) }));
    await askForFamily(session);
    if (start.way === 'by-itself') return calendarDesign(session);
    return editor.change('add_image', (project) => withChosenCover(project, session));
  }
  // The same object goes into every change from here to the pack, which marks them as belonging
  // together. A new object for one of the calls would break that link.
  const step = {};
  if (start.way === 'by-itself') layOutBook(session, design, Math.random, step);
  else {
    // Kept from before the change, because `dressNewPages` needs the earlier state after the pages
    // have been added.
    const before = editor.project();
    // The current page count stands in only when the wish has none, that is, when the value is
    // undefined.
    const { pageCount = session.pageCount() } = session.wish();
    const ordered = { ...withPageCount(before, pageCount, session.context()), photos: inOrderOf(design, before) };
    editor.change('photo_order', () => withChosenCover(ordered, session), step);
    dressNewPages(session, before, step);
  }
  if (start.name) bringTitle(session, start.name, step);
  showPage(session, editor.project().pages[0]!.id);
  // The pages are laid out first, so that the customer can see which design suits them.
  const pack = start.way === 'by-itself' ? await askForPack(session) : start.pack;
  if (pack && pack !== 'none') await applyPackToAll(session, pack, step);
  // Saving waits until the pack has been applied, so that the saved project includes it.
  if (start.way === 'by-itself') await saveFirst(session);
}

/** Adds the photos that the customer chose for the cover, when the other pages are filled by hand. */
function withChosenCover(project: Project, session: ProjectSession): Project {
  const { photos, product, wish } = session;
  const chosen = { right: wish().front, left: wish().back };
  // Each side continues from the result of the one before. The cover is therefore looked up in
  // `next`, since taking it from `project` would lose the front photos when the back is filled.
  return (['right', 'left'] as const).reduce((next, side) => {
    const cover = next.pages.find(({ kind }) => kind === 'cover');
    // Images that the session's photos no longer contain are skipped. If none remain, that side is
    // left unchanged.
    const records = chosen[side]?.flatMap((image) => photos.photo(image) ?? []) ?? [];
    if (!cover || !records.length) return next;
    return withPage(next, cover.id, (page) =>
      addWithAutoLayout({ project: next, page, side, product: product() }, records, layoutOptions(session)),
    );
  }, project);
}

/**
 * Escape must not close this dialog, because `PhotoOrder` uses that key to clear the selection.
 */
const orderPhotos = (session: ProjectSession): Promise<BookDesign | 'back' | 'by-itself' | undefined> =>
  session.dialog(PhotoOrder, { fullscreen: true, keyboard: false });
