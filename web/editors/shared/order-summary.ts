import { ChangeDetectionStrategy, Component, computed, inject } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { PriceService } from '#web/api/price-service';
import { LibIconComponent } from '#web/core/controls/icon';
import { coverOf, getEditorType, hasCover } from '#web/document/product-rules';
import { ProjectNameDialog } from './dialogs/project-name';
import { projectPrice } from './project-price';
import { ProjectSession } from './project-session';
import { order } from './saving';

/** What is about to be ordered, and what it costs. */
@Component({
  selector: 'app-order-summary',
  imports: [LibIconComponent, TranslatePipe],
  templateUrl: './order-summary.html',
  styleUrl: './order-summary.css',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class OrderSummary {
  protected readonly session = inject(ProjectSession);
  protected readonly prices = inject(PriceService);
  protected readonly price = projectPrice(this.session);

  protected readonly lines = computed(() => {
    const product = this.session.product();
    const { cover, paper } = this.session.editor.project();
    const type = getEditorType(product.preview);
    const lines: readonly (readonly [text: string, value?: string | number | false])[] = [
      ['label_product', product.name],
      [
        'settings.cover_title',
        hasCover(product.preview) && product.covers.length > 1 && coverOf(product, cover)?.title,
      ],
      ['label_finishing_type', product.papers.find(({ code }) => code === paper)?.name],
      ['totalpages', (type === 'BOOK' || type === 'CALENDAR') && this.session.pageCount()],
    ];
    return lines.flatMap(([text, value]) => (value ? [{ text, value }] : []));
  });
  protected readonly photoCount = computed(() => {
    const uses = this.session.photos.uses();
    const { photos } = this.session.editor.project();
    return { d: photos.length, e: photos.filter((image) => uses.has(image)).length };
  });

  protected readonly rename = (): Promise<unknown> => this.session.dialog(ProjectNameDialog);
  protected readonly order = (): Promise<void> => order(this.session);
}
