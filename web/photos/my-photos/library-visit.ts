import { effect, inject, Injectable, type Signal, untracked } from '@angular/core';
import { Router } from '@angular/router';
import { isSameCustomer } from '#web/api/session/user-info';
import { UserSessionService } from '#web/api/session/user-session-service';
import { DOORS } from '#web/core/doors';
import { pageRoute } from '#web/core/edition/globals';
import { noAnswer } from '#web/core/no-answer';
import { Toasts } from '#web/core/toasts';
import { KeptPhotos } from '../kept-photos';
import { LibraryStore, type LibraryView } from '../library/library-store';
import { PhotoLibrary } from '../library/photo-library';
import { LibrarySpace } from './library-space';
import { LibraryUploads } from './library-uploads';
import { queryOf } from './view';

/** What a visit of the library begins with: whose photos they are, and what its address brings along. */
@Injectable()
export class LibraryVisit {
  private readonly customer = inject(UserSessionService);
  private readonly store = inject(LibraryStore);
  private readonly library = inject(PhotoLibrary);
  private readonly kept = inject(KeptPhotos);
  private readonly space = inject(LibrarySpace);
  private readonly uploads = inject(LibraryUploads);
  private readonly doors = inject(DOORS, { optional: true });
  private readonly router = inject(Router);
  private readonly toasts = inject(Toasts);

  /** Nobody's photos are shown once the customer has left; whoever comes without a session may sign in. */
  follow(invitation: Signal<string | undefined>, projectId: Signal<string | undefined>): void {
    const { customer } = this;
    let before = customer.user();
    let isFirst = true;
    effect(() => {
      const now = customer.user();
      if (customer.sessionEnd()) return;
      untracked(() => {
        if (now && (isFirst || now.auth !== before?.auth)) {
          if (!isFirst && !isSameCustomer(before, now)) this.store.untickAll();
          void this.begin(invitation(), projectId());
        } else if (!now && before) void this.router.navigateByUrl('/');
        else if (!now && isFirst) void this.askToSignIn();
      });
      isFirst = false;
      before = now;
    });
  }

  private async askToSignIn(): Promise<void> {
    // Photos can be uploaded without an account as well.
    void this.store.show({ kind: 'upload' });
    await this.doors?.signIn({ reason: 'photos' });
  }

  private async begin(invitation?: string, projectId?: string): Promise<void> {
    void this.space.ask();
    void this.uploads.tellLost();
    await Promise.all([this.store.loadAlbums(), this.store.loadSharedAlbums()]);
    if (invitation) await this.openInvitation(invitation);
    if (projectId) await this.takeProject(projectId);
  }

  private async openInvitation(code: string): Promise<void> {
    if (!this.store.sharedAlbums()) this.toasts.error(noAnswer());
    const album = this.store.sharedAlbums()?.find(({ referenceCode }) => referenceCode === code);
    if (!album && this.store.sharedAlbums()) this.toasts.error('web.myphotos_invitation_gone');
    const view: LibraryView = album ? { kind: 'sharedAlbum', id: album.ID } : { kind: 'sharedAlbums' };
    await this.router.navigate([], { queryParams: queryOf(view), replaceUrl: true });
  }

  private async takeProject(id: string): Promise<void> {
    const photos = await this.library.photos({ kind: 'project', id });
    if (!photos) return this.toasts.error(noAnswer());
    this.kept.set(photos);
    await this.router.navigateByUrl(`${pageRoute('PHOTOS_PREVIEW')}?view=selected`, { replaceUrl: true });
  }
}
