/*
 * Renders an optional heading and paragraph, then one fold per menu category, whose delivery table
 * exists only while the fold is open. The input is first reduced to one record in `block`, from
 * which the template takes its texts and both colours are derived. The categories come from the
 * shop's menu and don't depend on the input.
 */
import { ChangeDetectionStrategy, Component, computed, input } from '@angular/core';
import { menuCategories, shownInMenu } from '#web/api/menu-categories';
import { RichTextView } from '#web/shop/content/parts/rich-text';
import { colourOf } from '#web/shop/content/values/colours';
import { SelectorFold } from '../selector/fold';
import { DeliveryTable } from './delivery-table';

interface DeliveryRecord {
  componentBgColor?: string;
  blockTextColor?: string;
  /** HTML, like `txtBlockSubHeaderParagraph`. */
  txtBlockLargeTopHeader?: string;
  txtBlockSubHeaderParagraph?: string;
}

/** Shows the shipping costs and delivery dates of products by category. */
@Component({
  selector: 'app-text-12-v1',
  imports: [DeliveryTable, SelectorFold, RichTextView],
  template: `
    <section class="wrap">
      @if (block().txtBlockLargeTopHeader) {
        <app-rich-text class="title h1" [text]="block().txtBlockLargeTopHeader" />
      }
      @if (block().txtBlockSubHeaderParagraph) {
        <app-rich-text class="mt-2 mb-4 text-secondary" [text]="block().txtBlockSubHeaderParagraph" />
      }
      @for (category of categories(); track category.code) {
        <app-fold #fold [title]="category.labelText">
          @if (fold.isOpen()) {
            <app-delivery-table [style.color]="ink()" [categoryCode]="category.code" />
          }
        </app-fold>
      }
    </section>
  `,
  styles: `
    :host {
      display: block;
    }
    section {
      max-width: 62rem;
      padding-block: var(--block-gap);
    }
    @media (min-width: 62rem) {
      section {
        margin-left: max(clamp(1.25rem, 3.4vw, 4rem), (100% - 1480px) / 2);
      }
    }
  `,
  host: { '[style.background]': 'ground()' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class DeliveryTimesBlock {
  readonly componentData = input.required<DeliveryRecord & { fields?: DeliveryRecord }>();

  /**
   * Accepts a record wrapped in `fields` or the same properties at the top level. The two are not
   * merged: once `fields` is present, properties beside it are ignored.
   */
  protected readonly block = computed(() => this.componentData().fields ?? this.componentData());
  protected readonly ground = computed(() => colourOf(this.block().componentBgColor));
  /**
   * Set on the delivery tables only, while `ground` colours the whole host, so the heading, the
   * paragraph and the fold titles don't take this colour.
   */
  protected readonly ink = computed(() => colourOf(this.block().blockTextColor));
  private readonly menu = menuCategories();
  protected readonly categories = computed(() => shownInMenu(this.menu()));
}
