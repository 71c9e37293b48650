/*
 * Both the range input and the buttons end in a call of `set`, with the new number and an object
 * that stands for the movement. The component doesn't keep the number itself: it shows `value`, so
 * the parent has to pass the changed value back in. `ended` follows when the movement is over.
 */
import { ChangeDetectionStrategy, Component, input, output } from '@angular/core';
import { IconButton } from '#web/core/controls/icon-button';
import { percent } from '#web/core/language/percent';

/** A slider with buttons for single steps. Everything that one movement changes can be undone as one step. */
@Component({
  selector: 'app-picture-slider',
  imports: [IconButton],
  template: `
    <button appIcon="minus" [hint]="label() + ' –'" (click)="go(value() - step())"></button>
    <input
      type="range"
      class="form-range"
      [attr.aria-label]="label()"
      [attr.aria-valuetext]="shown() ?? percent(value())"
      [min]="min()"
      [max]="max()"
      step="any"
      [value]="value()"
      (pointerdown)="begin()"
      (keydown)="begin()"
      (input)="slide($event)"
      (change)="ended.emit()"
    />
    <span class="num">{{ shown() ?? percent(value()) }}</span>
    <button appIcon="plus" [hint]="label() + ' +'" (click)="go(value() + step())"></button>
  `,
  styles: `
    :host {
      display: flex;
      align-items: center;
      gap: 0.5rem;
      width: 17rem;
      max-width: 100%;
      padding: 0.25rem 0.5rem;
    }
    .form-range::-webkit-slider-thumb {
      background: var(--select);
    }
    .num {
      flex: none;
      width: 3.25rem;
      text-align: right;
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class PictureSlider {
  readonly label = input.required<string>();
  readonly min = input.required<number>();
  readonly max = input.required<number>();
  readonly step = input.required<number>();
  readonly value = input.required<number>();
  /** Text for the value, if it isn't a percentage. */
  readonly shown = input<string>();
  /**
   * Calls from one drag get the same object, which can serve as the `group` of `zoomPicture`.
   */
  readonly set = input.required<(value: number, movement: object) => void>();
  /** Emitted when the slider was released or a button was pressed. */
  readonly ended = output();
  protected readonly percent = percent;
  private movement = {};

  protected begin(): void {
    // A new object is what separates this movement from the last one, so arrow keys don't join an
    // earlier drag.
    this.movement = {};
  }

  protected slide({ target }: Event): void {
    this.set()(Number((target as HTMLInputElement).value), this.movement);
  }

  protected go(value: number): void {
    // With a `max` of 3 and a `step` of 0.5, plus at 2.8 asks for 3.3 and sets 3. The fresh object
    // makes each press its own movement.
    this.set()(Math.min(this.max(), Math.max(this.min(), value)), {});
    this.ended.emit();
  }
}
