import { inject, Injectable } from '@angular/core';
import { DataService } from '#web/api/data-service';
import type { LibraryPhoto, PhotoAlbum, SharedPhotoAlbum } from '#web/api/records/photos';
import type { PhotoRecord } from '#web/document/photo-record';
import { fromLibrary } from '../photo-records';
import { projectPicture } from '../pictures/project-picture';

/** A part of the library to load photos from: a day, an album, a project or the favourites. */
export type Shelf =
  | { readonly kind: 'taken' | 'imported'; readonly day: string }
  | { readonly kind: 'album' | 'sharedAlbum'; readonly id: string }
  | { readonly kind: 'project'; readonly id: string }
  | { readonly kind: 'favourites' };

export interface Day {
  /** "YYYY-MM-DD"; "0000-00-00" for photos without a date. */
  readonly date: string;
  readonly count: number;
}

/** A project that has photos. */
export interface PhotoProject {
  readonly id: string;
  readonly name: string;
  readonly count: number;
  readonly preview: string;
}

/** The customer's photo library in the shop. Lists are undefined if the shop didn't answer. */
@Injectable({ providedIn: 'root' })
export class PhotoLibrary {
  private readonly shop = inject(DataService);

  /** The days of the library with their number of photos, newest first. */
  async days(kind: 'taken' | 'imported'): Promise<readonly Day[] | undefined> {
    const timelineType = kind === 'taken' ? 'pictureDate' : 'uploadDate';
    const reply = await this.shop.getuserTimelineBasedImages({ timelineType });
    if (!reply.success) return undefined;
    return reply.data.map(({ date, timeLineImageCount }) => ({ date, count: Number(timeLineImageCount) || 0 }));
  }

  /** Returns photos in the order in which they were taken. On a day of imports, the last imported photos come first. */
  async photos(shelf: Shelf): Promise<readonly PhotoRecord[] | undefined> {
    const reply = await (shelf.kind === 'project'
      ? this.shop.getprojectImages({ albumCode: shelf.id })
      : this.shop.getAllImages(questionOf(shelf)));
    if (!reply.success) return undefined;
    const photos = reply.data;
    return (shelf.kind === 'imported' ? photos.toSorted(lastFirst) : photos).map(fromLibrary);
  }

  async projects(): Promise<readonly PhotoProject[] | undefined> {
    const reply = await this.shop.getprojectlist();
    if (!reply.success) return undefined;
    // The list lacks the date of the last change, so the current time makes sure that the picture is up to date.
    const lastUpdateDate = String(Date.now());
    return reply.data.map(({ Album, ProductName, imageCount, Preview }) => ({
      id: Album,
      name: ProductName,
      count: imageCount,
      preview: projectPicture({ albumCode: Album, preview: Preview, lastUpdateDate }),
    }));
  }

  /** Returns photos that were added after `since`, oldest first, and the `since` for the next request. */
  async newPhotos(since: string): Promise<{ photos: readonly PhotoRecord[]; since: string }> {
    const reply = await this.shop.getAllImages({ qrUploadDate: since });
    const photos = (reply.success && reply.data) || [];
    const times = photos.map(({ RecAddDate }) => RecAddDate).sort();
    return { photos: photos.map(fromLibrary), since: times.at(-1) ?? since };
  }

  async albums(): Promise<readonly PhotoAlbum[] | undefined> {
    const reply = await this.shop.getmyPhotoAlbum({ albumType: 'photoalbums' });
    return reply.success ? (reply.data as PhotoAlbum[]) : undefined;
  }

  async sharedAlbums(): Promise<readonly SharedPhotoAlbum[] | undefined> {
    const reply = await this.shop.getmyPhotoAlbum({ albumType: 'sharedwith' });
    return reply.success ? (reply.data as SharedPhotoAlbum[]) : undefined;
  }

  /** Returns photos by their IDs or stored names, in that order. Photos that the library no longer has are missing. */
  async named(names: readonly string[]): Promise<readonly PhotoRecord[] | undefined> {
    if (!names.length) return [];
    const reply = await this.shop.loadImagesByIds({ ids: names.join(',') });
    return reply.success ? reply.images.map(fromLibrary) : undefined;
  }
}

function questionOf(shelf: Exclude<Shelf, { kind: 'project' }>) {
  switch (shelf.kind) {
    case 'taken':
      return { startDate: shelf.day };
    case 'imported':
      return { uploadDate: shelf.day };
    case 'album':
      return { albumId: shelf.id, photoAlbumId: shelf.id };
    case 'sharedAlbum':
      return { sharedAlbumId: shelf.id };
    case 'favourites':
      return { isFavourite: 'Yes' } as const;
  }
}

const lastFirst = (a: LibraryPhoto, b: LibraryPhoto): number =>
  a.RecAddDate < b.RecAddDate ? 1 : a.RecAddDate > b.RecAddDate ? -1 : 0;
