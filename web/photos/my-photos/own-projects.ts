/*
 * Offers the customer's unfinished projects as buttons and opens the chosen one in its editor,
 * with the project noted as the destination of the photos set aside. The list is loaded once on
 * creation, then filtered and sorted by a computed signal. While it is empty, whether still
 * loading, failed or without suitable projects, nothing is rendered, not even the heading.
 */
import { ChangeDetectionStrategy, Component, computed, inject, signal } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { DataService } from '#web/api/data-service';
import type { ProjectListEntry } from '#web/api/records/projects';
import { hasEditor, isDiscontinued, openingOf } from '#web/api/stored-projects';
import { DOORS } from '#web/core/doors';
import { KeptPhotos } from '../kept-photos';
import { ProjectPicture, projectPicture } from '../pictures/project-picture';

/**
 * Whether photos can be added to a project. Projects that were ordered or are in the cart can't change. Projects
 * without pages are left over from editors that the customer left at once.
 */
const takesPhotos = (project: ProjectListEntry): boolean =>
  hasEditor(project) &&
  project.pageCount + project.photoCount + project.totalPrints > 0 &&
  !isDiscontinued(project.productStatus) &&
  project.isOwner === 'Yes' &&
  project.ordered !== 'Yes' &&
  !project.cartId &&
  !project.existInCart;

/** The customer's projects to which the photos that are set aside can be added, last changed first. */
@Component({
  selector: 'app-own-projects',
  imports: [ProjectPicture, TranslatePipe],
  template: `
    @if (projects().length) {
      <h2 class="h4 mb-3">{{ 'web.myphotos_add_to_project' | translate }}</h2>
      <div>
        @for (project of projects(); track project.albumCode) {
          <button type="button" [title]="project.projectName" [disabled]="isOpening()" (click)="open(project)">
            <app-project-picture [picture]="picture(project)" />
            <span class="text-truncate">{{ project.projectName }}</span>
          </button>
        }
      </div>
    }
  `,
  styles: `
    :host {
      display: block;
      margin-bottom: 2rem;
    }
    div {
      display: flex;
      gap: 0.75rem;
      padding-bottom: 0.5rem;
      overflow-x: auto;
      scrollbar-width: thin;
    }
    button {
      flex: none;
      display: grid;
      gap: 0.5rem;
      width: 8rem;
      padding: 0;
      border: 0;
      background: none;
      font-size: var(--t-sm);
      font-weight: 500;
      text-align: left;
    }
    app-project-picture {
      height: auto;
      aspect-ratio: 4/3;
      background: var(--ground);
      border-radius: var(--r-paper);
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class OwnProjects {
  private readonly doors = inject(DOORS, { optional: true });
  private readonly kept = inject(KeptPhotos);
  private readonly shop = inject(DataService);
  private readonly entries = signal<readonly ProjectListEntry[]>([]);
  /**
   * Counts are added up in the filter, so a project with 0 pages, 0 photos and 12 prints still
   * qualifies. Comparing b with a puts the later date first.
   */
  protected readonly projects = computed(() =>
    this.entries()
      .filter(takesPhotos)
      .toSorted((a, b) => b.lastUpdateDate.localeCompare(a.lastUpdateDate)),
  );
  /**
   * Disables all the buttons while an editor opens, so a second click can't replace the
   * destination of the first.
   */
  protected readonly isOpening = signal(false);
  protected readonly picture = projectPicture;

  constructor() {
    // Without doors no editor can be opened, so no projects are loaded and no button appears. That
    // is why `open` can rely on `doors` being there.
    if (this.doors) void this.load();
  }

  private async load(): Promise<void> {
    const reply = await this.shop.getMyProjectList({ page: 0, limit: 500, isShared: 'No' });
    if (reply.success) this.entries.set(reply.data);
  }

  protected async open(project: ProjectListEntry): Promise<void> {
    this.isOpening.set(true);
    // Set before the editor is opened, so that the destination is known from its start. If the
    // outcome is not `opened`, it is cleared again, or later photos would still be tied to this
    // project.
    this.kept.destination.set(project.albumCode);
    const outcome = await this.doors!.openEditor(openingOf(project));
    if (outcome !== 'opened') this.kept.destination.set(undefined);
    this.isOpening.set(false);
  }
}
