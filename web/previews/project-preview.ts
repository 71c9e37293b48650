import {
  ChangeDetectionStrategy,
  Component,
  DestroyRef,
  effect,
  inject,
  Injector,
  input,
  signal,
  untracked,
} from '@angular/core';
import { Router, RouterLink } from '@angular/router';
import { TranslatePipe, TranslateService } from '@ngx-translate/core';
import { DataService } from '#web/api/data-service';
import { UserSessionService } from '#web/api/session/user-session-service';
import { textWidth } from '#web/canvas/texts/text-width';
import { ASK, type Question } from '#web/core/ask';
import { Icon } from '#web/core/controls/icon';
import { DOORS } from '#web/core/doors';
import { EnvironmentConfig } from '#web/core/edition/environment';
import { pageRoute } from '#web/core/edition/globals';
import { loadEditorTexts } from '#web/core/language/texts';
import { watchPage } from '#web/core/leaving';
import { MonthGrids } from '#web/document/calendar/month-grids';
import { PhotoStore } from '#web/photos/photo-store';
import { Pictures } from '#web/photos/pictures/pictures';
import { askForProject, type NoAnswers, type ProjectAnswers } from '#web/projects/ask-for-project';
import { inTheme } from '#web/projects/begin-with-theme';
import type { OpenProject } from '#web/projects/open-project';
import { openWhole } from '#web/projects/open-whole';
import { asInCart, cartLines } from '#web/projects/options-in-cart';
import { cartRoute } from '#web/projects/order-project';
import { orderStored } from '#web/projects/order-stored';
import { PreviewFrame } from './preview-frame';

/**
 * The page that a shared link opens: somebody's finished product, which can be viewed and ordered without an editor.
 */
@Component({
  selector: 'app-project-preview',
  imports: [Icon, PreviewFrame, RouterLink, TranslatePipe],
  template: `
    @if (opened(); as opened) {
      <app-preview-frame
        [project]="opened.project"
        [context]="opened.context"
        [pictures]="pictures"
        [name]="opened.name"
        [canOrder]="mayOrder()"
        [isBusy]="isOrdering()"
        (ordered)="order()"
      >
        <a start class="btn btn-light" [routerLink]="projects">
          <lib-icon name="arrow-left" />{{ 'web.home_my_project' | translate }}
        </a>
        <span start class="brand-logo"></span>
      </app-preview-frame>
    } @else {
      <div class="opening"><span class="spinner-border late" role="status"></span></div>
    }
  `,
  styles: '.opening { position: fixed; inset: 0; display: grid; place-items: center; background: var(--ground) }',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ProjectPreview {
  readonly productCode = input.required<string>();
  readonly projectId = input.required<string>();
  /** ID of the session with which the link is opened. If missing, the signed-in customer's session is used. */
  readonly sessionId = input<string>();
  readonly themeId = input<string>();

  private readonly shop = inject(DataService);
  private readonly customer = inject(UserSessionService);
  private readonly doors = inject(DOORS);
  private readonly ask = inject(ASK);
  private readonly injector = inject(Injector);
  private readonly router = inject(Router);
  private readonly texts = inject(TranslateService);
  private readonly textsAreThere = loadEditorTexts();
  private readonly photos: PhotoStore = new PhotoStore(() => this.opened()!.project);
  private readonly months = new MonthGrids(this.shop, textWidth);
  protected readonly projects = pageRoute('PROJECTS_PREVIEW');
  protected readonly pictures = new Pictures(EnvironmentConfig);
  protected readonly opened = signal<OpenProject | undefined>(undefined);
  protected readonly mayOrder = signal(false);
  protected readonly isOrdering = signal(false);

  constructor() {
    inject(DestroyRef).onDestroy(() => this.pictures.dispose());
    effect(() => {
      const address = { albumCode: this.projectId(), productCode: this.productCode() };
      untracked(() => void this.open(address));
    });
  }

  private async open(address: { albumCode: string; productCode: string }): Promise<void> {
    this.opened.set(undefined);
    if (!(await this.enter())) return this.leave();
    const right = this.shop.showpreview({ albumCode: address.albumCode });
    const [may, answers, lines] = await Promise.all([
      right,
      askForProject(this.shop, address, right),
      cartLines(this.shop),
      this.textsAreThere,
    ]);
    const opened = typeof answers === 'object' ? await this.read(answers) : answers;
    if (typeof opened === 'object' && may.success) {
      this.mayOrder.set(may.data.allowOrder === 'Yes');
      const album = asInCart(lines.get(address.albumCode), opened);
      return this.opened.set({ ...album, project: inTheme(album.project, this.themeId()) });
    }
    const answer = await this.ask<'leave' | 'again'>(opened === 'unanswered' ? unanswered : gone);
    return answer === 'again' ? this.open(address) : this.leave();
  }

  /**
   * Links in emails contain a session. Everybody else has to sign in with an account, because nothing is ever sent to
   * guests.
   */
  private async enter(): Promise<boolean> {
    const sessionId = this.sessionId();
    if (sessionId) {
      await this.customer.takeOverSession(sessionId);
      // Anybody who copies the address from here must not get the customer's session with it.
      const options = { queryParams: { sessionId: null }, queryParamsHandling: 'merge', replaceUrl: true } as const;
      await this.router.navigate([], options);
    }
    if (this.customer.isSignedIn()) return true;
    await this.doors.signIn({ needsAccount: true });
    return this.customer.isSignedIn();
  }

  private async read(answers: ProjectAnswers): Promise<OpenProject | NoAnswers | 'blank'> {
    const newText = String(this.texts.instant('editor.textfield_normal'));
    const opened = await openWhole(this.shop, answers, { photos: this.photos, newText, months: this.months });
    if (!opened) return 'unreadable';
    // A project that nobody has designed has nothing to show.
    return opened.isNew ? 'blank' : (opened.lacksMonths ?? opened);
  }

  /** Orders the stored project, which may be newer than the one shown. */
  protected async order(): Promise<void> {
    this.isOrdering.set(true);
    const isHere = watchPage(this.router);
    const address = { albumCode: this.projectId(), productCode: this.productCode() };
    const isInCart = await orderStored(this.injector, address).finally(() => this.isOrdering.set(false));
    if (isInCart && isHere()) await this.router.navigateByUrl(cartRoute);
  }

  private async leave(): Promise<void> {
    await this.router.navigateByUrl('/');
  }
}

const gone: Question<'leave'> = {
  title: 'preview.not_available_title',
  text: 'preview.not_available_msg',
  buttons: [{ answer: 'leave', text: 'preview.not_available_ok' }],
};
const unanswered: Question<'again'> = {
  title: 'modal.project_xml_timed_out_title',
  text: 'modal.project_xml_timed_out_desc',
  buttons: [{ answer: 'again', text: 'modal.project_xml_timed_out_reload_btn' }],
};
