import { computed, inject, Injectable } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import type { SharedPhotoAlbum } from '#web/api/records/photos';
import { LibraryStore, type LibraryView, turnOfCover } from '../library/library-store';
import type { Card } from './album-cards';
import { AlbumTasks, isOwn } from './album-tasks';

const opens = { projects: 'project', albums: 'album', sharedAlbums: 'sharedAlbum' } as const;

/** The views that show albums or projects as cards. */
@Injectable()
export class AlbumOverview {
  private readonly store = inject(LibraryStore);
  private readonly albums = inject(AlbumTasks);
  private readonly texts = inject(TranslateService);

  /** Undefined in views that show photos, and until the shop has answered. */
  readonly cards = computed((): readonly Card[] | undefined => {
    const { kind } = this.store.view();
    if (kind === 'projects')
      return this.store
        .projects()
        ?.map(({ preview: picture, ...project }) => ({ ...project, picture, isProject: true, mayRename: false }));
    const albums =
      kind === 'albums' ? this.store.albums() : kind === 'sharedAlbums' ? this.store.sharedAlbums() : undefined;
    return albums?.map((album) => ({
      id: album.ID,
      name: album.albumName,
      count: album.imageCount,
      picture: album.previewURL,
      turn: turnOfCover(album),
      mayRename: isOwn(album),
      ...('Owner' in album ? { note: this.sharing(album), isNew: album.status === 'Pending' } : {}),
    }));
  });

  /** Returns the view that a card opens. */
  viewOf(id: string): LibraryView {
    return { kind: opens[this.store.view().kind as keyof typeof opens], id };
  }

  /** Renames an album. Shared albums are renamed in the dialog that also lists their members. */
  rename(id: string): void {
    const album = this.albums.albums(this.kind()).find(({ ID }) => ID === id);
    if (album) void ('Owner' in album ? this.albums.share(album) : this.albums.rename(album));
  }

  /** Creates an album and returns its view. */
  async create(): Promise<LibraryView | undefined> {
    const kind = this.kind();
    const album = await this.albums.create(kind);
    return album && { kind, id: album.ID };
  }

  private readonly kind = () => (this.store.view().kind === 'albums' ? 'album' : 'sharedAlbum');

  private sharing({ Owner, email }: SharedPhotoAlbum): string {
    const others = email.filter((member) => member.Owner !== Owner).map(({ displayEmail }) => displayEmail);
    const text =
      Owner === 'Yes'
        ? 'web.myphotos_shared_albums_email_shared_with_txt'
        : 'web.myphotos_shared_albums_email_shared_from_txt';
    return others.length ? `${String(this.texts.instant(text))} ${others.join(', ')}` : '';
  }
}
