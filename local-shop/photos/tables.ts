/**
 * `taken` and `imported` are in local time; `taken` is empty for a photo without a date. Deleted photos, and copies of
 * photos from another customer's project, are only kept for projects and orders. `deleted` is the time of the deletion.
 */
export const photoTables = `
  create table if not exists photos (
    id integer primary key autoincrement,
    userId integer not null references users on delete cascade,
    album text not null,
    image text not null,
    imageName text not null,
    imageType text not null,
    width integer not null,
    height integer not null,
    rotation integer not null default 0,
    taken text not null,
    imported text not null,
    added text not null,
    exif text not null default '{}',
    tag text not null default '',
    isFavourite text not null default 'No',
    isDeleted integer not null default 0,
    deleted text,
    unique (userId, album, image)
  );
  create index if not exists photosOfDay on photos (userId, substr(taken, 1, 10))
    where imageType = 'PHOTO' and isDeleted = 0;
  create index if not exists photosOfImport on photos (userId, substr(imported, 1, 10))
    where imageType = 'PHOTO' and isDeleted = 0;
  create index if not exists photosByImport on photos (userId, added);
  create index if not exists photosByName on photos (image);

  create table if not exists photoAlbums (
    id integer primary key autoincrement,
    userId integer not null references users on delete cascade,
    albumName text not null,
    isShared integer not null default 0,
    coverId integer references photos on delete set null,
    textMessages text not null default ''
  );
  create table if not exists albumPhotos (
    albumId integer not null references photoAlbums on delete cascade,
    photoId integer not null references photos on delete cascade,
    place integer not null,
    primary key (albumId, photoId)
  );`;

export interface StoredPhoto {
  readonly id: number;
  readonly userId: number;
  /** Code of the project or upload with which the photo came. The folder of the file has the same name. */
  readonly album: string;
  /** Name of the stored file. */
  readonly image: string;
  /** Name that the customer sees. */
  readonly imageName: string;
  readonly imageType: string;
  /** Size of the upright picture in pixels. */
  readonly width: number;
  readonly height: number;
  /** Angle by which the customer has rotated the photo. */
  readonly rotation: number;
  readonly taken: string;
  readonly imported: string;
  /** ISO 8601 time, which is always later than that of the customer's earlier photos. */
  readonly added: string;
  readonly exif: string;
  readonly tag: string;
  readonly isFavourite: string;
}

export interface PhotoAlbum {
  readonly id: number;
  readonly userId: number;
  readonly albumName: string;
  readonly isShared: number;
  readonly coverId: number | null;
  readonly textMessages: string;
}
