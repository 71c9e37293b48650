/*
 * Answers the requests that list, create, change, share, fill, sort and delete a customer's photo
 * albums. Two checks guard them: ownAlbum for changes to the album itself, and openAlbum, which
 * also admits people who accepted an invitation, for adding photos. An album holds its photos as
 * rows of albumPhotos, whose place gives the order, so the photos themselves aren't copied or
 * changed here. Both lists build their entries with shown, and the shared one adds the state of
 * the invitation.
 */
import type { Area, Shop, User } from '../area';
import { type Fields, Refusal, yes } from '../fields';
import { customerFolders } from '../projects/folders';
import { invite, invitedAddress, members } from '../sharing/invitations';
import { message } from '../store/texts';
import { ownPhotos } from './own-photos';
import type { PhotoAlbum, StoredPhoto } from './tables';

export const albums: Area = {
  'album/photoalbum': {
    token: 'user',
    handle({ data, user }, shop) {
      const isShared = data.word('albumType', ['photoalbums', 'sharedwith']) === 'sharedwith';
      const list = isShared ? sharedAlbums(shop, user) : ownAlbums(shop, user);
      return { data: list, totalRecord: list.length };
    },
  },

  'account/myalbums': { token: 'user', handle: ({ user }, shop) => ({ data: ownAlbums(shop, user) }) },

  'album/setphotoalbum': {
    token: 'user',
    isOnce: true,
    handle({ data, user }, shop) {
      // Without an id, a nameless album is inserted first and change then fills it in, so that
      // both cases share the same code.
      const id = data.text('id', '') || newAlbum(shop, user, 0);
      change(shop, user, id, data);
      return { data: { ID: id } };
    },
  },

  /** Creates or changes a shared album and invites people to it. */
  'album/updatesharedalbum': {
    token: 'user',
    isOnce: true,
    handle({ data, user, language }, shop) {
      const id = data.text('id', '') || newAlbum(shop, user, 1);
      // Has to run before invite, because change looks the album up as the customer's own.
      // Otherwise an id from the request could invite people to somebody else's album.
      change(shop, user, id, data);
      const text = data.text('textMessages', '');
      invite(shop, { user, language }, { kind: 'album', id: Number(id), emails: data.codes('emails', ''), text });
      return { email: members(shop, 'album', Number(id), user.id), data: { ID: id } };
    },
  },

  /** Deletes an album. Its photos stay in the library. */
  'album/deletephotoalbum': {
    token: 'user',
    isOnce: true,
    handle({ data, user, language }, shop) {
      const { id } = ownAlbum(shop, user, data.text('id'));
      // Invitations refer to albums by kind and number, and the same number can belong to
      // something of another kind, so the kind has to be part of the condition.
      shop.database.run("delete from invitations where kind = 'album' and sharedId = ?", id);
      shop.database.run('delete from photoAlbums where id = ?', id);
      return { message: message(language, 'albumDeleted') };
    },
  },

  'album/addphotos': {
    token: 'user',
    handle({ data, user, language }, shop) {
      const album = openAlbum(shop, user, data.text('photoAlbumId'));
      // Members may add to a shared album, but only photos from their own library.
      const photos = ownPhotos(shop, user, data.codes('imageId'));
      const { last } = shop.database.get<{ last: number | null }>(
        'select max(place) last from albumPhotos where albumId = ?',
        album.id,
      )!;
      // New photos go to the end in the order of the request. If the last place is 7, two photos
      // get 8 and 9. In an empty album max(place) is null, so they start at 1. A row that is
      // ignored leaves a gap, which doesn't matter for sorting.
      photos.forEach((photo, index) =>
        shop.database.run(
          'insert or ignore into albumPhotos values (?, ?, ?)',
          album.id,
          photo.id,
          (last ?? 0) + index + 1,
        ),
      );
      return { message: message(language, 'photosAdded') };
    },
  },

  'album/sequencephotos': {
    token: 'user',
    handle({ data, user }, shop) {
      const album = ownAlbum(shop, user, data.text('photoAlbumId'));
      // Numbers the photos from 1 in the order of the request. Ids that aren't in the album match
      // no row, and photos that the request leaves out keep their old place.
      data.codes('imageId').forEach((id, index) => {
        const place = 'update albumPhotos set place = ? where albumId = ? and photoId = ?';
        shop.database.run(place, index + 1, album.id, Number(id));
      });
      return {};
    },
  },
};

/** An album that the customer owns or was invited to and accepted. */
export function openAlbum(shop: Shop, user: User, id: string): PhotoAlbum {
  // An invitation that is still open has no userId and therefore gives no access. The numbered
  // parameters let user.id be bound once and used twice. A missing album and somebody else's get
  // the same refusal.
  const album = shop.database.get<PhotoAlbum>(
    `select * from photoAlbums where id = ?1 and (userId = ?2
     or id in (select sharedId from invitations where kind = 'album' and userId = ?2))`,
    id,
    user.id,
  );
  if (!album) throw new Refusal('goneFromAccount');
  return album;
}

