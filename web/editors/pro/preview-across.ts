import { DestroyRef, inject } from '@angular/core';
import { NgbModal } from '@ng-bootstrap/ng-bootstrap/modal';
import { showPreview } from '#web/editors/shared/preview/open-preview';
import type { ProjectSession } from '#web/editors/shared/project-session';

/**
 * Whoever turns a phone or tablet across sees the finished product where the shop wants it so, and the page again once it
 * stands upright. For as long as the calling screen lives.
 */
export function previewAcross(session: ProjectSession): void {
  const modals = inject(NgbModal);
  const across = matchMedia('(orientation: landscape)');
  // A mouse that was put away turns nothing.
  const isTouched = () => matchMedia('(pointer: coarse)').matches;
  let turned = new AbortController();
  const turn = () => {
    turned.abort();
    turned = new AbortController();
    const isWanted = session.hasShown() && session.product().settings['isBigPreviewAllowed'] === true;
    if (!across.matches || !isTouched() || !isWanted || session.hasPreview() || modals.hasOpenModals()) return;
    void showPreview(session, false, turned.signal);
  };
  across.addEventListener('change', turn);
  inject(DestroyRef).onDestroy(() => across.removeEventListener('change', turn));
}
