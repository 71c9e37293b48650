import {
  ChangeDetectionStrategy,
  Component,
  computed,
  effect,
  inject,
  signal,
  untracked,
  viewChild,
} from '@angular/core';
import { NgbActiveModal, type NgbModal } from '@ng-bootstrap/ng-bootstrap/modal';
import { TranslatePipe } from '@ngx-translate/core';
import { DialogHeader } from '#web/core/controls/dialog-header';
import { NoPage } from '#web/core/controls/no-page';
import type { ProductChoice } from '#web/core/doors';
import { PriceDisplay } from '#web/shop/content/parts/price-display';
import { RichTextView } from '#web/shop/content/parts/rich-text';
import { isBegunHere } from '../create-action';
import { CreateButton } from '../create-button';
import { NotHere } from '../not-here';
import { PhotosWaiting } from '../photos-waiting';
import { ProductStart } from '../product-start';
import { LevelChooser } from '../selector/level-chooser';
import { ProductImages } from '../selector/product-images';
import { ProductSelectorStore } from '../selector/product-selector-store';
import { StartingPrice } from '../starting-price';
import { ThemeStore } from './theme-store';

/**
 * Shows a theme with all its pages on a product. The customer can choose another product and start it with the theme.
 */
@Component({
  selector: 'app-theme-selector-modal',
  imports: [
    CreateButton,
    DialogHeader,
    LevelChooser,
    NoPage,
    NotHere,
    PhotosWaiting,
    PriceDisplay,
    ProductImages,
    RichTextView,
    TranslatePipe,
  ],
  providers: [ProductSelectorStore, ThemeStore],
  templateUrl: './theme-dialog.html',
  styleUrl: './theme-dialog.css',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
class ThemeDialog {
  private readonly modal = inject(NgbActiveModal);
  protected readonly store = inject(ProductSelectorStore);
  protected readonly themes = inject(ThemeStore);
  private readonly start = inject(ProductStart);
  private readonly prices = inject(StartingPrice);

  private readonly images = viewChild(ProductImages);

  readonly choice = signal<ProductChoice | null>(null);

  protected readonly theme = computed(() => this.themes.shown().find(({ id }) => id === this.themes.chosen()));
  protected readonly price = computed(() => this.prices.of(this.store.detail()!, this.store.categoryCode()));
  protected readonly isBegunHere = isBegunHere;
  protected readonly action = computed(() => this.start.actionOf(this.store.detail()!));

  constructor() {
    effect(() => {
      const choice = this.choice();
      if (choice) untracked(() => void this.store.open(choice.categoryCode, [choice.productCode ?? '']));
    });
    effect(() => {
      if (this.store.detail()) untracked(() => void this.loadThemes());
    });
  }

  private async loadThemes(): Promise<void> {
    const detail = this.store.detail();
    if (detail) await this.themes.load(detail, [this.choice()?.themeId]);
  }

  protected async create(): Promise<void> {
    const isWanted = this.store.watchChoice();
    if (!(await this.store.hasArrived())) return;
    // The new product may not have the theme of the previous one.
    await this.loadThemes();
    const design = this.themes.beginning(this.images()?.designId());
    const outcome = isWanted() && (await this.start.begin(this.store.detail()!, { ...design, isWanted }));
    if (outcome === 'opened') this.modal.close();
  }
}

/** Opens a theme. Resolves when the dialog is closed. */
export async function openThemeSelectorModal(modals: NgbModal, choice: ProductChoice): Promise<void> {
  const dialog = modals.open(ThemeDialog, { size: 'xl', centered: true, scrollable: true });
  (dialog.componentInstance as ThemeDialog).choice.set(choice);
  await dialog.result.catch(() => undefined);
}
