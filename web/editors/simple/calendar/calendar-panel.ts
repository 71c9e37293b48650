/*
 * Shows a calendar's tools as buttons above the shared calendar form. The list of tools is
 * computed from the open project, and each entry carries the function that its button calls with
 * the session, so the template needs no case for a single tool.
 */
import { ChangeDetectionStrategy, Component, computed, inject } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { LibIconComponent } from '#web/core/controls/icon';
import { isPlanner } from '#web/document/calendar/drawn/looks';
import { CalendarForm } from '#web/editors/shared/calendar/calendar-form';
import { changeLook } from '#web/editors/shared/calendar/look-dialog';
import { changeMembers } from '#web/editors/shared/calendar/members-dialog';
import { ProjectSession } from '#web/editors/shared/project-session';
import { openEvents } from './events-dialog';

/** All that a calendar has besides its pages: its months, dates, family and look. */
@Component({
  selector: 'app-simple-calendar-panel',
  imports: [CalendarForm, LibIconComponent, TranslatePipe],
  template: `
    <header>
      <h2>{{ 'lite.editor_editing_area.nav_calendar_options' | translate }}</h2>
    </header>
    <div class="scroll d-grid gap-2 align-content-start">
      @for (tool of tools(); track tool.text) {
        <button type="button" class="btn btn-outline-secondary" (click)="tool.open(session)">
          <lib-icon [name]="tool.icon" />{{ tool.text | translate }}
        </button>
      }
      <app-calendar-form class="mt-3" button="settings.save_btn" />
    </div>
  `,
  host: { class: 'ed-panel' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class SimpleCalendarPanel {
  protected readonly session = inject(ProjectSession);
  /**
   * Events come first in both cases. A planner adds the family members, any other calendar adds
   * its look. A project without a calendar takes the second branch too, which is why `calendar` is
   * tested before `isPlanner` reads it.
   */
  protected readonly tools = computed(() => {
    const { calendar } = this.session.editor.project();
    // The text key also serves as the tracking key in the template, so it must differ between the
    // tools of one list.
    const events = { text: 'lite.editor_editing_area.nav_calendar_events', icon: 'calendar-event', open: openEvents };
    return calendar && isPlanner(calendar)
      ? [events, { text: 'lite.editor_family_members.title', icon: 'users', open: changeMembers }]
      : [events, { text: 'lite.editor_calendar_look.change', icon: 'palette', open: changeLook }];
  });
}
