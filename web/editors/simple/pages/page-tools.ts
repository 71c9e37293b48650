/*
 * Defines commands as plain objects: applies decides from the session's current state whether a
 * command is available, and run carries it out. Layout and background commands hand over to shared
 * helpers, and the two dialogs are imported when their command runs. The commands that add or
 * remove a set of pages first settle the editor, then compare the project before and after the
 * change to find out which pages are affected.
 */
import { isBlankPage } from '#web/document/pages/own-work';
import { addPageSet, nextSetPages, removePageSet } from '#web/document/pages/page-sets';
import { productKind } from '#web/document/product-traits';
import type { Project } from '#web/document/project';
import type { Command } from '#web/editors/shared/commands/command';
import { mixablePhotos, mixPhotosOnSide, openPlace, shufflePageLayout } from '#web/editors/shared/layouts/layout-tools';
import { groundsOf, openGround, takeGroundOff } from '#web/editors/shared/packs/pack-tools';
import { changeLength } from '#web/editors/shared/pages/asked-changes';
import { dressNewPages, showChanged } from '#web/editors/shared/pages/page-commands';
import type { ProjectSession } from '#web/editors/shared/project-session';

/**
 * Shared by the next two layout commands, which differ in how many photos they need: one is enough
 * for another layout, mixing takes two.
 */
const photosOnSide = (session: ProjectSession) => mixablePhotos(openPlace(session));

/** Page commands that only the simple editor has. */

export const arrangePhotos: Command = {
  id: 'arrange-photos',
  text: 'lite.editor_manual_layout.heading',
  icon: 'layout-collage',
  applies: ({ editor, layouts, product, view }) =>
    view.mode() === 'page' &&
    productKind(product().preview) !== 'PRINT' &&
    layouts().all.length > 0 &&
    editor.project().photos.length > 0,
  // The dynamic import keeps the dialog's code from loading until the command is first used.
  run: async (session) => (await import('./layout-dialog')).openLayoutDialog(session),
};

export const nextLayout: Command = {
  id: 'next-layout',
  text: 'lite.editor_manual_layout.next_layout',
  icon: 'refresh',
  // Needs everything arrangePhotos needs, including layouts from the shop, and a photo on the open
  // side. mixPhotos doesn't depend on the shop's layouts.
  applies: (session) => arrangePhotos.applies(session) && !!photosOnSide(session).length,
  run: (session) => shufflePageLayout(session),
};

export const mixPhotos: Command = {
  id: 'mix-photos',
  text: 'lite.editor_manual_layout.mix_photos',
  icon: 'arrows-shuffle',
  applies: (session) => session.view.mode() === 'page' && photosOnSide(session).length > 1,
  run: (session) => mixPhotosOnSide(session),
};

export const previewPage: Command = {
  id: 'preview-page',
  text: 'topmenu.home_preview',
  icon: 'eye',
  applies: ({ editor }) => !!editor.page(),
  run: async (session) => {
    // Must come before the dialog opens, because the preview takes its list of pages once, on
    // creation.
    session.editor.settle();
    const { SimplePagePreview } = await import('./page-preview');
    await session.dialog(SimplePagePreview, { size: 'xl' });
  },
};

/**
 * Builds one command per way. The way is also part of the id and the translation key, so 'copy'
 * gives 'copy-set' and 'set_copy', and a new way needs its own text.
 */
export const addSet = (way: 'copy' | 'blank', icon: string): Command => ({
  id: `${way}-set`,
  text: `lite.editor_right_panel.set_${way}`,
  icon,
  applies: ({ editor, product }) => nextSetPages(editor.project(), product()) > 0,
  async run(session) {
    const { editor, view, context } = session;
    editor.settle();
    // Kept from before the change, so that the later steps can tell the new pages from the old
    // ones.
    const before = editor.project();
    // An empty object that serves as an identity: lengthening and dressing the pages receive the
    // same one, which marks them as belonging together.
    const group = {};
    const longer = (project: Project) => addPageSet(project, view.page(), way, context());
    // A falsy result ends the command here, so nothing is dressed or shown.
    if (!(await changeLength(session, 'add_page', longer, { group }))) return;
    // A copied set keeps its design, while a blank set gets the design of the other pages.
    if (way === 'blank') dressNewPages(session, before, group);
    showChanged(session, before);
  },
});

export const removeSet: Command = {
  id: 'remove-set',
  text: 'lite.editor_right_panel.set_remove',
  icon: 'trash',
  // Compares by reference: removePageSet has to return the very same project when there is nothing
  // to remove, or the command would always be offered.
  applies: ({ editor, view, product }) => removePageSet(editor.project(), view.page(), product()) !== editor.project(),
  async run({ ask, editor, view, product }) {
    editor.settle();
    // A trial removal whose result is used only for its ids. If pages a, b, c, d would leave a and
    // b, then c and d are the ones checked for content.
    const kept = new Set(removePageSet(editor.project(), view.page(), product()).pages.map(({ id }) => id));
    const gone = editor.project().pages.filter(({ id }) => !kept.has(id));
    // Becomes true without a question if all pages to be removed are blank; otherwise it holds the
    // chosen answer, and anything but 'remove' leaves the project as it is.
    const answer =
      gone.every(isBlankPage) ||
      (await ask({
        title: 'lite.editor_right_panel.set_remove_title',
        buttons: [
          { answer: 'no', text: 'cancel' },
          { answer: 'remove', text: 'lite.editor_right_panel.set_remove', isDanger: true },
        ],
        size: 'sm',
      }));
    if (answer === true || answer === 'remove')
      editor.change('delete_single_page', (project) => removePageSet(project, view.page(), product()));
  },
};

/** Returns the background picture of the open page or of its chosen half. */
const pictureBehind = (session: ProjectSession) => {
  const open = openGround(session);
  // A ground may have a colour entry without a picture, so the image name decides whether there is
  // something to take off.
  const colour = open && groundsOf(open.page, open.ground).colour;
  return colour?.currentImageName ? colour : undefined;
};

export const pictureOff: Command = {
  id: 'background-off',
  text: 'lite.editor_design_pack_bg_ol.background_off',
  icon: 'background',
  applies: (session) => session.view.mode() === 'page' && !!pictureBehind(session),
  run: takeGroundOff,
};
