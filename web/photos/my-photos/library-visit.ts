import { computed, effect, inject, Injectable, type Signal, untracked } from '@angular/core';
import { Router } from '@angular/router';
import { DataService } from '#web/api/data-service';
import type { UserType } from '#web/api/records/account';
import { problemOf } from '#web/api/reply';
import { isSameCustomer } from '#web/api/session/user-info';
import { UserSessionService } from '#web/api/session/user-session-service';
import { ASK } from '#web/core/ask';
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

/**
 * Messages for a refused invitation. The shop doesn't say whether the invitation was withdrawn or belongs to another
 * account.
 */
const refusedInvitation: Readonly<Record<UserType, string>> = {
  Guest: 'web.my_projects_shared_empty_hint',
  Nonverified: 'web.my_projects_confirm_address',
  Normal: 'web.myphotos_invitation_gone',
};

/** Prepares a visit to the photo library: finds out whose photos to show, and opens what the address refers to. */
@Injectable()
export class LibraryVisit {
  private readonly shop = inject(DataService);
  private readonly customer = inject(UserSessionService);
  private readonly store = inject(LibraryStore);
  private readonly library = inject(PhotoLibrary);
  private readonly kept = inject(KeptPhotos);
  private readonly space = inject(LibrarySpace);
  private readonly uploads = inject(LibraryUploads);
  private readonly doors = inject(DOORS, { optional: true });
  private readonly router = inject(Router);
  private readonly ask = inject(ASK);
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
        // With a confirmed address, the customer also sees the albums of others.
        if (now && (isFirst || now.auth !== before?.auth || now.userType !== before.userType)) {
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
    if (!isSure) this.toasts.error(noAnswer());
    else if (!find()) await this.acceptUnlisted(code, () => !!find());
    const album = find();
    const view: LibraryView = album ? { kind: 'sharedAlbum', id: album.ID } : { kind: 'sharedAlbums' };
    await this.router.navigate([], { queryParams: queryOf(view), replaceUrl: true });
  }

  /**
   * Asks whether to accept an invitation that isn't in the customer's list. The list only has invitations to the
   * customer's confirmed address, but the code is valid for any account.
   */
  private async acceptUnlisted(referenceCode: string, isListed: () => boolean): Promise<void> {
    const answer = await this.ask({
      title: 'web.myphotos_subscribe_title',
      text: 'web.myphotos_subscribe_message',
      buttons: [
        { answer: 'no', text: 'web.myphotos_album_delete_cancel_cta' },
        { answer: 'accept', text: 'web.myphotos_subscribe_cta' },
      ],
    });
    if (answer !== 'accept') return;
    const reply = await this.shop.subscribephotoalbum({ referenceCode });
    await this.store.loadSharedAlbums();
    if (reply.success || isListed()) return;
    const { userType = 'Guest' } = this.customer.user() ?? {};
    this.toasts.error(reply.reason === 'refused' ? refusedInvitation[userType] : problemOf(reply));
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
