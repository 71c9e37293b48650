/*
 * Describes the instant editor as a single object of settings and functions, which InstantEditor
 * hands to `editorProviders`. The entries of `usual` are spread first, so an entry below replaces
 * the one with the same name and the others stay in force; moving the spread to the end would undo
 * the changes. The menu names commands by their IDs, so an ID that is added there should also be
 * among the commands. Two shared commands are adapted: mirroring gets another label, and deleting
 * runs `removeSelected`. The functions for photos, prints and words come from this editor's own
 * folders.
 */
import { SIMPLE_EDITORS } from '#web/api/operations/catalogue';
import { instantPolicy } from '#web/canvas/policy';
import { sharedCommand, sharedCommands } from '#web/editors/shared/commands/shared-commands';
import type { EditorKind } from '#web/editors/shared/editor-kind';
import { applyPackToPages } from '#web/editors/shared/packs/pack-tools';
import { calendarPanel } from '#web/editors/shared/panel';
import { mayReplace } from '#web/editors/shared/photos/borders';
import { usual } from '#web/editors/shared/usual';
import { removeSelected } from './page/remove';
import { layoutsPanel, masksPanel, packsPanel } from './panels';
import { replaceOrPrint } from './retro/prints-of-one';
import { addTicked, onPhotosAdded } from './start/added-photos';
import { beginWithPhotos } from './start/first-photos';
import { takeWords } from './texts/add-role';

/** The instant editor for products with pages. It starts with the photos and fills the pages automatically. */
export const instant: EditorKind = {
  ...usual,
  name: 'VIREO-INSTANT',
  offeredAs: SIMPLE_EDITORS,

  // Photos, texts and designs have fixed places here, so commands that rearrange them are left to the pro editor.
  commands: [
    ...sharedCommands('undo', 'redo', 'save', 'select-nothing', 'zoom-in', 'zoom-out', 'zoom-reset'),
    ...sharedCommands('duplicate-page', 'delete-page', 'copy', 'paste', 'copy-style', 'paste-style'),
    ...sharedCommands('forward', 'backward', 'ArrowLeft', 'ArrowRight', 'ArrowUp', 'ArrowDown'),
    ...sharedCommands('edit-photo', 'rotate-picture', 'photo-as-background', 'bold', 'italic', 'capitals'),
    sharedCommand('mirror-horizontal', { text: 'filter_effect.mirror_h_icon_text' }),
    sharedCommand('delete', { run: removeSelected }),
  ],
  menu: {
    object: [
      { entries: ['copy', 'paste', 'copy-style', 'paste-style'] },
      { entries: ['rotate-picture', 'mirror-horizontal', 'photo-as-background'] },
      { entries: ['forward', 'backward'] },
      { entries: ['delete'] },
    ],
    page: [{ entries: ['paste'] }, { entries: ['duplicate-page', 'delete-page'] }],
  },
  panels: [packsPanel, layoutsPanel, masksPanel, calendarPanel],

  policy: instantPolicy,
  alwaysLaysOut: true,
  laysOutExactly: true,
  writesBeside: true,
  takeWords,
  meansOnlyPhoto: true,
  blursGround: true,
  packsTakeBorders: true,
  drawsMonths: true,
  minMembers: 2,
  dressPages: applyPackToPages,

  knowsPhotosByTime: true,
  printsAtOnce: false,
  countsPrints: false,
  photoTarget: {
    // The name is a function, so it can be asked for when it is needed, while the two texts below
    // are fixed translation keys. Adding goes through this editor's own `addTicked`.
    name: () => '',
    tooltip: 'se.side_panel.add_all_photos_tooltip_text',
    usedText: 'resources.show_used',
    add: addTicked,
  },
  onPhotosAdded,
  addOrReplace: replaceOrPrint,
  mayReplaceLook: mayReplace,

  begin: beginWithPhotos,
  needsAllPhotos: true,
  confirmsOrder: true,
};
