import { given, listOf, maybe, number, oneOf, record, text, yesNo } from '../fields';
import { asPhone, lang, oem, post, read } from '../operation';
import { anyAlbum, libraryPhoto, projectPhoto } from '../records/photos';
import type { LibraryPhoto } from '../records/photos';

type AlbumKind = 'photoalbum' | 'sharedphotoalbum';

const photosAndDays = { data: listOf(libraryPhoto), minDate: text, maxDate: text };

/** The customer's photos and albums. Several photos are given by their IDs, joined by ",". */
export const photos = {
  /**
   * Sending a photo again returns the stored one, so an upload that timed out can be repeated. With `httpStatus` 400,
   * 413, 415 or 422, the shop will never accept the photo.
   */
  uploadFileOnline: post(
    'album/imageupload',
    'user',
    {
      /** Code of the project, or of the library. */
      Album: text,
      isAdmin: 'No',
      tags: 'local',
      imageType: maybe<'PHOTO' | 'BACKGROUND'>('PHOTO'),
      application: 'IPHONE_APP',
      /** A UUID; the shop puts "PHOTO_" before it. */
      imageName: text,
      optimize: 'Yes',
      originalName: text,
      imageDate: text,
      /** JSON text of the tags. */
      exifData: text,
      isOriginal: maybe<'Yes' | 'No'>(),
      sendimage: given<Blob | string>(),
      dateTimeOriginal: text,
      uploadDateTime: text,
    },
    { body: 'form', idleMs: 120_000 },
  ).answers({ imageName: text, ID: text, data: record({ width: number, height: number }) }),

  /** Takes one filter at a time. Photos of an album are returned in the album's order. */
  getAllImages: read('user/images', 'user', {
    /** The day when the photos were taken. */
    startDate: maybe(''),
    albumId: maybe(''),
    /** The day when the photos were imported. */
    uploadDate: maybe(''),
    /** Returns photos that were added after this `RecAddDate`, oldest first. */
    qrUploadDate: maybe<string>(),
    photoAlbumId: maybe<string>(),
    sharedAlbumId: maybe<string>(),
    isFavourite: maybe<'Yes'>(),
  }).answers(photosAndDays),

  /** One entry for each day, newest first. */
  getuserTimelineBasedImages: read('user/imagestimeline', 'user', {
    timelineType: given<'pictureDate' | 'uploadDate'>(),
  }).answers({
    data: listOf(
      record({
        /** "0000-00-00" where it isn't known. */
        date: text,
        timeLineImageCount: text,
        Album: text,
        Image: text,
        RotationAngle: oneOf(0, 90, 180, 270),
      }),
    ),
  }),

  getuserPhotoCount: read('user/photo', 'user', () => undefined).answers({
    data: record({ allowedPhotoCount: number, totalPhotoCount: number }),
  }),

  /** The projects that have photos. */
  getprojectlist: read('user/projectphotos', 'user', {}).answers({
    data: listOf(
      record({
        Album: text,
        Image: text,
        Preview: text,
        ProductName: text,
        imageCount: number,
        imageDate: text,
        rotationAngle: oneOf(0, 90, 180, 270),
        isFavourite: yesNo,
      }),
    ),
    minDate: text,
    maxDate: text,
  }),

  getprojectImages: read('user/projectimages', 'user', { albumCode: text }, { idleMs: 30_000 }).answers(photosAndDays),

  getAlbumDetails: read('album/details', 'user', { albumCode: text }).answers({ images: listOf(projectPhoto) }),

  /** In the order of `ids`, which are IDs or stored names. */
  loadImagesByIds: read('album/imagesbyids', 'user', { ids: text, oemCode: oem }).answers({
    images: listOf(projectPhoto),
  }),

  setFavorite: post('album/setfavorite', 'user', { imageId: text, action: given<'mark' | 'unmark'>() }).answers(),

  updateImageName: post(
    'album/updateimagename',
    'user',
    { albumCode: text, oemCode: oem, Image: text, imageName: text },
    asPhone,
  ).answers(),

  rotateBulkImages: post('album/rotateimages', 'user', {
    rotationAngle: number,
    /** `angle` is the new rotation. */
    selectedPhotos:
      given<
        readonly { readonly ID: string; readonly angle: LibraryPhoto['RotationAngle']; readonly Album: string }[]
      >(),
  }).answers(),

  setImageRotated: post('album/updateimages', 'user', ({ ID, ...turn }: Turn) => ({ [ID]: turn })).answers(),

  /** "sharedwith" returns all shared albums, including the customer's own. */
  getmyPhotoAlbum: read(
    'album/photoalbum',
    'user',
    { albumType: given<'photoalbums' | 'sharedwith'>(), oemCode: oem },
    asPhone,
  ).answers({ data: listOf(anyAlbum), totalRecord: number }),

  /** Changes an album, or creates one if there is no ID. */
  setmyPhotoAlbum: post('album/setphotoalbum', 'user', {
    albumName: text,
    id: maybe(''),
    /** The photo that represents the album. "" keeps the current one. */
    thumbId: maybe(''),
  }).answers(),

  /** The photos stay in the library. */
  deletePhotoAlbum: post('album/deletephotoalbum', 'user', { id: text, type: given<AlbumKind>() }).answers(),

  addphotostophotoalbum: post('album/addphotos', 'user', {
    photoAlbumId: text,
    imageId: text,
    type: given<AlbumKind>(),
  }).answers(),

  /** Deletes photos from the library, or takes them out of an album. */
  removePhotos: post('album/removephotos', 'user', {
    type: given<AlbumKind | 'library'>(),
    photoAlbumId: maybe(''),
    imageId: text,
  }).answers(),

  /** Expects all photos of the album, in their new order. */
  sequenceAlbumPhotos: post('album/sequencephotos', 'user', {
    type: given<AlbumKind>(),
    photoAlbumId: text,
    imageId: text,
  }).answers(),

  /** Returns the `id` in the address of the page on which a phone uploads photos to a project. */
  hashQRcode: read('qrcodescanner/encryptqrcode', 'user', {
    oemCode: oem,
    albumCode: text,
    productCode: text,
    langCode: 'DE',
    email: '',
    uri: '',
  }).answers({ encryptedHash: text }),

  /** Returns the upload token and the project for the `id` of a phone's upload page. */
  decryptQRcode: read('qrcodescanner/decryptqrcode', 'default', { hash: text, oemCode: oem, langCode: lang }).answers({
    data: record({ auth: text, albumCode: text }),
  }),
};

interface Turn {
  ID: string;
  Album: string;
  rotationAngle: LibraryPhoto['RotationAngle'];
}
