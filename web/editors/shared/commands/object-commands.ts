/*
 * Lists what the customer can do with the selected objects, from copying and pasting to locking,
 * stacking, aligning, moving and deleting. Small factories build the entries that differ only in
 * direction, the others are written out. An entry first decides from the selection, the rights and
 * the clipboard whether it applies, and then hands the work to the functions for objects. Many
 * entries need just one suitable object in a mixed selection.
 */
import { isLocked, type PageObject } from '#web/document/project';
import { type Alignment, alignSelected, movable, spaceSelected } from '../objects/aligning';
import { canPasteWords, copyWords, hasWords, pasteWords, pasteWordsEverywhere } from '../objects/copies/copied-texts';
import { canCopy, canDuplicate, copySelected, copyToPages, duplicateSelected, paste } from '../objects/copies/copying';
import { canPasteStyle, copyStyle, hasStyle, pasteStyle } from '../objects/copies/styles';
import { deleteSelected } from '../objects/deleting';
import { canLock, setLocked } from '../objects/locking';
import { canNudge, nudge } from '../objects/nudging';
import { canBeHandled, resizeSelected, turnSelected } from '../objects/resizing';
import { canUse, isAllowed, mayAdd, selectedObjects } from '../objects/rights';
import { type Direction, hasDepth, restack } from '../objects/stacking';
import { pickedPages } from '../pages/page-selection';
import type { ProjectSession } from '../project-session';
import type { Command } from './command';

/** Commands for the selected objects. */

const any = (session: ProjectSession, has: (object: PageObject) => boolean): boolean =>
  selectedObjects(session).some(has);
/**
 * Takes the session first and returns a test for one object, so that it can be passed to `any`.
 * The object must be copyable and of a type that the customer may add.
 */
const isForOthers =
  (session: ProjectSession) =>
  (object: PageObject): boolean =>
    canCopy(object) && mayAdd(session, object.elementType);
const several = ({ editor }: ProjectSession): boolean => editor.project().pages.length > 1;

/**
 * The direction is both the command's id and the argument for restack, so an id can't be renamed
 * here alone.
 */
const depth = (id: Direction, text: string, icon: string): Command => ({
  id,
  text: `right_click_menu.${text}`,
  icon,
  applies: (session) => isAllowed(session, 'showLayer') && any(session, hasDepth),
  run: (session) => restack(session, id),
});

/**
 * The id gets a prefix, but alignSelected gets the bare alignment: 'ha' becomes the command
 * 'align-ha' and still aligns by 'ha'.
 */
const alignment = (id: Alignment, text: string, icon: string): Command => ({
  id: `align-${id}`,
  text: `right_click_menu.align_${text}_to_page_right_click`,
  icon,
  applies: (session) => canUse(session, 'align'),
  run: (session) => alignSelected(session, id),
});

const spacing = (axis: 'x' | 'y', text: string, icon: string): Command => ({
  id: `space-${axis}`,
  text: `web.space_evenly_${text}`,
  icon,
  // Two objects have only one gap between them, so there is nothing to even out. Three movable
  // ones are the least.
  applies: (session) => movable(session).length > 2,
  run: (session) => spaceSelected(session, axis),
});

/**
 * The key's name is also the command's id. Keys are compared as whole strings, so ArrowRight
 * moves, Shift+ArrowRight widens and Mod+ArrowRight turns, without getting in each other's way.
 */
const arrow = (key: string, across: number, down: number): Command => ({
  id: key,
  text: 'canvas.drag_tool',
  icon: 'arrows-move',
  keys: [key],
  applies: canNudge,
  // The press stays the same object while the key is held, so the repeated small moves become one
  // undo step. Resizing and turning pass it on for the same reason.
  run: (session, { press }) => nudge(session, across, down, press),
});

/**
 * Positive numbers enlarge and negative ones shrink. Down counts as positive, so Shift+ArrowDown
 * makes an object higher with 0 and 1, and Shift+ArrowUp makes it lower with 0 and -1.
 */
const size = (id: string, icon: string, key: string, across: number, down: number): Command => ({
  id,
  text: `canvas.${id}`,
  icon,
  keys: [`Shift+${key}`],
  applies: (session) => canBeHandled(session, 'resize'),
  run: (session, { press }) => resizeSelected(session, across, down, press),
});

/**
 * The way is 1 for clockwise and -1 for the opposite direction.
 */
const turn = (id: string, icon: string, key: string, way: 1 | -1): Command => ({
  id,
  text: `canvas.${id}`,
  icon,
  keys: [`Mod+${key}`],
  applies: (session) => canBeHandled(session, 'turn'),
  run: (session, { press }) => turnSelected(session, way, press),
});

