import {
  ChangeDetectionStrategy,
  Component,
  computed,
  effect,
  ElementRef,
  inject,
  Injectable,
  input,
  model,
  signal,
  viewChild,
} from '@angular/core';
import { NgbDatepicker, NgbDatepickerI18n, type NgbDateStruct } from '@ng-bootstrap/ng-bootstrap/datepicker';
import { TranslatePipe } from '@ngx-translate/core';
import { DateFormat } from '#editions/dates';
import { dateLocale } from '#web/core/edition/globals';
import { Control, Field } from './field';
import { IconButton } from './icon-button';
import { dayOf, readDay, tidyDate, writeDay } from './typed-date';

/** Month and weekday names in the language of the page. */
@Injectable()
class CalendarWords extends NgbDatepickerI18n {
  private readonly write = (date: Date, options: Intl.DateTimeFormatOptions) =>
    new DateFormat(dateLocale, options).format(date);

  getWeekdayLabel(weekday: number): string {
    // The first of January 2024 was a Monday.
    return this.write(new Date(2024, 0, weekday), { weekday: 'short' });
  }
  getMonthShortName(month: number): string {
    return this.write(new Date(2024, month - 1), { month: 'short' });
  }
  getMonthFullName(month: number): string {
    return this.write(new Date(2024, month - 1), { month: 'long' });
  }
  getDayAriaLabel({ year, month, day }: NgbDateStruct): string {
    return this.write(new Date(year, month - 1, day), { dateStyle: 'full' });
  }
}

/** A date up to today, typed or picked. The calendar below the field follows the text and never takes the focus. */
@Component({
  selector: 'app-date-field',
  imports: [Control, Field, IconButton, NgbDatepicker, TranslatePipe],
  providers: [{ provide: NgbDatepickerI18n, useClass: CalendarWords }],
  templateUrl: './date-field.html',
  styleUrl: './date-field.css',
  host: { '(focusout)': 'leave($event)', '(keydown.escape)': 'close($event)' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class DateField {
  private readonly host = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  readonly name = input.required<string>();
  /** Text keys. */
  readonly label = input.required<string>();
  readonly placeholder = input('');
  /** Shown once the date is complete or the field loses the focus. */
  readonly problem = input<string>();
  /** The date as written in the field. */
  readonly value = model('');

  private readonly calendar = viewChild(NgbDatepicker);
  protected readonly isOpen = signal(false);
  protected readonly isTyping = signal(false);
  protected readonly tidy = tidyDate;
  /** Length of a complete date. */
  protected readonly writtenDay = 10;
  protected readonly day = computed(() => readDay(this.value()));
  protected readonly first = { year: 1900, month: 1, day: 1 };
  protected readonly today = dayOf(new Date());

  constructor() {
    effect(() => {
      const day = this.day();
      this.calendar()?.writeValue(day ?? null);
      if (day) this.calendar()?.navigateTo(day);
    });
  }

  protected type(text: string): void {
    this.value.set(text);
    this.isTyping.set(true);
    this.isOpen.set(true);
  }

  protected pick(day: NgbDateStruct): void {
    this.value.set(writeDay(day, dateLocale));
    this.isOpen.set(false);
  }

  protected leave({ relatedTarget }: FocusEvent): void {
    if (this.host.contains(relatedTarget as Node | null)) return;
    this.isOpen.set(false);
    this.isTyping.set(false);
  }

  protected close(event: Event): void {
    if (!this.isOpen()) return;
    event.stopPropagation();
    this.isOpen.set(false);
  }
}
