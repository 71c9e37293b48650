/*
 * Lists what the customer can do with the project as a whole, the open page and its zoom. Each
 * entry ties an id, a text, an icon and sometimes keys to functions that get the session when they
 * are called, so the list itself holds no state. Buttons and menus find an entry by its id, the
 * keyboard finds it by its keys.
 */
import { canTurn, rotateProduct } from '#web/document/layout/fit-to-product';
import { copyPageStyle, pastePageStyle } from '../objects/copies/styles';
import { selectAll, selectNothing } from '../objects/selecting';
import {
  canAddPage,
  canClearPage,
  canDeletePage,
  clearPage,
  deletePage,
  duplicatePage,
  whyPageStays,
} from '../pages/page-commands';
import type { ProjectSession } from '../project-session';
import { save } from '../saving';
import { zoomBy, maxPageZoom, zoomStep } from '../workspace/zooming';
import type { Command } from './command';

/** Commands for the project, the open page and its view. */

const isLarge = ({ view }: ProjectSession): boolean => view.mode() === 'page';

export const editorCommands: readonly Command[] = [
  {
    id: 'undo',
    text: 'topmenu.home_undo_text',
    icon: 'arrow-back-up',
    keys: ['Mod+Z'],
    whileTyping: true,
    // With nothing to undo, the key press stays with the browser, because CommandKeys prevents the
    // default only for a command that applies.
    applies: ({ editor }) => editor.history.canUndo(),
    run: ({ editor }) => editor.history.undo(),
  },
  {
    id: 'redo',
    text: 'topmenu.home_redo_text',
    icon: 'arrow-forward-up',
    keys: ['Ctrl+Y', 'Meta+Shift+Z'],
    whileTyping: true,
    // These keys are written without Mod, so each matches exactly as it stands: Ctrl+Shift+Z, for
    // example, doesn't redo.
    applies: ({ editor }) => editor.history.canRedo(),
    run: ({ editor }) => editor.history.redo(),
  },
  {
    id: 'save',
    text: 'topmenu.home_save_text',
    icon: 'device-floppy',
    keys: ['Mod+S'],
    everywhere: true,
    // Applies even if nothing has changed, so Mod+S in an open project doesn't bring up the
    // browser's own save dialog.
    applies: () => true,
    run: save,
  },
  {
    id: 'select-all',
    text: 'resources.show_all',
    icon: 'select-all',
    keys: ['Mod+A'],
    applies: isLarge,
    run: selectAll,
  },
  {
    id: 'select-nothing',
    text: 'topmenu.dropdown_unselect_all',
    icon: 'deselect',
    keys: ['Escape'],
    applies: ({ editor }) => editor.selection().length > 0,
    run: selectNothing,
  },
  {
    id: 'copy-page-style',
    text: 'right_click_menu.copy_page_style_right_click',
    icon: 'color-picker',
    applies: isLarge,
    run: copyPageStyle,
  },
  {
    id: 'paste-page-style',
    text: 'right_click_menu.paste_page_style_right_click',
    icon: 'brush',
    applies: (session) => isLarge(session) && !!session.clipboard.pageStyle(),
    run: pastePageStyle,
  },
  {
    id: 'duplicate-page',
    text: 'right_click_menu.clone_spread',
    icon: 'copy',
    // Neither a cover nor a view without an open page can be duplicated, whatever canAddPage says.
    applies: (session) => {
      const page = session.editor.page();
      return !!page && page.kind !== 'cover' && canAddPage(session);
    },
    run: (session) => duplicatePage(session, session.view.page()),
  },
  {
    id: 'delete-page',
    text: 'right_click_menu.delete_page_right_click',
    icon: 'trash',
    // canDeletePage takes the position of the page, while deletePage takes its id. The position is
    // -1 if no page of the project has the id in view.
    applies: (session) => {
      const { pages } = session.editor.project();
      return canDeletePage(
        session,
        pages.findIndex(({ id }) => id === session.view.page()),
      );
    },
    whyNot: whyPageStays,
    run: (session) => deletePage(session, session.view.page()),
  },
  {
    id: 'clear-page',
    text: 'footer.clear_pages',
    icon: 'eraser',
    applies: (session) => isLarge(session) && canClearPage(session),
    run: clearPage,
  },
  {
    id: 'rotate-product',
    text: 'modal.rotate_title',
    icon: 'rotate',
    applies: ({ product }) => canTurn(product()),
    run(session) {
      const { editor, product, wish } = session;
      // This empty object is a token, like the press of a held key. The rotation and the follow-up
      // of the editor's kind get the same one, so that their changes can form one undo step.
      const step = {};
      wish.update((before) => ({ ...before, keepsOrientation: true }));
      editor.change('rotate_product', (project) => rotateProduct(project, product()), step);
      return session.kind.onProductRotated(session, step);
    },
  },
  {
    id: 'zoom-in',
    text: 'topmenu.zoom_in',
    icon: 'plus',
    keys: ['Mod++', 'Mod+Shift++', 'Mod+='],
    // Plus is matched with and without Shift because keyboards differ in how it is typed. On those
    // where it shares a key with the equals sign, Shift isn't needed.
    applies: (session) => isLarge(session) && session.view.zoom() < maxPageZoom,
    run: (session) => zoomBy(session, zoomStep),
  },
  {
    id: 'zoom-out',
    text: 'topmenu.zoom_out',
    icon: 'minus',
    keys: ['Mod+-'],
    applies: (session) => isLarge(session) && session.view.zoom() > 1,
    // The reciprocal of the factor for zooming in, so that a step out undoes a step in.
    run: (session) => zoomBy(session, 1 / zoomStep),
  },
  {
    id: 'zoom-reset',
    text: 'topmenu.zoom_reset',
    icon: 'zoom-reset',
    keys: ['Mod+0'],
    // At a zoom of 1 there is nothing to reset, and zooming out doesn't apply either.
    applies: (session) => isLarge(session) && session.view.zoom() > 1,
    run: ({ view }) => view.zoom.set(1),
  },
];
