/*
 * Describes one kind of editor as a single object of commands, menus, panels, settings and
 * callbacks. It starts from `usual`, and because that spread comes first, the keys below it win.
 * The menus refer to commands by name, so a name used there needs its counterpart in `commands`.
 * Functions such as `beginWithQuestions` and `continueWithPhotos` are handed over here without
 * being called. The last two methods work on the `Workspace` that they get from the session, where
 * projects are held as tabs.
 */
import { SIMPLE_EDITORS } from '#web/api/operations/catalogue';
import { simplePolicy } from '#web/canvas/policy';
import { sharedCommand, sharedCommands } from '#web/editors/shared/commands/shared-commands';
import type { EditorKind } from '#web/editors/shared/editor-kind';
import { applyPackToPages } from '#web/editors/shared/packs/pack-tools';
import { calendarPanel, layoutsPanel } from '#web/editors/shared/panel';
import { usual } from '#web/editors/shared/usual';
import { closeGaps, hasAllPhotosOfDraft, mayReplaceStored } from './assistant/undecided';
import { addFormat } from './copies/add-format';
import { printAs } from './copies/print-as';
import { addToOpenSide, nameOfOpenSide } from './pages/open-side';
import { addSet, arrangePhotos, mixPhotos, nextLayout, pictureOff, previewPage, removeSet } from './pages/page-tools';
import { exceptForPrints, withPrintFormat } from './pages/print-pages';
import { removeSelected } from './pages/remove';
import { assistantPanel, designPanel, photosByDay, textsPanel } from './panels';
import { beginWithQuestions, continueWithPhotos } from './start/begin';
import { Workspace } from './workspace/workspace';

/**
 * Used for both the commands and a row of the object menu, so that the two stay in step. A name
 * added here appears in both and has to be one that `sharedCommands` accepts.
 */
const sizes = ['wider', 'narrower', 'higher', 'lower', 'turn-left', 'turn-right'];

/** The simple editor. It lays out pages automatically around their photos, and opens several projects in tabs. */
export const simple: EditorKind = {
  ...usual,
  name: 'VIREO-LITE',
  offeredAs: SIMPLE_EDITORS,

  commands: [
    ...[arrangePhotos, nextLayout, mixPhotos, pictureOff, previewPage, printAs],
    ...[addSet('copy', 'copy'), addSet('blank', 'plus'), removeSet, addFormat],
    ...sharedCommands('undo', 'redo', 'save', 'select-nothing', 'zoom-in', 'zoom-out', 'zoom-reset'),
    ...sharedCommands('duplicate-page', 'delete-page', 'copy'),
    ...sharedCommands('paste', 'duplicate', 'front', 'back', 'photo-as-background').map(exceptForPrints),
    sharedCommand('delete', { run: removeSelected }),
    ...sharedCommands('ArrowLeft', 'ArrowRight', 'ArrowUp', 'ArrowDown', ...sizes),
    ...sharedCommands('edit-photo', 'photo-smaller', 'photo-larger', 'rotate-picture'),
    sharedCommand('mirror-horizontal', { text: 'filter_effect.mirror_h_icon_text' }),
    ...sharedCommands('write', 'bold', 'italic', 'capitals', 'turn-spine-text'),
  ],
  menu: {
    object: [
      { entries: ['copy', 'paste', 'duplicate'] },
      { entries: ['turn-spine-text', 'rotate-picture', 'mirror-horizontal', 'photo-as-background'] },
      { title: 'canvas.size_and_turn', entries: sizes, isRow: true },
      { entries: ['front', 'back'] },
      { entries: ['delete'] },
    ],
    page: [
      {
        entries: ['paste', 'arrange-photos', 'next-layout', 'mix-photos', 'background-off', 'preview-page', 'print-as'],
      },
      { entries: ['duplicate-page', 'delete-page'] },
    ],
  },
  panels: [
    photosByDay,
    exceptForPrints(designPanel),
    exceptForPrints(layoutsPanel),
    exceptForPrints(textsPanel),
    calendarPanel,
    assistantPanel,
  ],
  beginsWithPanel: true,

  policy: simplePolicy,
  alwaysLaysOut: true,
  pastesAround: true,
  drawsMonths: true,
  dressPages: applyPackToPages,

  expectsManyPhotos: true,
  photoTarget: {
    name: nameOfOpenSide,
    tooltip: 'lite.editor_left_panel.add_to_page',
    usedText: 'lite.editor_left_panel.item_filter_placed',
    add: addToOpenSide,
  },
  begin: beginWithQuestions,
  onPhotosAdded: continueWithPhotos,
  onPhotosLost: closeGaps,

  isForGuests: false,
  form: 'simple',
  whole: withPrintFormat,
  savesItself: mayReplaceStored,
  maySave: hasAllPhotosOfDraft,
  // The pro editor is for customers who want to check every detail.
  unmarkedFlaws: ['lowResolution', 'limitedResolution', 'textCutOff', 'throughSpineTxt', 'missingCharacters'],
  /** Closes the project's tab. The other tabs stay open. */
  async leave(session) {
    const workspace = session.get(Workspace);
    workspace.closeTabOf(session);
    // The tabs are counted after this one has been closed. With two open tabs, one remains and the
    // customer stays in the editor. With a single tab, none remains and the usual way of leaving
    // follows. Counting before closing would find at least this tab and never leave.
    if (!workspace.tabs().length) await usual.leave(session);
  },
  // Replaces the project's tab with one for the copy. Unlike `leave`, it doesn't look at the
  // number of tabs left, because the next tab is requested right after closing, even if this was
  // the last one.
  async switchToCopy(session, albumCode) {
    const workspace = session.get(Workspace);
    workspace.closeTabOf(session);
    // The copy keeps the product code of the session, and only the album code is new. The session
    // is still read here after its tab has been closed, so closing must not make its product
    // unavailable.
    workspace.show({ productCode: session.product().productCode, albumCode });
  },
};
