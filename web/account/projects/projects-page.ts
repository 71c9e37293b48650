/*
 * Shows a customer's projects in a grid that can be searched, filtered and sorted, and brings a
 * returning customer back to the same place. The controls replace the `search` signal, and `found`
 * derives the visible projects from it and from the loaded list. One effect reloads the list when
 * the view or the customer changes, and restores the search that was left there. The search and
 * the scroll position are stored when the page is destroyed, and another effect scrolls back once
 * the grid is laid out.
 */
import {
  afterRenderEffect,
  ChangeDetectionStrategy,
  Component,
  computed,
  DestroyRef,
  effect,
  inject,
  input,
  signal,
  untracked,
  viewChild,
} from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { Router, Scroll } from '@angular/router';
import { NgbDropdownModule } from '@ng-bootstrap/ng-bootstrap/dropdown';
import { NgbModal } from '@ng-bootstrap/ng-bootstrap/modal';
import { TranslatePipe, TranslateService } from '@ngx-translate/core';
import { filter } from 'rxjs';
import { retryWhenBack } from '#web/api/mend-when-back';
import { UserSessionService } from '#web/api/session/user-session-service';
import { Icon } from '#web/core/controls/icon';
import { IconButton } from '#web/core/controls/icon-button';
import { NoPage } from '#web/core/controls/no-page';
import { SearchField } from '#web/core/controls/search-field';
import { AccountPage } from '../account-page';
import {
  allProjects,
  findProjects,
  productsOf,
  type ProjectOrder,
  type ProjectSearch,
  searchFor,
  themesOf,
} from './find-projects';
import { LeftLists } from './left-lists';
import { ProjectActions } from './project-actions';
import { ProjectCard } from './project-card';
import { ProjectDetailDialog } from './project-detail-dialog';
import { ProjectGrid } from './project-grid';
import { ProjectList } from './project-list';
import type { ListedProject, ProjectAction, ProjectView } from './project-records';

/** The customer's saved projects, or those that they share with others. */
@Component({
  selector: 'app-my-projects',
  imports: [
    AccountPage,
    IconButton,
    Icon,
    NgbDropdownModule,
    NoPage,
    ProjectCard,
    ProjectGrid,
    SearchField,
    TranslatePipe,
  ],
  providers: [ProjectList, ProjectActions],
  templateUrl: './projects-page.html',
  styleUrl: './projects-page.css',
  host: { '(window:scroll)': 'noteTop()' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ProjectsPage {
  /** Set by the route. */
  readonly view = input<ProjectView>('own');
  private readonly customer = inject(UserSessionService);
  private readonly userType = computed(() => this.customer.user()?.userType);
  private readonly texts = inject(TranslateService);
  private readonly modals = inject(NgbModal);
  protected readonly list = inject(ProjectList);
  protected readonly actions = inject(ProjectActions);

  protected readonly search = signal<ProjectSearch>(allProjects);
  protected readonly found = computed(() =>
    findProjects(this.list.projects() ?? [], this.search(), (key) => String(this.texts.instant(key))),
  );
  /**
   * Taken from the full list and not from `found`, so that the other choices remain while a filter
   * is active.
   */
  protected readonly products = computed(() => productsOf(this.list.projects() ?? []));
  protected readonly themes = computed(() => themesOf(this.list.projects() ?? []));
  protected readonly orders: readonly { order: ProjectOrder; text: string }[] = [
    { order: 'lastUpdateDate', text: 'web.my_projects_product_last_update_date' },
    { order: 'creationDate', text: 'web.my_projects_product_creation_date' },
    { order: 'projectName', text: 'web.rename_project_title' },
  ];
  protected readonly orderText = computed(
    () => (this.orders.find(({ order }) => order === this.search().order) ?? this.orders[0]!).text,
  );

  /**
   * Explains an empty list of shared projects. Customers have to confirm their e-mail address first, to prove that an
   * invitation is theirs.
   */
  protected readonly invitationHint = computed(() =>
    this.userType() === 'Nonverified' ? 'web.my_projects_confirm_address' : 'web.my_projects_shared_empty_hint',
  );

  private readonly grid = viewChild(ProjectGrid);
  /** The scroll position in pixels. */
  private top = 0;

  constructor() {
    const lists = inject(LeftLists);
    const findLeft = lists.finder();
    // A function, because both parts can change while the page is open. The view `own` with the
    // token `t1` gives `own t1`, which keeps views and customers apart.
    const key = () => `${this.view()} ${this.customer.token()}`;
    // The router scrolls to the top first.
    const scrolled = toSignal(inject(Router).events.pipe(filter((event) => event instanceof Scroll)));
    // Waits for the router's first scroll event, before which `scrolled` is undefined, and for the
    // grid. Earlier, the router would undo the scrolling, or the page might not be tall enough.
    // The effect then destroys itself, so that later renderings don't move the page.
    const place = afterRenderEffect(() => {
      if (!scrolled() || !this.grid()?.isLaidOut()) return;
      const left = findLeft(key());
      if (left) scrollTo({ top: left.top, behavior: 'instant' });
      place.destroy();
    });
    inject(DestroyRef).onDestroy(() => lists.leave(key(), { search: this.search(), top: this.top }));
    // Depends on the view, the user type and the token, which are read before `untracked`. Signals
    // read inside it don't count, because a change of the search would otherwise start the effect
    // again and reset that search.
    effect(() => {
      this.list.view.set(this.view());
      // With a confirmed address, the customer also sees the projects of others.
      this.userType();
      const isHere = this.customer.token() !== null;
      untracked(() => {
        // Clearing comes before loading, so that the projects of the former view or customer
        // disappear at once. Without a token the list stays empty.
        this.list.clear();
        this.search.set(findLeft(key())?.search ?? allProjects);
        if (isHere) void this.list.load();
      });
    });
    retryWhenBack(this.list.hasFailed, this.load);
  }

  protected noteTop(): void {
    this.top = scrollY;
  }

  /**
   * An arrow function, because `retryWhenBack` gets it without its object. As a field it is
   * initialised before the constructor's body runs.
   */
  protected readonly load = () => this.list.load();

  protected look(words: string): void {
    this.search.set(searchFor(words));
  }

  /** Choosing a filter clears the search words, and searching clears the filters. */
  protected choose(choice: Partial<ProjectSearch>): void {
    // The order of the spread matters: `choice` can replace the default order, but not the empty
    // words. Choosing the theme `Nordlys` in a search without an order gives `lastUpdateDate`,
    // that theme and no words.
    this.search.update((search) => ({ ...search, order: search.order ?? 'lastUpdateDate', ...choice, words: '' }));
  }

  protected sort(order: ProjectOrder): void {
    this.search.update((search) => ({ ...search, order, isTurned: false }));
  }

  protected turn(): void {
    this.search.update((search) => ({ ...search, isTurned: !search.isTurned }));
  }

  /**
   * A new name is saved through `saveName` while the dialog is open, but an action is its result
   * and runs after it has closed. Dismissing the dialog rejects the result, which then counts as
   * no action.
   */
  protected async showDetails(project: ListedProject): Promise<void> {
    const dialog = this.modals.open(ProjectDetailDialog, { size: 'lg', centered: true });
    const details = dialog.componentInstance as ProjectDetailDialog;
    details.project.set(project);
    details.saveName = (name) => this.actions.rename(project, name);
    const action = await (dialog.result as Promise<ProjectAction>).catch(() => undefined);
    if (action) await this.actions.run(project, action);
  }
}
