/*
 * Carries out what the customer chooses for a project in the list. `run` fetches the current
 * state, checks that the action is still possible and the page still open, and picks the handler
 * from the `actions` table. Handlers ask for confirmation where needed, send their request, and
 * update the list only once the shop has accepted it. Requests that go through `waitFor` share the
 * `busy` signal and run one at a time. It returns undefined if another one is underway, and
 * callers then stop without a message.
 */
import { inject, Injectable, Injector, signal } from '@angular/core';
import { Router } from '@angular/router';
import { NgbModal } from '@ng-bootstrap/ng-bootstrap/modal';
import { DataService } from '#web/api/data-service';
import { problemOf, type Reply } from '#web/api/reply';
import { Counts } from '#web/api/session/counts';
import { SessionStore } from '#web/api/session/session-store';
import { openingOf, currentProduct } from '#web/api/stored-projects';
import { ASK } from '#web/core/ask';
import { DOORS } from '#web/core/doors';
import { pageRoute } from '#web/core/edition/globals';
import { watchPage } from '#web/core/leaving';
import { Toasts } from '#web/core/toasts';
import { type CopyWords, notAvailable, openNameDialog, ProjectCopies } from './project-copies';
import { ProjectList } from './project-list';
import type { ListedProject, ProjectAction } from './project-records';
import { ShareDialog } from './share-dialog';

/** For projects with a cart line that the cart doesn't show. The line is removed before the project is opened. */
const heldQuestion = {
  title: 'web.myproject_deletecart_item_confirm_popup_tit',
  text: 'web.myproject_deletecart_item_confirm_popup_txt',
  buttons: [
    { answer: 'cancel', text: 'web.myproject_deletecart_item_popup_cta_no' },
    { answer: 'open', text: 'web.myproject_deletecart_item_popup_cta_yes' },
  ],
} as const;

/** For products that have changed since. The pages should be checked before they are printed. */
const changedQuestion = {
  title: 'web.require_open_project_popup_title',
  text: 'web.require_open_project_popup_message',
  buttons: [
    { answer: 'cancel', text: 'web.require_open_project_popup_cancel' },
    { answer: 'open', text: 'web.require_open_project_popup_ok' },
  ],
} as const;

/**
 * For projects that can still be edited and aren't in the cart yet. Offers to open the project
 * instead of ordering it as it is.
 */
const cartQuestion = {
  title: 'web.my_projects_add_to_cart_popup_tit',
  text: 'web.my_projects_add_to_cart_popup_msg',
  buttons: [
    { answer: 'open', text: 'web.my_projects_add_to_cart_popup_cta_open_project' },
    { answer: 'add', text: 'web.my_projects_add_to_cart_popup_cta_add_to_cart' },
  ],
} as const;

/**
 * Texts for the three ways to part with a project. `keep` and `part` are the labels of the
 * buttons. The keys have to match those of the requests in `part`.
 */
const partings = {
  delete: {
    title: 'web.myproject_del_confirm_popup_tit',
    text: 'web.myproject_del_confirm_popup_description',
    keep: 'web.mycart_del_confirm_popup_cta_no',
    part: 'web.mycart_del_confirm_popup_cta_yes',
  },
  leave: {
    title: 'web.my_projects_unsubscribe_confirm_popup_tit',
    text: 'web.my_projects_unsubscribe_confirm_popup_subtit',
    keep: 'web.my_projects_unsubscribe_confirm_popup_cta_no',
    part: 'web.my_projects_unsubscribe_confirm_popup_cta_yes',
  },
  unshare: {
    title: 'web.my_projects_unshare_confirm_popup_tit',
    text: 'web.my_projects_unshare_confirm_popup_subtit',
    keep: 'web.my_projects_unshare_confirm_popup_cta_no',
    part: 'web.my_projects_unshare_confirm_popup_cta_yes',
  },
} as const;

/**
 * For a copy that the customer asked for, in contrast to the one that is needed for editing an
 * ordered project.
 */
const copyWords: CopyWords = {
  title: 'web.my_projects_copy_popup_project_title',
  label: 'web.my_projects_copy_project_name',
  cancel: 'web.my_projects_copy_popup_project_cancel_btn',
  ok: 'web.my_projects_copy_popup_project_open_btn',
};

/** An ordered project stays as it was printed, so only a copy can be edited. */
const orderedWords: CopyWords = {
  title: 'web.my_projects_ordered_project_edit_popup_tit',
  label: 'web.my_projects_copy_project_name',
  cancel: 'web.my_projects_ordered_project_edit_popup_cta_cancel',
  ok: 'web.my_projects_ordered_project_edit_popup_cta_ok',
};

/**
 * Performs the customer's actions on projects in the list. Loads the current state of the project before each action.
 */
