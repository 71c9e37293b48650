import { ChangeDetectionStrategy, Component, output } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { noAnswer } from '../no-answer';

/** Shown in place of content that the shop didn't deliver, with a button to request it again. */
@Component({
  selector: 'app-try-again',
  imports: [TranslatePipe],
  template: `
    <span>{{ text | translate }}</span>
    <button type="button" class="btn btn-outline-secondary" (click)="again.emit()">
      {{ 'web.desktop_mandatory_update_downloadingFailed_button' | translate }}
    </button>
  `,
  styles: ':host { display: flex; flex-wrap: wrap; align-items: center; gap: 0.75rem }',
  host: { role: 'alert' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class TryAgain {
  readonly again = output<void>();
  protected readonly text = noAnswer();
}
