import { computed, effect, inject, Injectable, type Signal, untracked } from '@angular/core';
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

/** Prepares a visit to the photo library: finds out whose photos to show, and opens what the address refers to. */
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
  /** Resolves once the albums are loaded. */
  private begun: Promise<unknown> = Promise.resolve();

  /** Leaves the library when the customer signs out, and lets visitors without a session sign in. */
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
          this.begun = this.begin();
        } else if (!now && before) void this.router.navigateByUrl('/');
        else if (!now && isFirst) void this.askToSignIn();
      });
      isFirst = false;
      before = now;
    });
    // An invitation or a project in the address may also arrive while the library is open, for example from an email.
    const isKnown = computed(() => !!customer.user() && !customer.sessionEnd());
    effect(() => {
      const code = invitation();
      if (isKnown() && code) void this.openInvitation(code);
    });
    effect(() => {
      const id = projectId();
      if (isKnown() && id) void this.takeProject(id);
    });
  }

  private async askToSignIn(): Promise<void> {
    // Photos can be uploaded without an account as well.
    void this.store.show({ kind: 'upload' });
    await this.doors?.signIn({ reason: 'photos' });
  }

  private begin(): Promise<unknown> {
    void this.space.ask();
    void this.uploads.tellLost();
    return Promise.all([this.store.loadAlbums(), this.store.loadSharedAlbums()]);
  }

  private async openInvitation(code: string): Promise<void> {
    await this.begun;
    const find = () => this.store.sharedAlbums()?.find(({ referenceCode }) => referenceCode === code);
    // The invitation may be newer than the list.
    const isSure = !!find() || (await this.store.loadSharedAlbums());
    const album = find();
    if (!album) this.toasts.error(isSure ? 'web.myphotos_invitation_gone' : noAnswer());
    const view: LibraryView = album ? { kind: 'sharedAlbum', id: album.ID } : { kind: 'sharedAlbums' };
    await this.router.navigate([], { queryParams: queryOf(view), replaceUrl: true });
  }

  private async takeProject(id: string): Promise<void> {
    await this.begun;
    const photos = await this.library.photos({ kind: 'project', id });
    if (!photos) return this.toasts.error(noAnswer());
    this.kept.clear();
    this.kept.keep(photos);
    await this.router.navigateByUrl(`${pageRoute('PHOTOS_PREVIEW')}?view=selected`, { replaceUrl: true });
  }
}
