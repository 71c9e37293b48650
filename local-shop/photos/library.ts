/*
 * Answers the requests that read photos: counts, days, the library with its filters, albums, and
 * the photos of a project. Queries on the customer's library are built around the shared fragment
 * `own`, which limits them to photos that belong to the customer and aren't deleted. Albums and
 * projects can contain other people's photos, so they go through openAlbum and existingProject
 * instead. The rows are then turned into one of two reply formats, by libraryPhoto or
 * projectPhoto.
 */
import { accountOf } from '../accounts/account';
import type { Area, Shop, User } from '../area';
import type { Fields } from '../fields';
import { existingProject } from '../projects/access';
import { albumPhotos, openAlbum } from './albums';
import { photosInProject, photosNamed } from './project-photos';
import { dayRange, libraryPhoto, noDay, projectPhoto } from './records';
import type { StoredPhoto } from './tables';

/**
 * Callers put the columns in front and further conditions, grouping or sorting behind. Its
 * placeholder comes first, so user.id has to be the first value bound.
 */
const own = "from photos where userId = ? and imageType = 'PHOTO' and isDeleted = 0";

export const library: Area = {
  'user/photo': {
    token: 'user',
    handle: ({ user }, shop) => ({
      data: {
        allowedPhotoCount: accountOf(shop, user.id).allowedPhotos,
        totalPhotoCount: shop.database.get<{ count: number }>(`select count(*) count ${own}`, user.id)!.count,
      },
    }),
  },

  /** Days with photos in the library, newest first, each with one of its photos. */
  'user/imagestimeline': {
    token: 'user',
    handle({ data, user }, { database }) {
      // The column name goes into the SQL text, which works because it can only be one of these
      // two fixed words.
      const time = data.word('timelineType', ['pictureDate', 'uploadDate']) === 'pictureDate' ? 'taken' : 'imported';
      // The inner query groups by the first ten characters of the time and the outer one fetches
      // the photo with the lowest id. Photos 4, 7 and 9 of one day give a count of 3 and show
      // photo 4. Photos without a time form a group with an empty day, which is sent as noDay.
      const days = database.all<StoredPhoto & { day: string; count: number }>(
        `select day, count, album, image, rotation from photos
         join (select substr(${time}, 1, 10) day, count(*) count, min(id) first ${own} group by day) on id = first
         order by day desc`,
        user.id,
      );
      return {
        data: days.map(({ day, count, album, image, rotation }) => ({
          date: day || noDay,
          timeLineImageCount: String(count),
          Album: album,
          Image: image,
          RotationAngle: rotation,
        })),
      };
    },
  },

  'user/images': {
    token: 'user',
    handle({ data, user }, shop) {
      // The album can arrive under any of three names, and the first that isn't empty counts. With
      // an album, the filters are ignored.
      const albumId = data.text('albumId', '') || data.text('photoAlbumId', '') || data.text('sharedAlbumId', '');
      if (albumId) {
        const album = openAlbum(shop, user, albumId);
        const photos = albumPhotos(shop, album);
        const isOwner = String(album.userId) === user.id;
        // Matches the rule for removing photos from an album: its owner can remove any, members
        // only their own.
        const mine = (photo: StoredPhoto) => isOwner || String(photo.userId) === user.id;
        return { data: photos.map((photo) => libraryPhoto(photo, albumId, mine(photo))), ...dayRange(photos) };
      }
      const photos = filtered(shop, user, data);
      return { data: photos.map((photo) => libraryPhoto(photo)), ...dayRange(photos) };
    },
  },

  'album/imagesbyids': {
    token: 'user',
    handle({ data, user }, shop) {
      const names = data.codes('ids', '');
      const found = photosNamed(shop, user, names);
      // Keeps the order of the requested names and leaves out those without a photo.
      return { images: names.flatMap((name) => found.get(name) ?? []).map((photo) => projectPhoto(photo)) };
    },
  },

  'album/details': {
    token: 'user',
    handle: ({ data, user }, shop) => ({
      images: shop.database
        .all<StoredPhoto>(`select * ${own} and album = ? order by id`, user.id, data.text('albumCode'))
        .map((photo) => projectPhoto(photo)),
    }),
  },

  'user/projectimages': {
    token: 'user',
    handle({ data, user }, shop) {
      const photos = photosInProject(shop, existingProject(shop, user, data.text('albumCode'), 'see'));
      return { data: photos.map((photo) => libraryPhoto(photo)), ...dayRange(photos) };
    },
  },
};

/** Applies one filter: the day taken, the day of the import, photos added after a certain time, favourites, or none. */
function filtered({ database }: Shop, user: User, data: Fields): StoredPhoto[] {
  // The condition is appended to the where clause of `own`, so it has to start with "and" or
  // "order by".
  const select = (condition: string, ...values: string[]) =>
    database.all<StoredPhoto>(`select * ${own} ${condition}`, user.id, ...values);
  // The first filter that is set wins and the others are ignored: with both startDate and
  // isFavourite, the reply has all photos of that day.
  const since = data.text('qrUploadDate', '');
  if (since) return select('and added > ? order by added', since);
  const taken = data.text('startDate', '');
  // Reverses the timeline's noDay, since photos without a time are stored with an empty string.
  if (taken) return select('and substr(taken, 1, 10) = ? order by taken, id', taken === noDay ? '' : taken);
  const imported = data.text('uploadDate', '');
  if (imported) return select('and substr(imported, 1, 10) = ? order by added', imported);
  if (data.flag('isFavourite', false)) return select("and isFavourite = 'Yes' order by taken desc, id desc");
  return select('order by taken desc, id desc');
}
