import { ChangeDetectionStrategy, Component, computed, input, output, signal } from '@angular/core';
import { NgbDropdownModule } from '@ng-bootstrap/ng-bootstrap/dropdown';
import { TranslatePipe } from '@ngx-translate/core';
import { Icon } from '#web/core/controls/icon';
import { IconButton } from '#web/core/controls/icon-button';
import { ProjectPicture } from '#web/photos/pictures/project-picture';
import { menuEntriesOf, isParting } from './project-menu';
import type { ListedProject, ProjectAction } from './project-records';

/** A project in the list, with its menu. */
@Component({
  selector: 'app-project-card',
  imports: [IconButton, Icon, NgbDropdownModule, ProjectPicture, TranslatePipe],
  templateUrl: './project-card.html',
  styleUrl: './project-card.css',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ProjectCard {
  readonly project = input.required<ListedProject>();
  readonly isBusy = input(false);
  readonly opened = output();
  readonly chosen = output<ProjectAction>();

  /** Whether the card has its menu. The menu is larger than the rest of the card, so it is only created when needed. */
  protected readonly hasMenu = signal(false);
  protected readonly isParting = isParting;
  protected readonly entries = computed(() => menuEntriesOf(this.project()));
}
