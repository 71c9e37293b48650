import type { ProSession } from '../pro-session';
import { canCopy, copySelected, paste } from '../objects/copying';
import { deleteSelected } from '../objects/deleting';
import { canLock, setLocked } from '../objects/locking';
import { isLocked, mayUse, selectedObjects } from '../objects/rights';
import { type Direction, hasDepth, restack } from '../objects/stacking';
import { save } from '../saving';

/** Something the customer can do. Buttons, keys and the context menu all read it from here. */
export interface Command {
  readonly id: string;
  /** Key of its name in the texts. */
  readonly text: string;
  readonly icon: string;
  /** As in "Mod+Z"; "Mod" is the command key of a Mac and Ctrl elsewhere. */
  readonly keys?: readonly string[];
  /** Its keys work in fields and dialogs too. */
  readonly everywhere?: true;
  readonly applies: (session: ProSession) => boolean;
  /** `press` is the same object for as long as a key is held: changes with it are one step. */
  readonly run: (session: ProSession, press?: object) => unknown;
}

const any = (session: ProSession, has: (object: ReturnType<typeof selectedObjects>[number]) => boolean): boolean =>
  selectedObjects(session).some(has);

const depth = (id: string, direction: Direction, text: string, icon: string): Command => ({
  id,
  text: `right_click_menu.${text}`,
  icon,
  applies: (session) => any(session, hasDepth),
  run: (session) => restack(session, direction),
});

export const commands: readonly Command[] = [
  {
    id: 'undo',
    text: 'topmenu.home_undo_text',
    icon: 'arrow-back-up',
    keys: ['Mod+Z'],
    applies: ({ editor }) => editor.history.canUndo(),
    run: ({ editor }) => editor.history.undo(),
  },
  {
    id: 'redo',
    text: 'topmenu.home_redo_text',
    icon: 'arrow-forward-up',
    keys: ['Ctrl+Y', 'Meta+Shift+Z'],
    applies: ({ editor }) => editor.history.canRedo(),
    run: ({ editor }) => editor.history.redo(),
  },
  {
    id: 'save',
    text: 'topmenu.home_save_text',
    icon: 'device-floppy',
    keys: ['Mod+S'],
    everywhere: true,
    applies: () => true,
    run: save,
  },
  {
    id: 'copy',
    text: 'right_click_menu.copy_object_right_click',
    icon: 'copy',
    keys: ['Mod+C'],
    applies: (session) => any(session, canCopy),
    run: copySelected,
  },
  {
    id: 'paste',
    text: 'right_click_menu.paste_object_right_click',
    icon: 'clipboard',
    keys: ['Mod+V'],
    applies: ({ clipboard, view }) => !!clipboard.copied() && view() === 'page',
    run: (session) => paste(session),
  },
  {
    id: 'lock',
    text: 'topmenu.unlock_object_tooltip',
    icon: 'lock-open',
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
  depth('forward', 'forward', 'bring_forword_right_click', 'stack-forward'),
  depth('front', 'front', 'bring_to_front_right_click', 'stack-front'),
  depth('backward', 'backward', 'send_backward_right_click', 'stack-backward'),
  depth('back', 'back', 'send_to_back_right_click', 'stack-back'),
  {
    id: 'delete',
    text: 'topmenu.delete_object_tooltip',
    icon: 'trash',
    keys: ['Delete', 'Backspace'],
    applies: (session) => any(session, (object) => mayUse(session, object, 'delete')),
    run: deleteSelected,
  },
];

export function commandOf(id: string): Command {
  const command = commands.find((each) => each.id === id);
  if (!command) throw new Error(`no command ${id}`);
  return command;
}
