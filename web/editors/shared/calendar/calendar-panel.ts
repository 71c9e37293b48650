import { ChangeDetectionStrategy, Component, computed, inject } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { Icon } from '#web/core/controls/icon';
import { isPlanner } from '#web/document/calendar/drawn/looks';
import { ProjectSession } from '../project-session';
import { CalendarForm } from './calendar-form';
import { openEvents } from './events-dialog';
import { changeLook } from './look-dialog';
import { changeMembers } from './members-dialog';

const events = { text: 'lite.editor_editing_area.nav_calendar_events', icon: 'calendar-event', open: openEvents };
const family = { text: 'lite.editor_family_members.title', icon: 'users', open: changeMembers };
const look = { text: 'lite.editor_calendar_look.change', icon: 'palette', open: changeLook };

/**
 * Panel with a calendar's months and language. If the program draws the months, it also offers their events and their
 * look or family.
 */
@Component({
  selector: 'app-calendar-panel',
  imports: [CalendarForm, Icon, TranslatePipe],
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
      <app-calendar-form [class.mt-3]="tools().length" button="settings.save_btn" />
    </div>
  `,
  host: { class: 'ed-panel', role: 'complementary' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class CalendarPanel {
  protected readonly session = inject(ProjectSession);
  protected readonly tools = computed(() => {
    const { calendar } = this.session.editor.project();
    // The months of a template show no dates. Months drawn by the program can replace them.
    if (!calendar?.look) return this.session.kind.drawsMonths ? [look] : [];
    return [events, isPlanner(calendar) ? family : look];
  });
}
