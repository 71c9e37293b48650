import { ChangeDetectionStrategy, Component, computed, effect, inject, linkedSignal } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { Icon } from '#web/core/controls/icon';
import { isPlanner } from '#web/document/calendar/drawn/looks';
import { productKind } from '#web/document/product-traits';
import { BarPrice } from '#web/editors/shared/bar-price';
import { changeMonths } from '#web/editors/shared/calendar/calendar-dialog';
import { changeMembers } from '#web/editors/shared/calendar/members-dialog';
import { CommandButton } from '#web/editors/shared/commands/command-button';
import { CommandKeys } from '#web/editors/shared/commands/keys';
import { DesignStore } from '#web/editors/shared/design/design-store';
import type { EditorStep } from '#web/editors/shared/editor-kind';
import { editorProviders } from '#web/editors/shared/editor-providers';
import { EditorRoute } from '#web/editors/shared/editor-route';
import { OrderButton } from '#web/editors/shared/order-button';
import { PageBoxes } from '#web/editors/shared/pages/page-boxes';
import { showPage } from '#web/editors/shared/pages/page-commands';
import { EditorPreview } from '#web/editors/shared/preview/editor-preview';
import { showPreview } from '#web/editors/shared/preview/open-preview';
import { saveFirst } from '#web/editors/shared/saving';
import { askToTurnPhone } from '#web/editors/shared/small-window';
import { easy } from './easy';
import { closeGaps, fillPages } from './fill-pages';
import { PageStep } from './page-step';
import { PhotoTray } from './photo-tray';
import { Steps } from './steps';
import { ThemesStep } from './themes-step';
import { writeOnPage } from './write-text';

/** The editor for quick books and calendars in small windows. Its steps are photos, theme, pages and cart. */
@Component({
  selector: 'app-easy-editor',
  imports: [
    BarPrice,
    CommandButton,
    CommandKeys,
    EditorPreview,
    Icon,
    OrderButton,
    PageBoxes,
    PageStep,
    PhotoTray,
    ThemesStep,
    TranslatePipe,
  ],
  providers: [editorProviders(easy), DesignStore, Steps],
  templateUrl: './easy-editor.html',
  styleUrl: './easy-editor.css',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class EasyEditor extends EditorRoute {
  protected readonly steps = inject(Steps);
  protected readonly writeText = writeOnPage;
  /** Index of the furthest step that the customer has reached. All steps up to it stay open to them. */
  protected readonly reached = linkedSignal<{ project: string; index: number }, number>({
    source: () => ({ project: this.session.albumCode(), index: this.steps.index() }),
    computation: ({ project, index }, before) =>
      before?.source.project === project ? Math.max(before.value, index) : index,
  });
  /** Whether chosen photos are still missing in the project. Without them, the pages would be filled with the others. */
  protected readonly isReading = computed(() => this.session.uploads.isReading(this.session.albumCode()));
  protected readonly isCalendar = computed(() => productKind(this.session.product().preview) === 'CALENDAR');
  protected readonly isPlanner = computed(() => {
    const { calendar } = this.session.editor.project();
    return !!calendar && isPlanner(calendar);
  });

  constructor() {
    super();
    const { session } = this;
    askToTurnPhone(session.toasts);
    // The editor starts with the page boxes, so there is no large page to wait for as in other editors.
    effect(() => {
      if (session.state() === 'open') session.view.hasShown.set(true);
    });
  }

  protected goTo(step: EditorStep['id']): void {
    const { session, steps } = this;
    session.editor.settle();
    session.editor.selection.set([]);
    // The preview would cover some of the designs.
    session.view.hasPreview.set(false);
    steps.open.set(step);
  }

  /** Goes to the next step. Fills the pages automatically if the customer hasn't placed any photo. */
  protected async next(): Promise<void> {
    const { session, steps } = this;
    if (steps.open() === 'photos') {
      if (session.photos.uses().size) closeGaps(session);
      else if (!(await fillPages(session))) return;
    }
    const step = steps.all()[steps.index() + 1]?.id ?? 'pages';
    if (step === 'pages') showPage(session, session.editor.project().pages[0]!.id);
    this.goTo(step);
    await saveFirst(session);
  }

  protected readonly leave = (): Promise<boolean> => this.session.router.navigateByUrl('/');
  /** The preview offers to order only in the last step, so that the customer goes through all of them. */
  protected readonly preview = (): Promise<void> => showPreview(this.session, this.steps.open() !== 'pages');
  protected readonly months = (): Promise<unknown> => changeMonths(this.session);
  protected readonly members = (): Promise<unknown> => changeMembers(this.session);
}
