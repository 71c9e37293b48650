import { easyPolicy } from '#web/canvas/policy';
import { offerLaterPhotos } from '#web/editors/shared/auto-design/later-photos';
import { openSelectDateModal } from '#web/editors/shared/calendar/calendar-dialog';
import { sharedCommand, sharedCommands } from '#web/editors/shared/commands/shared-commands';
import { hasThemes } from '#web/editors/shared/design/themes/choose-theme';
import type { EditorKind } from '#web/editors/shared/editor-kind';
import { usual } from '#web/editors/shared/usual';
import { Steps } from './steps';

const { applies: canDelete } = sharedCommand('delete');

/** The easy editor for quick books and calendars in small windows. Its steps are photos, theme, pages and cart. */
export const easy: EditorKind = {
  ...usual,
  name: 'VIREO-EASY-EDITOR',
  // The shop doesn't know this editor. It opens the projects of the pro editor.
  offeredAs: ['VIREO-PRO'],
  // Its "Cancel" button would otherwise keep what was saved in the meantime.
  savesItself: () => false,

  commands: [
    ...sharedCommands('undo', 'redo', 'save', 'select-nothing', 'bold', 'italic', 'capitals'),
    // Only texts can be deleted. Photos stay in the holders of their layout.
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
  // In the pages step, customers add a photo for a certain place, so nothing is offered.
  onPhotosAdded: (session, { chosen }) =>
    session.get(Steps).open() === 'photos' ? offerLaterPhotos(session, chosen) : undefined,
  // A dropped photo always replaces one, because pages have no room outside their layout.
  addOrReplace: async () => 'replace',
};
