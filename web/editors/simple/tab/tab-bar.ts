/*
 * Works out from the session's product which previews it has, opens them, and words how long ago
 * the project was saved. The preview flags share one list of kinds, and the saved text depends on
 * both the session and a clock.
 */
import { ChangeDetectionStrategy, Component, computed, inject } from '@angular/core';
import { NgbDropdownModule } from '@ng-bootstrap/ng-bootstrap/dropdown';
import { TranslatePipe } from '@ngx-translate/core';
import { Icon } from '#web/core/controls/icon';
import { BarPrice } from '#web/editors/shared/bar-price';
import { HistoryTools } from '#web/editors/shared/history-tools';
import { OrderButton } from '#web/editors/shared/order-button';
import { OrderSummary } from '#web/editors/shared/order-summary';
import { showModel, showPreview } from '#web/editors/shared/preview/open-preview';
import { ProjectSession } from '#web/editors/shared/project-session';
import { isLeafedThrough, previewKinds } from '#web/previews/preview-settings';
import { Drafts } from '../assistant/drafts';
import { everyMinute, savedStatus } from '../workspace/saved-ago';

/** The top bar of an open project with undo and redo, the price and the order button. */
@Component({
  selector: 'header[app-tab-bar]',
  imports: [BarPrice, HistoryTools, Icon, NgbDropdownModule, OrderButton, OrderSummary, TranslatePipe],
  templateUrl: './tab-bar.html',
  styles: `
    /* On a phone in portrait orientation, the price is next to the order button. */
    @media (max-width: 699.98px) and (min-height: 500px) {
      :host > .ms-auto:empty,
      :host > .ms-auto:empty ~ :nth-last-child(-n + 2) {
        order: 1;
      }
    }
    .dropdown-menu {
      width: 21rem;
      padding: 1.25rem;
    }
  `,
  host: { class: 'ed-top' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class TabBar {
  protected readonly session = inject(ProjectSession);
  protected readonly drafts = inject(Drafts);
  /**
   * Both flags below read this list, so they follow together when the session's product changes.
   */
  private readonly kinds = computed(() => previewKinds(this.session.product()));

  /**
   * At least one of the two flags is true. With only '3d' and a product that isn't leafed through,
   * this is true and `hasPreview` false; with no kinds at all, this is false and `hasPreview`
   * true.
   */
  protected readonly hasModel = computed(() => this.kinds().includes('3d'));
  /**
   * Whether there is a preview apart from the 3D model. Books can be leafed through, other products are shown in a
   * photo.
   */
  protected readonly hasPreview = computed(
    () => isLeafedThrough(this.session.product()) || this.kinds().includes('2d') || !this.hasModel(),
  );

  /**
   * Inside the arrow function, the bare name means the imported function, not this field.
   */
  protected readonly showModel = (): Promise<void> => showModel(this.session);
  protected readonly preview = (): Promise<void> => showPreview(this.session);
  /**
   * Created in a field initializer, where Angular's injection context is available.
   */
  private readonly now = everyMinute();
  /**
   * Reading the clock in here makes it a dependency, so the text can age while nothing in the
   * session changes.
   */
  protected readonly savedAgo = computed(() => savedStatus(this.session, this.now()));
}
