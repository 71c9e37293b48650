import { ChangeDetectionStrategy, Component, input } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { LibIconComponent } from './icon';

/** What is wrong with a field, under it. Empty, it takes no room. */
@Component({
  selector: 'app-problem',
  imports: [LibIconComponent, TranslatePipe],
  template: `
    @if (text(); as text) {
      <p class="small mt-2 mb-0 d-flex gap-2" role="alert">
        <lib-icon name="alert-circle" /><span>{{ text | translate }}</span>
      </p>
    }
  `,
  styles: 'p { color: var(--bad) }',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class Problem {
  readonly text = input<string | null | undefined>('');
}
