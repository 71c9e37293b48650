import { ChangeDetectionStrategy, Component } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { CalendarForm } from './calendar-form';

/** Other months, another language or other holidays for a calendar that is being designed. */
@Component({
  selector: 'app-calendar-panel',
  imports: [CalendarForm, TranslatePipe],
  template: `
    <header>
      <h2>{{ 'lite.editor_calendar_options.title' | translate }}</h2>
    </header>
    <div class="scroll"><app-calendar-form button="settings.save_btn" /></div>
  `,
  host: { class: 'ed-panel' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class CalendarPanel {}
