import { given, listOf, maybe, record, text } from '../fields';
import { asPhone, oem, post, read } from '../operation';
import { invitee } from '../records/projects';

/** Projects and photo albums that several people see. */
export const sharing = {
  /** `email` answers everybody it is shared with now. */
  addupdateSharedProject: post('album/updatesharedproject', 'user', {
    projectName: text,
    /** Number of the project, which is `id` when an invitation is sent again; `albumId` is its code. */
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

  /** With `UnsharefromAll` the sharing ends for everybody; `email` and `sharedWithId` are "" then. */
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

  /** Leaves a project of somebody else; `albumId` is its code. */
  unsubscribesharedProject: post('album/unsubscribealbum', 'user-or-default', { albumId: text }).answers(),

  /** Changes a shared album; without an ID it makes one. Fields that aren't given keep their values. */
  addupdateSharedalbum: post('album/updatesharedalbum', 'user', {
    albumName: text,
    textMessages: maybe<string>(),
    oemCode: oem,
    permission: 2,
    /** New addresses joined by ",". */
    emails: maybe<string>(),
    id: maybe(''),
    /** Photo shown for the album; "" keeps it. */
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
