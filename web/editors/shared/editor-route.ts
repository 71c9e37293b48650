import { Directive, effect, inject, input, untracked } from '@angular/core';
import { type HoldsWork, STAYS_OPEN, warnBeforeUnload } from '#web/core/leaving';
import { Opening } from './opening';
import { ProjectSession } from './project-session';
import { saveByItself } from './save-by-itself';
import { mayLeave } from './saving';
import { nameWindow } from './window-title';

/** What the screens of editors have in common whose address names the project. */
@Directive()
export abstract class EditorRoute implements HoldsWork {
  protected readonly session = inject(ProjectSession);
  private readonly opening = inject(Opening);
  readonly productCode = input.required<string>();
  readonly projectId = input.required<string>();
  /** One-time code of the session that opens the project. */
  readonly sessionId = input<string>();
  /** What was chosen before a new project is begun. */
  readonly pageCount = input<string>();
  readonly coverCode = input<string>();
  readonly paperCode = input<string>();
  readonly themeId = input<string>();
  readonly designId = input<string>();
  readonly orientation = input<string>();

  constructor() {
    effect(() => {
      const request = { productCode: this.productCode(), albumCode: this.projectId() };
      // Opened once for each project: its other parameters may change while it is open.
      untracked(() => void this.open(request));
    });
    // Loading anew leads to the product that the open project is now.
    effect(() => {
      const { albumCode, product, router, state } = this.session;
      const { productCode } = product();
      const named = untracked(this.productCode);
      if (state() !== 'open' || albumCode() !== untracked(this.projectId) || productCode === named) return;
      const address = router.url.replace(`/${named}/`, `/${productCode}/`);
      untracked(() => void router.navigateByUrl(address, { replaceUrl: true, info: STAYS_OPEN }));
    });
    warnBeforeUnload(() => this.session.unsaved());
    saveByItself(this.session);
    nameWindow(this.session.projectName);
  }

  private async open(request: { readonly productCode: string; readonly albumCode: string }): Promise<void> {
    const { session } = this;
    const isOpen = session.state() === 'open' && session.albumCode() === request.albumCode;
    // The customer has changed the product of the open project, and its address followed.
    if (isOpen && session.product().productCode === request.productCode) return;
    const pageCount = Number(this.pageCount()) || undefined;
    const choice = { pageCount, cover: this.coverCode(), paper: this.paperCode(), orientation: this.orientation() };
    const sessionCode = this.sessionId();
    const design = { themeId: this.themeId(), designId: this.designId() };
    await this.opening.open({ ...request, sessionCode, choice, ...design });
    // Whoever gets the address from here must not get the customer's session with it.
    if (sessionCode)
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
