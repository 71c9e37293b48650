/*
 * Describes the photo print editor to the shared editor code, as one object of settings and
 * callbacks. It starts from `usual` and sets what differs for prints. Callbacks that depend on the
 * visible format look it up in `PrintFormats` at each call, so the object holds no state of its
 * own and can serve several sessions.
 */
import { SIMPLE_EDITORS } from '#web/api/operations/catalogue';
import { instantPolicy } from '#web/canvas/policy';
import { photoUses } from '#web/document/changes';
import { printResolutions } from '#web/document/placement/print-size';
import { sharedCommands } from '#web/editors/shared/commands/shared-commands';
import type { EditorKind } from '#web/editors/shared/editor-kind';
import { usual } from '#web/editors/shared/usual';
import { albumsOf, becomeCopy, onOrderedPaper } from './albums';
import { NewPrints } from './new-prints';
import { openFormats } from './open-formats';
import { PrintFormats } from './print-formats';
import { addPhotos } from './print-tools';

/** The instant editor for photo prints. A project can have several formats, and one is visible at a time. */
export const prints: EditorKind = {
  ...usual,
  name: 'VIREO-LITE',
  offeredAs: SIMPLE_EDITORS,
  commands: sharedCommands('undo', 'redo', 'save'),
  policy: instantPolicy,

  knowsPhotosByTime: true,
  printsAtOnce: false,
  photoTarget: {
    name: ({ get }) => get(PrintFormats).shown()?.product.shortName ?? '',
    tooltip: 'se.prints.add_selected_tooltip',
    usedText: 'se.prints.in_this_size',
    add: addPhotos,
  },
  onPhotosAdded: ({ get }, arrival) => get(NewPrints).came(arrival),
  // Only the prints of the visible format count as uses, in line with the text in `photoTarget`.
  shownUses: ({ get }) => photoUses({ pages: get(PrintFormats).prints() }),
  ratesPhotos: true,
  // While no format is visible, the product of the session takes its place.
  resolutions: ({ get, product }) => printResolutions(get(PrintFormats).shown()?.product ?? product()),

  whole: openFormats,
  asOrdered: onOrderedPaper,
  albums: albumsOf,
  becomeCopy,
  showAlbum: ({ get }, productCode) => get(PrintFormats).show(productCode),
};
