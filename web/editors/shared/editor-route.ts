import { Directive, effect, inject, input, untracked } from '@angular/core';
import { finishField } from '#web/core/controls/finish-field';
import { type HoldsWork, STAYS_OPEN, warnBeforeUnload } from '#web/core/leaving';
import { Opening } from './opening';
import { ProjectSession } from './project-session';
import { autosaveProject } from './save-by-itself';
import { mayLeave } from './saving';
import { bindWindowTitle } from './window-title';

/** Base class of all editor screens whose address names the project. */
@Directive()
export abstract class EditorRoute implements HoldsWork {
  protected readonly session = inject(ProjectSession);
  private readonly opening = inject(Opening);
  readonly productCode = input.required<string>();
  readonly projectId = input.required<string>();
  /** One-time code of the session that opens the project. */
  readonly sessionId = input<string>();
  /** Choices that were made before a new project is begun. */
  readonly pageCount = input<string>();
  readonly coverCode = input<string>();
  readonly paperCode = input<string>();
  readonly copies = input<string>();
  readonly themeId = input<string>();
  readonly designId = input<string>();
  readonly orientation = input<string>();

  constructor() {
    effect(() => {
      const request = { productCode: this.productCode(), albumCode: this.projectId() };
      // Untracked, because other parameters may change while the project is open.
      untracked(() => void this.open(request));
    });
    // Updates the address after a change of product, so that a reload opens the right one.
    effect(() => {
      const { albumCode, product, router, state } = this.session;
      const { productCode } = product();
      const named = untracked(this.productCode);
      if (state() !== 'open' || albumCode() !== untracked(this.projectId) || productCode === named) return;
      const address = router.url.replace(`/${named}/`, `/${productCode}/`);
      untracked(() => void router.navigateByUrl(address, { replaceUrl: true, info: STAYS_OPEN }));
    });
    warnBeforeUnload(() => {
      finishField();
      return this.session.unsaved();
    });
    autosaveProject(this.session);
    bindWindowTitle(this.session.projectName);
  }

  private async open(request: { readonly productCode: string; readonly albumCode: string }): Promise<void> {
    const { session } = this;
    const isOpen = session.state() === 'open' && session.albumCode() === request.albumCode;
    // The customer has changed the product of the open project, and only the address has followed.
    if (isOpen && session.product().productCode === request.productCode) return;
    const counts = { pageCount: Number(this.pageCount()) || undefined, copies: Number(this.copies()) || undefined };
    const options = { cover: this.coverCode(), paper: this.paperCode(), orientation: this.orientation() };
    const sessionCode = this.sessionId();
    const design = { themeId: this.themeId(), designId: this.designId() };
    await this.opening.open({ ...request, sessionCode, choice: { ...counts, ...options }, ...design });
    const next = session.router.currentNavigation()?.extractedUrl.toString() ?? session.router.url;
    // Removes the session code from the address, because it would give others access to the customer's session. Another
    // navigation would be cancelled by this one, for example if the customer is already leaving.
    if (sessionCode && next === session.router.url)
      await session.router.navigate([], {
        queryParams: { sessionId: null },
        queryParamsHandling: 'merge',
        replaceUrl: true,
      });
  }

  canDeactivate(): Promise<boolean> {
    return mayLeave(this.session);
  }
}
