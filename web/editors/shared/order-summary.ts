/*
 * Shows what is being ordered as a list of lines, computed from the session's product, options,
 * theme and calendar. Each line carries its value and, where there is a choice, a function that
 * opens the change. Because the lines are derived from signals, a change made through one of them
 * shows up here without any refresh. The alternative products arrive later from the shop and join
 * the same computation.
 */
import { ChangeDetectionStrategy, Component, computed, inject, signal } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { DateFormat } from '#editions/dates';
import { type OptionKind, optionKinds, productOptions } from '#web/api/options';
import { themeName } from '#web/api/theme-name';
import { FormerPrice } from '#web/core/controls/former-price';
import { Icon } from '#web/core/controls/icon';
import { IconButton } from '#web/core/controls/icon-button';
import { dateLocale } from '#web/core/edition/globals';
import { productKind, isSoldByPrint } from '#web/document/product-traits';
import type { Month } from '#web/document/project';
import { changeMonths } from './calendar/calendar-dialog';
import { ProjectNameDialog } from './dialogs/project-name';
import { OrderButton } from './order-button';
import { projectPrice } from './project-price';
import { ProjectSession } from './project-session';
import { canChoose, changeOption, chosenName } from './settings/change-options';
import { type Alternative, alternateProducts, changeProduct } from './settings/change-product';

const months = new DateFormat(dateLocale, { month: 'short', year: 'numeric' });
/**
 * `month` goes to `Date` unchanged and so counts from 0: year 2025 with month 0 gives 1 January
 * 2025.
 */
const firstDay = ({ year, month }: Month): Date => new Date(year, month, 1);

interface Line {
  /** Text key of the name. */
  readonly text: string;
  /**
   * An empty value drops the whole line, and so does the number 0.
   */
  readonly value?: string | number | false;
  /** Lets the customer choose something else, if there is a choice. */
  readonly change?: (() => unknown) | false;
}

/** Summary of an order and its price, with buttons for everything that can still be changed. */
@Component({
  selector: 'app-order-summary',
  imports: [FormerPrice, IconButton, Icon, OrderButton, TranslatePipe],
  templateUrl: './order-summary.html',
  styleUrl: './order-summary.css',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class OrderSummary {
  /**
   * Must stay above the other fields, because their initialisers read it.
   */
  protected readonly session = inject(ProjectSession);
  protected readonly price = projectPrice(this.session);
  protected readonly prices = this.session.prices;

  /** Products to which the project can be changed, once the shop has answered. */
  private readonly alternatives = signal<readonly Alternative[]>([]);
  /**
   * `themeId` comes after the spread, so the theme of the project's design wins over one in the
   * product, even when it is undefined.
   */
  private readonly theme = themeName(() => ({
    ...this.session.product(),
    themeId: this.session.editor.project().design?.themeId,
  }));
  protected readonly lines = computed((): readonly Line[] => {
    const { session } = this;
    const product = session.product();
    const { calendar } = session.editor.project();
    const type = productKind(product.preview);
    const option = (kind: OptionKind): Line => ({
      text: productOptions[kind].title,
      value: chosenName(session, kind),
      change: canChoose(session, kind) && (() => this.changeOption(kind)),
    });
    const lines: readonly Line[] = [
      {
        text: 'label_product',
        value: product.name,
        change: this.alternatives().length > 1 && (() => changeProduct(session, this.alternatives())),
      },
      { text: 'settings.theme_title', value: this.theme() },
      ...optionKinds.map(option),
      { text: 'se.editor.quantity_title_text', value: isSoldByPrint(product.preview) && session.pricedPages() },
      { text: 'totalpages', value: (type === 'BOOK' || type === 'CALENDAR') && session.customerPageCount() },
      {
        text: 'lite.editor_editing_area.nav_calendar_options',
        value: calendar && months.formatRange(firstDay(calendar.first), firstDay(calendar.last)),
        // Needs no check for a calendar: without one the value is undefined, and the filter below
        // removes the line together with this function.
        change: () => changeMonths(session),
      },
    ];
    return lines.filter(({ value }) => value);
  });
  protected readonly photoCount = computed(() => {
    const uses = this.session.photos.uses();
    // Some photos may never have reached the shop.
    const photos = this.session.editor.project().photos.filter((image) => this.session.photos.photo(image));
    // `e` is counted within the photos of `d` and can't exceed it. If the project lists 12 photos,
    // the session knows 10 of them and 7 of those are used, `d` is 10 and `e` is 7.
    return { d: photos.length, e: photos.filter((image) => uses.has(image)).length };
  });

  constructor() {
    const { session } = this;
    // Not awaited, so the summary appears at once. Until more than one product has arrived, the
    // product line has no change function.
    void alternateProducts(session).then((options) => this.alternatives.set(options));
  }

  private async changeOption(kind: OptionKind): Promise<void> {
    // Calls the imported function, not this method. The message appears only if that reports a
    // change.
    if (await changeOption(this.session, kind)) this.session.toasts.success('settings.saved');
  }

  protected readonly rename = (): Promise<unknown> => this.session.dialog(ProjectNameDialog);
}
