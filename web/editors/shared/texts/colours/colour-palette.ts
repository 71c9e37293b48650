/*
 * Shows a button for each colour and emits the picked one. It keeps no choice of its own: the
 * parent passes the new colour back through `chosen`, which marks the button. The spoken names
 * follow the offered colours.
 */
import { ChangeDetectionStrategy, Component, input, output } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { Icon } from '#web/core/controls/icon';
import { OneStop } from '#web/core/controls/one-stop';
import { colorPalette } from '#web/core/edition/palette';
import { colourNames } from './spoken-colours';

/** Palette with all colours, and a button for no colour if that is possible. */
@Component({
  selector: 'app-colour-palette',
  imports: [Icon, TranslatePipe],
  template: `
    @if (hasNone()) {
      <button
        type="button"
        class="none"
        [class.on]="!chosen()"
        [attr.aria-pressed]="!chosen()"
        [attr.aria-label]="'lite.editor_border.option_none' | translate"
        (click)="picked.emit(undefined)"
      >
        <lib-icon name="ban" />
      </button>
    }
    @for (colour of colours(); track colour) {
      <button
        type="button"
        [style.background]="colour"
        [class.on]="isChosen(colour)"
        [attr.aria-pressed]="isChosen(colour)"
        [attr.aria-label]="names().get(colour)"
        (click)="picked.emit(colour)"
      ></button>
    }
  `,
  styleUrl: './colour-palette.css',
  // Keeps the focus in the text that is being typed.
  host: { role: 'group', '(mousedown)': '$event.preventDefault()' },
  hostDirectives: [OneStop],
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ColourPalette {
  readonly chosen = input<string>();
  readonly hasNone = input(false);
  readonly colours = input<readonly string[]>(colorPalette);
  /**
   * Undefined stands for no colour.
   */
  readonly picked = output<string | undefined>();
  /**
   * Must come after `colours`, which it reads while the fields are set up. It also injects a
   * service, which works only during construction.
   */
  protected readonly names = colourNames(this.colours);

  /**
   * Ignores case, so #FF0000 matches #ff0000. With nothing chosen, no colour matches.
   */
  protected isChosen(colour: string): boolean {
    return this.chosen()?.toLowerCase() === colour.toLowerCase();
  }
}
