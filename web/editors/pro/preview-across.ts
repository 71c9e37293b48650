import { DestroyRef, inject } from '@angular/core';
import { NgbModal } from '@ng-bootstrap/ng-bootstrap/modal';
import { showPreview } from '#web/editors/shared/preview/open-preview';
import type { ProjectSession } from '#web/editors/shared/project-session';

/**
 * Shows the preview when a phone or tablet is turned to landscape, and the page again in portrait, if the shop allows
 * it. Stays active for as long as the calling component lives.
 */
export function previewAcross(session: ProjectSession): void {
  const modals = inject(NgbModal);
  const across = matchMedia('(orientation: landscape)');
  // Only touch devices count: a desktop window can become wider than high as well.
  const isTouched = () => matchMedia('(pointer: coarse)').matches;
  let turned = new AbortController();
  const turn = () => {
    turned.abort();
    turned = new AbortController();
    const isWanted = session.view.hasShown() && session.product().settings['isBigPreviewAllowed'] === true;
    if (!across.matches || !isTouched() || !isWanted || session.view.hasPreview() || modals.hasOpenModals()) return;
    void showPreview(session, false, turned.signal);
  };
  across.addEventListener('change', turn);
  inject(DestroyRef).onDestroy(() => across.removeEventListener('change', turn));
}
