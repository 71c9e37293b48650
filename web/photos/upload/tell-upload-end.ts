import { effect, inject, untracked } from '@angular/core';
import { Router } from '@angular/router';
import { ASK } from '#web/core/ask';
import { localizedUrl, pageRoute } from '#web/core/edition/globals';
import { Toasts } from '#web/core/toasts';
import { UploadService } from './upload-service';

/**
 * Reports how the upload to each album has ended, and offers to try again if photos failed. Also reports photos that
 * wait for the customer who chose them. Must be called once, by a component that always exists.
 */
export function tellUploadEnd(): void {
  const uploads = inject(UploadService);
  const ask = inject(ASK);
  const toasts = inject(Toasts);
  const router = inject(Router);
  const photos = pageRoute('PHOTOS_PREVIEW');

  const tell = async (albumCode: string) => {
    const { finished, failed } = uploads.progress(albumCode);
    // Outside the shop's pages, the customer is designing something and has the photos there, so no link is needed.
    const isInShop = /^\/(d?app\/|\?|$)/.test(router.url) && !router.url.startsWith(photos);
    if (finished > failed && !uploads.reportsEnd(albumCode))
      toasts.success(
        'web.photos_upload_completed',
        { d: finished - failed },
        isInShop ? { route: localizedUrl(photos), text: 'web.nav_myphotos_tooltip' } : undefined,
      );
    const failures = uploads.takeFailures(albumCode);
    if (!failures.length) return;
    const again = { answer: 'again', text: 'web.desktop_mandatory_update_downloadingFailed_button' } as const;
    const answer = await ask({
      title: 'web.myphotos_popup_skipped_title',
      lists: [...new Set(failures.map(({ message }) => message))].map((heading) => ({
        heading,
        names: failures.filter(({ message }) => message === heading).map(({ name }) => name),
      })),
      buttons: [
        { answer: 'ok', text: 'web.myphotos_popup_skipped_ok' },
        ...(failures.every(({ isFinal }) => isFinal) ? [] : [again]),
      ],
    });
    if (answer === 'again') uploads.retry();
  };

  effect(() => {
    const customer = uploads.waitsFor();
    if (!customer) return;
    const values = { e: customer.Email ?? '' };
    const buttons = [{ answer: 'ok', text: 'web.upload_is_in_progress_popup_cta' }] as const;
    void ask({
      title: 'web.upload_is_in_progress_popup_title',
      text: 'web.upload_waits_for_customer',
      values,
      buttons,
    });
  });

  let before: readonly string[] = [];
  effect(() => {
    const busy = uploads.busyAlbums();
    for (const albumCode of before) if (!busy.includes(albumCode)) untracked(() => void tell(albumCode));
    before = busy;
  });
}
