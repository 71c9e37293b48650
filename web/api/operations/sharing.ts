import { given, listOf, maybe, record, text } from '../fields';
import { asPhone, oem, post, read } from '../operation';
import { invitee } from '../records/projects';

/** Shared projects and photo albums. */
export const sharing = {
  /** `email` in the answer lists everybody with whom the project is now shared. */
  addupdateSharedProject: post('album/updatesharedproject', 'user', {
    projectName: text,
    /** The project's number, sent as `id` to repeat an invitation. `albumId` is the project's code. */
    ID: maybe<string>(),
    id: maybe<string>(),
    albumId: text,
    textMessages: text,
    oemCode: oem,
    /** New addresses joined by ",". */
    emails: text,
    allowEdit: given<'Yes' | 'No'>(),
    allowDuplicate: given<'Yes' | 'No'>(),
    allowOrder: given<'Yes' | 'No'>(),
  }).answers({ email: listOf(invitee) }),

  /** `UnsharefromAll` ends the sharing for everybody. `email` and `sharedWithId` are "" in this case. */
  removeEmailFromSharedProject: post('album/removesharedprojectemail', 'user', {
    oemCode: oem,
    email: text,
    sharedWithId: text,
    id: text,
    albumCode: maybe<string>(),
    UnsharefromAll: maybe<'Yes'>(),
  }).answers({ displayEmail: text }),

  getProjectSharedDetail: read('album/shareddetail', 'user', { albumCode: text }).answers({
    data: listOf(record({ shareMode: text })),
  }),

  /** Sends a project to one address. */
  sharedProject: post(
    'album/share',
    'user',
    { oemCode: oem, albumCode: text, email: text, sharedText: text, shareMode: maybe('1') },
    asPhone,
  ).answers(),

  getProjectSharingPermission: read('album/sharingpermissions', 'user', { oemCode: oem }, asPhone).answers(),

  updateSharingPermission: post(
    'album/albumsharing',
    'user',
    { albumCode: text, username: text, shareMode: text },
    asPhone,
  ).answers(),

  /** Accepts the invitation to a project. */
  subscribesharedProject: post('user/sharedalbumstatusupdate', 'user-or-default', {
    referenceCode: text,
    type: 'album',
  }).answers(),

  /** Leaves a project that somebody else shares. `albumId` is the project's code. */
  unsubscribesharedProject: post('album/unsubscribealbum', 'user-or-default', { albumId: text }).answers(),

  /** Changes a shared album, or creates one if there is no ID. Missing fields keep their values. */
  addupdateSharedalbum: post('album/updatesharedalbum', 'user', {
    albumName: text,
    textMessages: maybe<string>(),
    oemCode: oem,
    permission: 2,
    /** New addresses joined by ",". */
    emails: maybe<string>(),
    id: maybe(''),
    /** The photo that represents the album. "" keeps the current one. */
    thumbId: maybe(''),
  }).answers({ email: listOf(invitee) }),

  removeEmailFromSharedAlbum: post('album/removesharedalbumemail', 'user', {
    oemCode: oem,
    email: text,
    sharedWithId: text,
    id: text,
  }).answers({ displayEmail: text }),

  /** Accepts the invitation to a photo album. */
  subscribephotoalbum: post('user/sharedalbumstatusupdate', 'user-or-default', { referenceCode: text }).answers(),

  unsubscribephotoalbum: post('album/unsubscribe', 'user-or-default', { albumId: text }).answers(),
};