export const objectCommands: readonly Command[] = [
  {
    id: 'copy',
    text: 'right_click_menu.copy_object_right_click',
    icon: 'copy',
    keys: ['Mod+C'],
    // If nothing selected can be copied, Mod+C isn't intercepted and the browser handles it.
    applies: (session) => any(session, canCopy),
    run(session) {
      copySelected(session);
      session.toasts.info('toaster.copied');
    },
  },
  {
    id: 'copy-text',
    text: 'right_click_menu.copy_text_only_right_click',
    icon: 'clipboard-text',
    applies: hasWords,
    run: copyWords,
  },
  {
    id: 'copy-style',
    text: 'right_click_menu.copy_object_style_right_click',
    icon: 'color-picker',
    applies: (session) => any(session, hasStyle),
    run: copyStyle,
  },
  {
    id: 'duplicate',
    text: 'right_click_menu.duplicate_right_click',
    icon: 'copy-plus',
    // Both conditions must hold for the same object. One that can be duplicated and another of a
    // permitted type aren't enough together.
    applies: (session) => any(session, (object) => canDuplicate(object) && mayAdd(session, object.elementType)),
    run: duplicateSelected,
  },
  {
    id: 'paste',
    text: 'right_click_menu.paste_object_right_click',
    icon: 'clipboard',
    // There are no keys here because Mod+V arrives as a paste event. CommandKeys looks for the id
    // 'paste' then, so the id must stay. One copied object of a permitted type is enough for the
    // command to apply.
    applies: (session) =>
      session.view.mode() === 'page' &&
      !!session.clipboard.copied()?.objects.some(({ elementType }) => mayAdd(session, elementType)),
    // The point is set if the command comes with a clicked place, and undefined after a paste
    // event. The message appears only if paste reports a result, so a paste that does nothing
    // stays silent.
    async run(session, { at }) {
      if (await paste(session, at)) session.toasts.info('toaster.pasted');
    },
  },
  {
    id: 'paste-text',
    text: 'right_click_menu.paste_text_right_click',
    icon: 'clipboard-typography',
    applies: canPasteWords,
    run: pasteWords,
  },
  {
    id: 'paste-text-everywhere',
    text: 'right_click_menu.paste_text_all_pages_right_click',
    icon: 'clipboard-list',
    // Needs copied text but no selected object, because the text isn't meant for the selection.
    applies: ({ clipboard }) => !!clipboard.text(),
    run: pasteWordsEverywhere,
  },
  {
    id: 'paste-style',
    text: 'right_click_menu.paste_object_style_right_click',
    icon: 'brush',
    applies: canPasteStyle,
    run: pasteStyle,
  },
  {
    id: 'copy-to-all-pages',
    text: 'right_click_menu.copy_allpages_right_click',
    icon: 'files',
    // With a single page there is no other page to copy to.
    applies: (session) => several(session) && any(session, isForOthers(session)),
    run: (session) => copyToPages(session, 'all'),
  },
  {
    id: 'copy-to-selected-pages',
    text: 'right_click_menu.copy_selected_pages_right_click',
    icon: 'checkbox',
    // The number of pages isn't checked here, only that some are picked.
    applies: (session) => pickedPages(session).length > 0 && any(session, isForOthers(session)),
    run: (session) => copyToPages(session, 'selected'),
  },
  {
    id: 'lock',
    text: 'topmenu.unlock_object_tooltip',
    icon: 'lock-open',
    // In a mixed selection both this command and its counterpart apply: with one locked and one
    // unlocked object, the customer can lock or unlock.
    applies: (session) => any(session, (object) => canLock(session, object) && !isLocked(object)),
    run: (session) => setLocked(session, true),
  },
  {
    id: 'unlock',
    text: 'topmenu.lock_object_tooltip',
    icon: 'lock',
    applies: (session) => any(session, (object) => canLock(session, object) && isLocked(object)),
    run: (session) => setLocked(session, false),
  },
  depth('forward', 'bring_forword_right_click', 'stack-forward'),
  depth('front', 'bring_to_front_right_click', 'stack-front'),
  depth('backward', 'send_backward_right_click', 'stack-backward'),
  depth('back', 'send_to_back_right_click', 'stack-back'),
  alignment('left', 'left', 'layout-align-left'),
  alignment('ha', 'center_horizontal', 'layout-align-center'),
  alignment('right', 'right', 'layout-align-right'),
  alignment('top', 'top', 'layout-align-top'),
  alignment('va', 'center_vertical', 'layout-align-middle'),
  alignment('bottom', 'bottom', 'layout-align-bottom'),
  spacing('x', 'across', 'layout-distribute-vertical'),
  spacing('y', 'down', 'layout-distribute-horizontal'),
  arrow('ArrowLeft', -1, 0),
  arrow('ArrowRight', 1, 0),
  arrow('ArrowUp', 0, -1),
  arrow('ArrowDown', 0, 1),
  size('wider', 'arrow-autofit-width', 'ArrowRight', 1, 0),
  size('narrower', 'viewport-narrow', 'ArrowLeft', -1, 0),
  size('higher', 'arrow-autofit-height', 'ArrowDown', 0, 1),
  size('lower', 'viewport-short', 'ArrowUp', 0, -1),
  turn('turn-right', 'rotate-clockwise-2', 'ArrowRight', 1),
  turn('turn-left', 'rotate-2', 'ArrowLeft', -1),
  {
    id: 'delete',
    text: 'topmenu.delete_object_tooltip',
    icon: 'trash',
    keys: ['Delete', 'Backspace'],
    // While a text is typed on the page, CommandKeys gives Delete and Backspace back to the text
    // before it runs a command. In a field they don't reach this command either, because it has
    // neither `everywhere` nor `whileTyping`. Adding one of these would delete whole objects
    // during typing.
    applies: (session) => canUse(session, 'delete'),
    run: deleteSelected,
  },
];
