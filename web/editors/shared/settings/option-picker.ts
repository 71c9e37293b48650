import { ChangeDetectionStrategy, Component, computed, inject, signal } from '@angular/core';
import { NgbActiveModal } from '@ng-bootstrap/ng-bootstrap/modal';
import { TranslatePipe } from '@ngx-translate/core';
import type { ProductPriceResult } from '#web/api/price';
import { PriceService } from '#web/api/price-service';
import { DialogHeader } from '#web/core/controls/dialog-header';
import { FormerPrice } from '#web/core/controls/former-price';

/** One thing to choose, with its picture, its words and what the project costs with it. */
export interface Option {
  readonly code: string;
  readonly name: string;
  /** Options of one group stand together, under its name where there are others. */
  readonly group?: string;
  readonly text?: string;
  /** Address of its picture. */
  readonly picture?: string;
}

export interface Options {
  /** Keys of the texts. */
  readonly title: string;
  readonly button: string;
  readonly options: readonly Option[];
  readonly chosen?: string;
  /** The button waits for another choice than the one in use. */
  readonly mustDiffer?: boolean;
  /** Prices by code; they may come later than the dialog. */
  readonly prices: Promise<ReadonlyMap<string, ProductPriceResult>>;
}

/** Shows what a product can be ordered with. Closed with the code of the choice; until then nothing changes. */
@Component({
  selector: 'app-option-picker',
  imports: [FormerPrice, DialogHeader, TranslatePipe],
  templateUrl: './option-picker.html',
  styleUrl: './option-picker.css',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class OptionPicker {
  protected readonly modal = inject(NgbActiveModal);
  protected readonly money = inject(PriceService);
  protected readonly shown = signal<Options | undefined>(undefined);
  protected readonly chosen = signal<string | undefined>(undefined);
  protected readonly prices = signal<ReadonlyMap<string, ProductPriceResult>>(new Map());
  protected readonly hasGroups = computed(() => new Set(this.shown()?.options.map(({ group }) => group)).size > 1);
  protected readonly mayApply = computed(() => {
    const [shown, chosen] = [this.shown(), this.chosen()];
    return chosen !== undefined && !(shown?.mustDiffer && chosen === shown.chosen);
  });

  begin(options: Options): void {
    this.shown.set(options);
    this.chosen.set(options.chosen);
    void options.prices.then((prices) => this.prices.set(prices));
  }
}
