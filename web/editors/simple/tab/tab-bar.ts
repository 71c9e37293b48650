import { ChangeDetectionStrategy, Component, computed, inject } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { PriceService } from '#web/api/price-service';
import { LibIconComponent } from '#web/core/controls/icon';
import { getEditorType } from '#web/document/product-rules';
import { projectPrice } from '#web/editors/shared/project-price';
import { ProjectSession } from '#web/editors/shared/project-session';
import { order, save } from '#web/editors/shared/saving';

/** The bar of an open project: its steps back and forth, its price, and the way into the cart. */
@Component({
  selector: 'header[app-tab-bar]',
  imports: [LibIconComponent, TranslatePipe],
  templateUrl: './tab-bar.html',
  host: { class: 'ed-top' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class TabBar {
  protected readonly session = inject(ProjectSession);
  protected readonly history = this.session.editor.history;
  protected readonly prices = inject(PriceService);
  protected readonly price = projectPrice(this.session);
  protected readonly photoCount = computed(() => this.session.photos.uses().size);
  protected readonly pageCount = computed(() =>
    ['BOOK', 'CALENDAR'].includes(getEditorType(this.session.product().preview)) ? this.session.pageCount() : 0,
  );

  protected readonly save = (): Promise<boolean> => save(this.session);
  protected readonly order = (): Promise<void> => order(this.session);
}
