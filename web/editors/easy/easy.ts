import { easyPolicy } from '#web/canvas/policy';
import { offerLaterPhotos } from '#web/editors/shared/auto-design/later-photos';
import { openSelectDateModal } from '#web/editors/shared/calendar/calendar-dialog';
import { sharedCommand, sharedCommands } from '#web/editors/shared/commands/shared-commands';
import { hasThemes } from '#web/editors/shared/design/themes/choose-theme';
import type { EditorKind } from '#web/editors/shared/editor-kind';
import { usual } from '#web/editors/shared/usual';
import { Steps } from './steps';

const { applies: canDelete } = sharedCommand('delete');

/** The easy editor, for quick books and calendars in small windows: photos, a theme, pages, and into the cart. */
export const easy: EditorKind = {
  ...usual,
  name: 'VIREO-EASY-EDITOR',
  // The shop has no word for this editor, which opens what the pro editor does.
  offeredAs: ['VIREO-PRO'],

  commands: [
    ...sharedCommands('undo', 'redo', 'save', 'select-nothing', 'bold', 'italic', 'capitals'),
    // Photos stay in the holders of their layout; a text that nobody wants any more can go.
    sharedCommand('delete', {
      applies: (session) =>
        canDelete(session) && session.editor.selected().every(({ elementType }) => elementType === 'text'),
    }),
  ],
  steps: [
    { id: 'photos', text: 'resources.menu_photos' },
    { id: 'designs', text: 'label_theme', applies: hasThemes },
    { id: 'pages', text: 'totalpages' },
  ],

  policy: easyPolicy,
  alwaysLaysOut: true,
  laysOutExactly: true,

  begin: openSelectDateModal,
  // On a page the customer has a place for the photo in mind.
  photosCame: (session, { chosen }) =>
    session.get(Steps).open() === 'photos' ? offerLaterPhotos(session, chosen) : undefined,
  // Nothing lies beside the layout.
  addOrReplace: async () => 'replace',
};
