/** What the shop itself tells customers; all other texts are the program's. */
const messages = {
  photosAdded: ['The photos are in the album.', 'Die Fotos sind im Album.'],
  photosRemoved: ['The photos have been removed.', 'Die Fotos wurden entfernt.'],
  albumDeleted: ['The album has been deleted.', 'Das Album wurde gelöscht.'],
  invited: ['The invitation is on its way.', 'Die Einladung ist unterwegs.'],
} as const;

export const say = (language: string, message: keyof typeof messages): string =>
  messages[message][language === 'de' ? 1 : 0];
