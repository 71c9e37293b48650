import { ChangeDetectionStrategy, Component, input } from '@angular/core';
import { Hint } from './hint';
import { Icon } from './icon';

/** A button without words: its hint is shown to the pointer, and read out by screen readers. */
@Component({
  selector: 'button[appIcon]',
  imports: [Icon],
  template: '<lib-icon [name]="appIcon()" />',
  hostDirectives: [{ directive: Hint, inputs: ['appHint: hint', 'about'] }],
  host: { type: 'button', class: 'btn btn-light btn-icon' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class IconButton {
  /** Name of the icon. */
  readonly appIcon = input.required<string>();
}
