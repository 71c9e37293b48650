import { ChangeDetectionStrategy, Component, inject, signal } from '@angular/core';
import { NgbActiveModal } from '@ng-bootstrap/ng-bootstrap/modal';
import { TranslatePipe } from '@ngx-translate/core';
import { DialogHeader } from '#web/core/controls/dialog-header';
import { isPast } from '#web/document/calendar/range-choices';
import type { ProjectSession } from '../project-session';
import { CalendarForm } from './calendar-form';
import { askForFamily } from './members-dialog';

/** Asks for the months of a calendar. Before it is designed, that ends with its button alone. */
@Component({
  selector: 'app-calendar-dialog',
  imports: [CalendarForm, DialogHeader, TranslatePipe],
  template: `
    <app-dialog-header [locked]="isFirst()">{{ 'calendar.title' | translate }}</app-dialog-header>
    <div class="modal-body">
      <p>{{ 'calendar.description' | translate }}</p>
      <app-calendar-form
        [button]="isFirst() ? 'calendar.create_calendar' : 'settings.save_btn'"
        [isQuestion]="isFirst()"
        (applied)="modal.close(true)"
      />
    </div>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class CalendarDialog {
  protected readonly modal = inject(NgbActiveModal);
  readonly isFirst = signal(true);
}

/** A new calendar begins with its months and its family, and one whose months are over goes on with others. */
export async function openSelectDateModal(session: ProjectSession): Promise<void> {
  const { calendar } = session.editor.project();
  if (calendar && (session.isNew || isPast(calendar.first)))
    await session.dialog(CalendarDialog, { size: 'sm', keyboard: false });
  await askForFamily(session);
}

/** Other months for a calendar that is being designed. */
export const changeMonths = (session: ProjectSession): Promise<unknown> =>
  session.dialog(CalendarDialog, { size: 'sm' }, (dialog: CalendarDialog) => dialog.isFirst.set(false));
