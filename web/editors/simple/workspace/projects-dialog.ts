/*
 * Lists the customer's stored projects that the simple editor can open and returns the chosen one
 * to whoever opened the dialog. Loading starts on creation and moves a state signal from loading
 * to there or failed, which decides whether the template shows a spinner, the list or a retry
 * button. Projects that already have a tab are disabled. The dialog opens nothing itself: it
 * closes with a request, and the workspace page then shows that project.
 */
import { ChangeDetectionStrategy, Component, inject, signal } from '@angular/core';
import { NgbActiveModal } from '@ng-bootstrap/ng-bootstrap/modal';
import { TranslatePipe } from '@ngx-translate/core';
import { DateFormat } from '#editions/dates';
import { DataService } from '#web/api/data-service';
import { retryWhenBack } from '#web/api/mend-when-back';
import type { ProjectListEntry } from '#web/api/records/projects';
import { currentProduct } from '#web/api/stored-projects';
import { DialogHeader } from '#web/core/controls/dialog-header';
import { TryAgain } from '#web/core/controls/try-again';
import { dateLocale } from '#web/core/edition/globals';
import { customerPageCount } from '#web/document/product-rules';
import type { OpenRequest } from '#web/editors/shared/opening';
import { ProjectPicture, projectPicture } from '#web/photos/pictures/project-picture';
import { Workspace } from './workspace';

/** Maximum number of projects in the list. The latest come first. */
const LIMIT = 100;

/**
 * Created once and shared by all entries, with the locale that was set when this module loaded.
 */
const format = new DateFormat(dateLocale, { dateStyle: 'medium' });

/** Whether the simple editor can open a project. Older versions of the program used other names for it. */
const isSimple = ({ appVersion, ordered }: ProjectListEntry): boolean =>
  /LITE|VIREO-L |VIREO-IOS/.test(appVersion) && ordered !== 'Yes';

/** Lets the customer choose one of their projects for this editor, which then opens in another tab. */
@Component({
  selector: 'app-projects-dialog',
  imports: [DialogHeader, ProjectPicture, TranslatePipe, TryAgain],
  template: `
    <app-dialog-header>{{ 'topmenu.home_my_project' | translate }}</app-dialog-header>
    <div class="modal-body">
      @if (state() === 'loading') {
        <div class="text-center p-5"><span class="spinner-border" role="status"></span></div>
      } @else if (state() === 'failed') {
        <app-try-again (again)="load()" />
      } @else {
        <div class="projects">
          @for (entry of projects(); track entry.albumCode) {
            <button type="button" [disabled]="isOpen(entry)" (click)="choose(entry)">
              <app-project-picture [picture]="pictureOf(entry)" />
              <b>{{ entry.projectName }}</b>
              <small>{{
                isOpen(entry) ? ('lite.editor_workspace.is_open' | translate) : entry.productOnlineText
              }}</small>
              <small>
                {{ dateOf(entry) }}
                @if (entry.pageCount > 1) {
                  · {{ 'web.mycart_pages' | translate: { d: customerPageCount(entry.pageCount, entry.preview) } }}
                }
              </small>
            </button>
          } @empty {
            <p class="text-secondary mb-0">{{ 'lite.editor_workspace.no_projects' | translate }}</p>
          }
        </div>
      }
    </div>
  `,
  styles: `
    .projects {
      display: grid;
      grid-template-columns: repeat(auto-fill, minmax(12rem, 1fr));
      gap: 1.25rem 1rem;
    }
    button {
      display: grid;
      border: 0;
      padding: 0;
      background: none;
      text-align: left;
      color: var(--ink);
    }
    button:disabled {
      color: var(--ink-2);
    }
    app-project-picture {
      height: auto;
      aspect-ratio: 4 / 3;
      margin-bottom: 0.5rem;
      border-radius: var(--r-control);
      background: var(--ground);
    }
    button:disabled app-project-picture {
      opacity: 0.5;
    }
    b,
    small {
      overflow: hidden;
      text-overflow: ellipsis;
      white-space: nowrap;
    }
    small {
      color: var(--ink-2);
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ProjectsDialog {
  protected readonly modal = inject(NgbActiveModal);
  private readonly shop = inject(DataService);
  /**
   * WorkspacePage provides this service itself, so the dialog must be opened with that page's
   * injector.
   */
  private readonly workspace = inject(Workspace);
  /**
   * Grows with each page of replies, but stays hidden until the state is 'there'.
   */
  protected readonly projects = signal<readonly ProjectListEntry[]>([]);
  protected readonly state = signal<'loading' | 'there' | 'failed'>('loading');
  protected readonly pictureOf = projectPicture;
  protected readonly customerPageCount = customerPageCount;
  /** Returns the date of the last change. */
  protected dateOf({ lastUpdateDate, projectCreationDate }: ProjectListEntry): string {
    // An empty change date falls back to the creation date. Replacing the first space with "T"
    // gives the ISO form, which every browser parses alike.
    const date = new Date((lastUpdateDate || projectCreationDate).replace(' ', 'T'));
    // An unreadable date leaves the line empty instead of reaching the formatter.
    return Number.isNaN(date.getTime()) ? '' : format.format(date);
  }

  constructor() {
    void this.load();
    retryWhenBack(
      () => this.state() === 'failed',
      () => this.load(),
    );
  }

  protected async load(): Promise<void> {
    this.state.set('loading');
    // A retry starts again at page 0. Entries kept from an attempt that failed on a later page
    // would otherwise be listed twice.
    this.projects.set([]);
    // Projects of other editors are left out, so one page may not be enough.
    for (let page = 0, isLast = false; !isLast && this.projects().length < LIMIT; page++) {
      // Pages count from 0. If page 0 returns 100 projects and 30 of them are simple, page 1 is
      // requested; if that returns 40, it was the last one.
      const reply = await this.shop.getMyProjectList({ page, limit: LIMIT });
      // Pages that did arrive stay in the signal, but the template shows the retry button instead.
      if (!reply.success) return this.state.set('failed');
      this.projects.update((known) => [...known, ...reply.data.filter(isSimple)]);
      // Counts the unfiltered reply, because a full page may contain few simple projects and still
      // have others after it.
      isLast = reply.data.length < LIMIT;
    }
    this.state.set('there');
  }

  protected isOpen({ albumCode }: ProjectListEntry): boolean {
    // Reads the tabs signal, so the button follows tabs that open or close.
    return this.workspace.tabs().some((tab) => tab.albumCode === albumCode);
  }

  protected choose(entry: ProjectListEntry): void {
    // Resolves the result that WorkspacePage.openProjects waits for. Dismissing the dialog rejects
    // it instead, which counts as no choice.
    this.modal.close({ productCode: currentProduct(entry), albumCode: entry.albumCode } satisfies OpenRequest);
  }
}
