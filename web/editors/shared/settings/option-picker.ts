import { ChangeDetectionStrategy, Component, computed, inject, signal } from '@angular/core';
import { NgbActiveModal } from '@ng-bootstrap/ng-bootstrap/modal';
import { TranslatePipe } from '@ngx-translate/core';
import type { ProductPriceResult } from '#web/api/price';
import { PriceService } from '#web/api/price-service';
import { DialogHeader } from '#web/core/controls/dialog-header';
import { FormerPrice } from '#web/core/controls/former-price';

/** An option to choose, with its picture and description. */
export interface Option {
  readonly code: string;
  readonly name: string;
  /** Options of the same group are shown together. If there are several groups, their names are shown as headings. */
  readonly group?: string;
  readonly text?: string;
  /** Address of the option's picture. */
  readonly picture?: string;
}

export interface Options {
  /** Text keys of the title and the button. */
  readonly title: string;
  readonly button: string;
  readonly options: readonly Option[];
  readonly chosen?: string;
  /** Disables the button until the customer has chosen another option than the current one. */
  readonly mustDiffer?: boolean;
  /** Prices by the code of the option. They may arrive after the dialog has opened. */
  readonly prices: Promise<ReadonlyMap<string, ProductPriceResult>>;
}

/** Lets the customer choose one of the options of a product. Closes with the code of the chosen one. */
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
