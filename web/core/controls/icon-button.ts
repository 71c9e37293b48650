import { ChangeDetectionStrategy, Component, input } from '@angular/core';
import { LibIconComponent } from './icon';

/** A button without words: its hint is shown to the pointer, and read out by screen readers. */
@Component({
  selector: 'button[appIcon]',
  imports: [LibIconComponent],
  template: '<lib-icon [name]="appIcon()" />',
  host: {
    type: 'button',
    class: 'btn btn-light btn-icon',
    '[title]': 'hint()',
    '[attr.aria-label]': 'about() ? `${hint()}: ${about()}` : hint()',
  },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class IconButton {
  /** Name of the icon. */
  readonly appIcon = input.required<string>();
  readonly hint = input.required<string>();
  /** What it is done to, where there are many of its kind: read out with the hint. */
  readonly about = input<string | undefined>('');
}
