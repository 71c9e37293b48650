/*
 * Shows a number of copies that belongs to the parent, and only asks for another one through
 * `changed`. Both buttons and the text field emit the wanted total, not a difference. The shown
 * number changes for good once the parent passes in a new `copies`, so a parent refuses a request
 * by leaving its value alone.
 */
import { ChangeDetectionStrategy, Component, input, output } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { IconButton } from '#web/core/controls/icon-button';
import { wholeNumber } from '#web/core/controls/whole-number';
import { MOST_COPIES } from '#web/document/prints/prints';

/** Number of copies of a print, which can be typed or changed by one. */
@Component({
  selector: 'app-copies-field',
  imports: [IconButton, TranslatePipe],
  template: `
    <button
      appIcon="minus"
      [attr.aria-disabled]="copies() < 2"
      [hint]="'se.editor.decrease_print_quantity_tooltip_text' | translate"
      (click)="changed.emit(copies() - 1)"
    ></button>
    <input
      #field
      class="form-control num"
      inputmode="numeric"
      maxlength="2"
      [class.more]="copies() > 1"
      [value]="copies()"
      [attr.aria-label]="'se.editor.quantity_title_text' | translate"
      (focus)="field.select()"
      (change)="typed(field)"
      (keydown.enter)="field.blur()"
    />
    <button
      appIcon="plus"
      [attr.aria-disabled]="isFull() || copies() >= most"
      [hint]="'se.editor.increase_print_quantity_tooltip_text' | translate"
      (click)="changed.emit(copies() + 1)"
    ></button>
  `,
  styles: `
    :host {
      display: flex;
      justify-content: center;
      align-items: center;
    }
    .btn {
      color: var(--ink-2);
    }
    .form-control {
      width: 2.5rem;
      padding: 0.25rem 0;
      border-color: transparent;
      background: none;
      font-size: 0.9375rem;
      text-align: center;
    }
    .form-control:focus,
    .more {
      background: #fff;
    }
    .more {
      font-weight: 700;
    }
  `,
  host: { role: 'group' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class CopiesField {
  readonly copies = input.required<number>();
  /** No more prints can be ordered. */
  readonly isFull = input(false);
  readonly changed = output<number>();
  protected readonly most = MOST_COPIES;

  /** Restores the current number if the typed one was refused. */
  protected typed(field: HTMLInputElement): void {
    const copies = wholeNumber(field.value);
    // Zero is dropped here, without an event. Upper limits are left to the receiver, which may
    // refuse the number.
    if (copies >= 1) this.changed.emit(copies);
    // The binding writes to the field only when `copies` changes, so a refused number would stay
    // visible without this line. With 3 copies and 7 typed, the field goes back to 3, and the
    // binding writes 7 once the parent has accepted it.
    field.value = String(this.copies());
  }
}