/**
 * Doesn't check access itself, so callers have to get the album from openAlbum or ownAlbum first.
 */
export const albumPhotos = ({ database }: Shop, album: PhotoAlbum): StoredPhoto[] =>
  database.all<StoredPhoto>(
    'select photos.* from albumPhotos join photos on photos.id = photoId where albumId = ? order by place',
    album.id,
  );

const ownAlbum = (shop: Shop, user: User, id: string) =>
  shop.database.owned<PhotoAlbum>(user, 'photoAlbums', { id: Number(id) });

/**
 * The empty name marks the album as unfinished: change insists on a name as long as none is
 * stored.
 */
const newAlbum = ({ database }: Shop, user: User, isShared: number): string =>
  String(database.run("insert into photoAlbums (userId, albumName, isShared) values (?, '', ?)", user.id, isShared).id);

/** Changes an album. Missing fields and an empty cover keep their old values. */
function change(shop: Shop, user: User, id: string, data: Fields): void {
  const album = ownAlbum(shop, user, id);
  const thumbId = data.text('thumbId', '');
  // A name that is sent must be filled and is cut to 50 characters. If none is sent, the stored
  // one stays, except in a new album, where it is still empty and so the name is required.
  shop.database.run(
    'update photoAlbums set albumName = ?, textMessages = ?, coverId = ? where id = ?',
    data.has('albumName') || !album.albumName ? data.filled('albumName').slice(0, 50) : album.albumName,
    data.text('textMessages', album.textMessages),
    thumbId ? coverAmong(shop, user, album, thumbId) : album.coverId,
    album.id,
  );
}

/** The cover can also be a photo that a friend has added to the album. */
const coverAmong = (shop: Shop, user: User, album: PhotoAlbum, id: string) =>
  (albumPhotos(shop, album).find((photo) => String(photo.id) === id) ?? ownPhotos(shop, user, [id])[0]!).id;

function ownAlbums(shop: Shop, user: User) {
  const list = shop.database.all<PhotoAlbum>(
    'select * from photoAlbums where userId = ? and isShared = 0 order by albumName collate nocase',
    user.id,
  );
  return list.map((album) => shown(shop, album));
}

function sharedAlbums(shop: Shop, user: User) {
  // The conditions on the invitation belong to the join. In the where clause they would drop the
  // customer's own albums, which usually have no invitation for their owner. Other people's albums
  // only appear if an invitation matches, either by the accepting customer or, while nobody has
  // accepted it, by email address.
  const list = shop.database.all<PhotoAlbum & { invitation: string; acceptedBy: number | null }>(
    `select photoAlbums.*, referenceCode invitation, invitations.userId acceptedBy from photoAlbums
     left join invitations on kind = 'album' and sharedId = photoAlbums.id
     and (invitations.userId = ?1 or (invitations.userId is null and email = ?2))
     where isShared = 1 and (photoAlbums.userId = ?1 or referenceCode is not null) order by albumName collate nocase`,
    user.id,
    invitedAddress(user),
  );
  return list.map((album) => {
    // An invitation found by email address has no acceptedBy and is shown as "Pending", with the
    // code that identifies it. Owners always count as accepted and get no code.
    const isOwner = String(album.userId) === user.id;
    return {
      ...shown(shop, album),
      Owner: yes(isOwner),
      status: isOwner || album.acceptedBy ? 'Accepted' : 'Pending',
      referenceCode: isOwner ? '' : album.invitation,
      textMessages: album.textMessages,
      email: members(shop, 'album', album.id, String(album.userId)),
    };
  });
}

/**
 * The cover query sorts the chosen photo first and the rest by place, then takes one row. With
 * photos 5, 6 and 8 in that order and cover 8, it finds 8. If 8 has left the album, it finds 5.
 */
function shown(shop: Shop, album: PhotoAlbum) {
  const { count } = shop.database.get<{ count: number }>(
    'select count(*) count from albumPhotos where albumId = ?',
    album.id,
  )!;
  // Falls back to the first photo if no cover was chosen.
  const cover = shop.database.get<StoredPhoto>(
    `select * from photos where id =
     (select photoId from albumPhotos where albumId = ? order by photoId is ? desc, place limit 1)`,
    album.id,
    album.coverId,
  );
  // An empty album has no cover, so its picture fields are empty strings and its rotation is 0.
  return {
    ID: String(album.id),
    albumCode: cover?.album ?? '',
    albumName: album.albumName,
    imageCount: count,
    previewURL: cover
      ? `${shop.url}/resizer/fit-in/300x300/${customerFolders.photos}/${cover.album}/${cover.image}`
      : '',
    Image: cover?.image ?? '',
    thumbId: cover ? String(cover.id) : '',
    RotationAngle: cover?.rotation ?? 0,
  };
}