@Injectable()
export class ProjectActions {
  private readonly list = inject(ProjectList);
  private readonly copies = inject(ProjectCopies);
  private readonly shop = inject(DataService);
  private readonly session = inject(SessionStore);
  private readonly counts = inject(Counts);
  private readonly ask = inject(ASK);
  private readonly doors = inject(DOORS);
  private readonly modals = inject(NgbModal);
  private readonly router = inject(Router);
  private readonly toasts = inject(Toasts);
  /**
   * Handed to `orderStored`, which is imported on demand and isn't a service with injections of
   * its own.
   */
  private readonly injector = inject(Injector);
  /** Id of the project that is waiting for the shop. */
  private readonly busy = signal<string | null>(null);

  /**
   * The type requires a handler for each `ProjectAction`, so a new action doesn't compile until it
   * is added here.
   */
  private readonly actions: Readonly<Record<ProjectAction, (project: ListedProject) => Promise<unknown>>> = {
    edit: (project) => this.edit(project),
    preview: (project) => this.openPreview(project),
    rename: (project) => this.askForName(project),
    copy: (project) => this.copy(project, copyWords),
    share: (project) => this.share(project),
    addToCart: (project) => this.addToCart(project),
    delete: (project) => this.part(project, 'delete'),
    leave: (project) => this.part(project, 'leave'),
    unshare: (project) => this.part(project, 'unshare'),
  };

  /**
   * The two sources use different keys: `busy` holds the entry's ID, whereas the copies go by its
   * album code.
   */
  isBusy({ entry }: ListedProject): boolean {
    return this.busy() === entry.ID || this.copies.preparing() === entry.albumCode;
  }

  /**
   * `shown` is the project as the list had it at the click, and may be outdated. After the first
   * wait, only the renewed `project` is used.
   */
  async run(shown: ListedProject, action: ProjectAction): Promise<void> {
    // Has to be created before the wait, so that it notices if the customer leaves the page in the
    // meantime.
    const isHere = watchPage(this.router);
    const project = await this.waitFor(shown, () => this.list.renewed(shown));
    // There is no project if another request was underway or the list had none to return. If the
    // customer has left the page, a dialog or an editor would come as a surprise.
    if (!project || !isHere()) return;
    // The renewed project may no longer allow the action, for example after a change in another
    // window. The customer is told so, and nothing is sent.
    if (!project.actions.has(action)) {
      this.toasts.info('web.my_projects_changed', { d: project.entry.projectName });
      return;
    }
    // `waitFor` has finished by now and `busy` is free again. Handlers depend on that, because
    // they call `waitFor` themselves.
    await this.actions[action](project);
  }

  private async edit(project: ListedProject): Promise<unknown> {
    // Only projects without an obstacle open directly. Unavailable ones end with a notice, ordered
    // ones lead to a copy, and held ones first lose their line in the cart.
    const { state, entry } = project;
    if (state === 'unavailable') return this.ask(notAvailable);
    if (state === 'ordered') return this.copy(project, orderedWords);
    if (state === 'held') {
      if ((await this.ask(heldQuestion)) !== 'open') return;
      // If the shop doesn't remove the line, the editor stays closed. `sendChange` has already
      // shown the reason for a refusal.
      if (!(await this.sendChange(project, () => this.shop.deleteMycart({ cartId: entry.cartId })))) return;
      // Not awaited, so that counting doesn't delay the editor.
      void this.counts.countCart();
    }
    return this.open(project);
  }

  private open({ entry }: ListedProject): Promise<unknown> {
    return this.doors.openEditor(openingOf(entry));
  }

  private openPreview({ entry }: ListedProject): Promise<boolean> {
    // An empty code becomes undefined, and the router leaves such parameters out of the address.
    const queryParams = { themeId: entry.themeInfo.themeCode || undefined };
    return this.router.navigate(['/preview', entry.productCode, entry.albumCode], { queryParams });
  }

  private async copy({ entry }: ListedProject, words: CopyWords): Promise<void> {
    // The fields after the spread replace those of the entry. So the copy gets the product from
    // `currentProduct`, even if the entry itself still names another one.
    const source = {
      ...entry,
      productCode: currentProduct(entry),
      productName: entry.productOnlineText,
      isReplaced: !!entry.conversionProduct,
      name: entry.projectName,
      themeCode: entry.themeInfo.themeCode,
    };
    // If no editor was opened for the copy, the customer finds it in the list.
    if ((await this.copies.copy(source, words)) !== 'stored') return;
    // The copy is a new entry, so changing an existing one wouldn't show it. The list has to be
    // loaded again.
    await this.list.load();
    this.list.recount();
  }

  private askForName(project: ListedProject): Promise<void> {
    return openNameDialog(this.modals, {
      title: 'web.myproject_edit_projectname_tit',
      text: 'web.myproject_edit_projectname_msg',
      label: 'web.rename_project_title',
      name: project.entry.projectName,
      cancel: 'web.myproject_edit_projectname_cta_cancel',
      ok: 'web.myproject_edit_projectname_cta_ok',
      // Returns the result of `rename` to the dialog, which closes on undefined, and otherwise
      // stays open and shows the reason.
      save: ({ name }) => this.rename(project, name),
    });
  }

