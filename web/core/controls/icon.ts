import { ChangeDetectionStrategy, Component, input } from '@angular/core';

/** An outline icon, by its name in the icon set. It takes the size and colour of the text around it. */
@Component({
  selector: 'lib-icon',
  template: `<svg viewBox="0 0 24 24"><use [attr.href]="'assets/icons.svg#' + name()" /></svg>`,
  styles:
    ':host { display: inline-block } svg { display: block; width: 100%; height: 100%; fill: var(--icon-fill, none); stroke: currentColor; stroke-linecap: round; stroke-linejoin: round }',
  host: { class: 'icon', 'aria-hidden': 'true' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class Icon {
  readonly name = input.required<string>();
}
