import { ChangeDetectionStrategy, Component, input } from '@angular/core';
import { Hint } from './hint';
import { Icon } from './icon';

/** A button with an icon and no text. The hint is its tooltip and its accessible name. */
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