  /** Renames a project. Returns the reason if that failed. */
  async rename(project: ListedProject, albumName: string): Promise<string | undefined> {
    const { productCode: pid, albumCode, appVersion } = project.entry;
    const reply = await this.shop.saveCurrentProjectName({ pid, albumCode, appVersion, albumName });
    if (!reply.success) return problemOf(reply);
    // Changes the list in place, so that the new name appears without loading everything again.
    this.list.change(project, { projectName: albumName });
    // Undefined stands for success. The name dialog compares with exactly that, so even an empty
    // text would count as a failure.
    return undefined;
  }

  private async share(project: ListedProject): Promise<void> {
    const options = { size: 'lg', centered: true, backdrop: 'static' } as const;
    const dialog = this.modals.open(ShareDialog, options);
    (dialog.componentInstance as ShareDialog).show(project, this.list);
    // Dismissing the dialog rejects its result, which is an ordinary way to close it here. The
    // dialog has the list itself, so there is nothing to pass on.
    await dialog.result.catch(() => undefined);
  }

  private async addToCart(project: ListedProject): Promise<unknown> {
    const { entry, actions } = project;
    // `productionChanged` is a text, so it is compared with "true". A project with a changed or
    // replaced product never goes into the cart from here: it can only be opened, and if it can't
    // be edited, there is just a message.
    if (entry.productionChanged === 'true' || entry.conversionProduct) {
      if (!actions.has('edit')) return this.toasts.info('web.my_cart_unfinished');
      return (await this.ask(changedQuestion)) === 'open' && this.open(project);
    }
    // Projects that are already in the cart or can't be edited skip the question and go on to the
    // order.
    if (actions.has('edit') && !entry.existInCart) {
      const answer = await this.ask(cartQuestion);
      if (answer === 'open') return this.open(project);
      // Closing the question without choosing a button doesn't add anything.
      if (answer !== 'add') return;
    }
    // A watch of its own, because the one in `run` isn't available here. It starts before the
    // order is sent, which may take a while.
    const isHere = watchPage(this.router);
    // The import is part of the work, so the project counts as busy while the code is still
    // loading, too.
    const isInCart = await this.waitFor(project, async () => {
      const { orderStored } = await import('#web/projects/order-stored');
      return orderStored(this.injector, entry);
    });
    // Stops if the order failed as well as if `waitFor` didn't run it.
    if (!isInCart) return;
    void this.counts.countCart();
    // Customers who have gone to another page in the meantime aren't pulled away to the cart. They
    // only get a message.
    if (!isHere()) return this.toasts.info('toaster.in_cart', { value1: entry.projectName });
    return this.router.navigateByUrl(pageRoute('CART_PREVIEW'));
  }

  private async part(project: ListedProject, kind: keyof typeof partings): Promise<void> {
    const { title, text, keep, part } = partings[kind];
    const buttons = [
      { answer: 'keep', text: keep },
      { answer: 'part', text: part, isDanger: true },
    ] as const;
    const { ID: id, albumCode, projectName } = project.entry;
    // Parting needs the explicit answer. Closing the question keeps the project.
    if ((await this.ask({ title, text, values: { d: projectName }, buttons })) !== 'part') return;
    // Functions rather than promises, so that only the request of the chosen kind is sent.
    const requests = {
      delete: () => this.shop.deleteProject({ projectId: id }),
      leave: () => this.shop.unsubscribesharedProject({ albumId: albumCode }),
      unshare: () =>
        this.shop.removeEmailFromSharedProject({
          id,
          albumCode,
          email: '',
          sharedWithId: '',
          UnsharefromAll: 'Yes' as const,
        }),
    };
    if (!(await this.sendChange(project, requests[kind]))) return;
    // The owner keeps a project that is no longer shared.
    if (kind === 'unshare' && this.list.view() === 'own') this.list.change(project, { isShared: 'No', email: [] });
    else this.list.remove(project);
    // After deleting or leaving, the session shouldn't keep this project as the open one. Ending
    // the sharing doesn't touch it.
    if (kind !== 'unshare') this.session.forgetOpenProject(albumCode);
    this.list.recount();
  }

  /** Sends a change. Returns whether the shop accepted it, and shows the reason if not. */
  private async sendChange(project: ListedProject, send: () => Promise<Reply>): Promise<boolean> {
    // No reply means that another request was underway. That counts as not accepted, but shows no
    // message, because the shop didn't refuse anything.
    const reply = await this.waitFor(project, send);
    if (reply && !reply.success) this.toasts.error(problemOf(reply));
    return !!reply?.success;
  }

  /** Runs one request at a time. Ignores further clicks until it is finished. */
  private async waitFor<Answer>({ entry }: ListedProject, work: () => Promise<Answer>): Promise<Answer | undefined> {
    // There is no await between this check and setting `busy`, so two quick clicks can't both get
    // through.
    if (this.busy()) return undefined;
    this.busy.set(entry.ID);
    // Frees `busy` even if the work fails, or else no further action would be possible. The
    // failure itself still reaches the caller.
    return work().finally(() => this.busy.set(null));
  }
}
