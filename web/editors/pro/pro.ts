import { proPolicy } from '#web/canvas/policy';
import { autoDesignConfirm, canAutoDesign, isProjectNotEmpty } from '#web/editors/shared/auto-design/auto-design';
import { offerLaterPhotos } from '#web/editors/shared/auto-design/later-photos';
import { openSelectDateModal } from '#web/editors/shared/calendar/calendar-dialog';
import { sharedCommands } from '#web/editors/shared/commands/shared-commands';
import { putTurnedDesign } from '#web/editors/shared/design/apply-theme';
import { DesignStore } from '#web/editors/shared/design/design-store';
import type { EditorKind } from '#web/editors/shared/editor-kind';
import { calendarPanel, photosPanel } from '#web/editors/shared/panel';
import { showFirstPreview } from '#web/editors/shared/preview/open-preview';
import { isSmallWindow } from '#web/editors/shared/small-window';
import { usual } from '#web/editors/shared/usual';
import { offerDesign, offerPhotos } from './auto-design/first-steps';
import {
  backgrounds,
  cliparts,
  designsPanel,
  frames,
  layoutsPanel,
  masks,
  overlays,
  textsPanel,
  themes,
} from './panels';

const alignments = ['align-left', 'align-ha', 'align-right', 'align-top', 'align-va', 'align-bottom'];
const spacings = ['space-x', 'space-y'];
const sizes = ['wider', 'narrower', 'higher', 'lower', 'turn-left', 'turn-right'];

/** The pro editor: every page can be designed freely. */
export const pro: EditorKind = {
  ...usual,
  name: 'VIREO-PRO',
  offeredAs: ['VIREO-PRO'],

  commands: [
    ...sharedCommands('undo', 'redo', 'save', 'zoom-in', 'zoom-out', 'zoom-reset', 'rotate-product'),
    ...sharedCommands('duplicate-page', 'clear-page', 'delete-page', 'copy-page-style', 'paste-page-style'),
    ...sharedCommands('select-all', 'select-nothing', 'delete', 'duplicate', 'lock', 'unlock'),
    ...sharedCommands('copy', 'copy-text', 'copy-style', 'copy-to-all-pages', 'copy-to-selected-pages'),
    ...sharedCommands('paste', 'paste-text', 'paste-style', 'paste-text-everywhere'),
    ...sharedCommands('front', 'forward', 'backward', 'back', ...alignments, ...spacings),
    ...sharedCommands('ArrowLeft', 'ArrowRight', 'ArrowUp', 'ArrowDown', ...sizes),
    ...sharedCommands('edit-photo', 'photo-smaller', 'photo-larger', 'rotate-picture', 'fit-photo', 'fill-page'),
    ...sharedCommands('mirror-horizontal', 'mirror-vertical', 'photo-as-background'),
    ...sharedCommands('write', 'turn-spine-text', 'capitals', 'bold', 'italic'),
    ...sharedCommands('text-left', 'text-center', 'text-right'),
  ],
  menu: {
    object: [
      { entries: ['duplicate', 'copy', 'copy-text', 'copy-style', 'paste', 'paste-text', 'paste-style'] },
      { entries: ['copy-to-all-pages', 'copy-to-selected-pages'] },
      {
        title: 'right_click_menu.show_layes_right_click',
        entries: ['front', 'forward', 'backward', 'back'],
        isRow: true,
      },
      {
        title: 'right_click_menu.align_to_page_right_click',
        entries: [...alignments, ...spacings],
        isRow: true,
      },
      { title: 'canvas.size_and_turn', entries: sizes, isRow: true },
      { entries: ['turn-spine-text', 'edit-photo', 'fit-photo', 'fill-page', 'photo-as-background'] },
      { entries: ['lock', 'unlock', 'delete'] },
    ],
    page: [
      { entries: ['paste', 'copy-page-style', 'paste-page-style', 'paste-text-everywhere'] },
      { entries: ['duplicate-page', 'clear-page', 'delete-page'] },
    ],
  },
  panels: [
    photosPanel,
    backgrounds,
    overlays,
    cliparts,
    masks,
    frames,
    textsPanel,
    designsPanel,
    themes,
    layoutsPanel,
    calendarPanel,
  ],
  beginsWithPanel: true,

  policy: proPolicy,
  onProductRotated: (session, step) => putTurnedDesign(session, session.get(DesignStore), step),

  async begin(session) {
    showFirstPreview(session);
    await openSelectDateModal(session);
    await offerPhotos(session);
  },
  onPhotosAdded(session, { chosen }) {
    // Shows the photos panel when the first photos arrive, even if they were added from another panel.
    if (chosen.length === session.editor.project().photos.length && !isSmallWindow()) session.panels.show('photos');
    return isProjectNotEmpty(session) ? offerLaterPhotos(session, chosen) : offerDesign(session);
  },
  designPages: (session) => (canAutoDesign(session) ? () => autoDesignConfirm(session) : undefined),
  savesItself: () => false,
};
