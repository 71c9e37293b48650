/*
 * Describes actions on the selected texts as data: when each applies, whether it is on, and what
 * it runs. The functions get the session on each call, so they read the current selection and keep
 * no state. Styling is left to text-tools, while turning a spine's text changes the project
 * directly.
 */
import { withObjects } from '#web/document/changes';
import { isContentLocked, SPINE_TEXT } from '#web/document/project';
import { canBe } from '#web/document/texts/text-styles';
import type { Command } from '../commands/command';
import { canUse, selectedObjects } from '../objects/rights';
import type { ProjectSession } from '../project-session';
import { openTextDialog } from './text-dialog';
import { alignText, changeCase, selectedLook, selectedTexts, toggleBold, toggleItalic } from './text-tools';

/** Written out, because the build only includes icons whose names are in the code. */
export const alignIcons = { left: 'align-left', center: 'align-center', right: 'align-right' } as const;

const align = (way: 'left' | 'center' | 'right'): Command => ({
  id: `text-${way}`,
  text: `modal.text_alignment_${way}_tooltip`,
  icon: alignIcons[way],
  applies: (session) => canUse(session, 'textAlign'),
  // A text without an alignment counts as left. If one selected text is left and another centred,
  // none of the three commands is on.
  isOn: (session) => selectedTexts(session).every(({ textAlign = 'left' }) => textAlign === way),
  run: (session) => alignText(session, way),
});

const canBecome = (session: ProjectSession, style: 'bold' | 'italic'): boolean => {
  // The look comes from the first selected text, or from the characters chosen while typing, so
  // that one font decides even if several texts are selected.
  const look = selectedLook(session);
  return !!look && canUse(session, style) && canBe(look.fontFamily, style);
};

export const textCommands: readonly Command[] = [
  {
    id: 'write',
    text: 'canvas.text_object_tooltip',
    icon: 'pencil',
    keys: ['Enter'],
    applies: (session) => {
      // Applies to exactly one selected object, which must be a text with unlocked content.
      const [text, ...others] = selectedObjects(session);
      return text?.elementType === 'text' && !others.length && !isContentLocked(text);
    },
    run: (session) => {
      // The assertions on `text` below rely on `applies` having held, because with an empty
      // selection there would be none.
      const [text] = selectedTexts(session);
      // The text on a spine is edited in a dialog, as after a double click.
      const isTypedHere = session.editor.policy.typing === 'page' && text!.name !== SPINE_TEXT;
      if (isTypedHere) session.view.stage()?.type(text!.elementId, 'end');
      else void openTextDialog(session, text!);
    },
  },
  {
    id: 'turn-spine-text',
    text: 'lite.editor_editing_area.toolbar_rotate_spine',
    icon: 'rotate-2',
    applies: (session) => selectedObjects(session)[0]?.name === SPINE_TEXT,
    // The remainder keeps the angle below a full turn: 0 becomes 180, 180 becomes 0, and 270
    // becomes 450 % 360 = 90. Running the command twice restores the angle.
    run: ({ editor }) =>
      editor.change('object_rotate', (project) =>
        withObjects(project, editor.selection(), (text) => ({ ...text, angle: (text.angle + 180) % 360 })),
      ),
  },
  {
    id: 'capitals',
    text: 'topmenu.text_case_tooltip',
    icon: 'letter-case-upper',
    applies: (session) => canUse(session, 'capitals'),
    run: changeCase,
  },
  {
    id: 'bold',
    text: 'topmenu.text_bold_tooltip',
    icon: 'bold',
    applies: (session) => canBecome(session, 'bold'),
    // Without a selected text the look is undefined, which counts as not bold.
    isOn: (session) => selectedLook(session)?.fontWeight === 'bold',
    run: toggleBold,
  },
  {
    id: 'italic',
    text: 'topmenu.text_italic_tooltip',
    icon: 'italic',
    applies: (session) => canBecome(session, 'italic'),
    isOn: (session) => selectedLook(session)?.fontStyle === 'italic',
    run: toggleItalic,
  },
  align('left'),
  align('center'),
  align('right'),
];
