import { ChangeDetectionStrategy, Component, computed, input } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import type { TextValues } from '../language/fill';
import { Icon } from './icon';

/** A text key, optionally with values for its placeholders. */
export type ProblemText = string | { readonly text: string; readonly values?: TextValues };

/** The error message below a field. Takes no space while it is empty. */
@Component({
  selector: 'app-problem',
  imports: [Icon, TranslatePipe],
  template: `
    @if (words(); as words) {
      <p class="small mt-2 mb-0 d-flex gap-2" role="alert">
        <lib-icon name="alert-circle" /><span>{{ words.text | translate: words.values }}</span>
      </p>
    }
  `,
  styles: 'p { color: var(--bad) }',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class Problem {
  readonly text = input<ProblemText | null>();
  protected readonly words = computed((): Exclude<ProblemText, string> | undefined => {
    const text = this.text();
    return typeof text === 'string' ? (text ? { text } : undefined) : (text ?? undefined);
  });
}
