/*
 * Lets the owner of a project invite guests, set their rights and remove them. `show` has to be
 * called first, because it fills the signals from the project and keeps the list that is updated
 * later. Saving and sending an invitation again both go through `send`, which transmits the whole
 * form and takes the guests from the reply. Requests run one at a time through `isTaken`, and
 * `changed` carries accepted values to the dialog's project and to the list behind it.
 */
import { ChangeDetectionStrategy, Component, computed, inject, signal } from '@angular/core';
import { NgbActiveModal } from '@ng-bootstrap/ng-bootstrap/modal';
import { TranslatePipe } from '@ngx-translate/core';
import { DataService } from '#web/api/data-service';
import type { YesNo } from '#web/api/records/texts';
import { problemOf, type Reply } from '#web/api/reply';
import { UserSessionService } from '#web/api/session/user-session-service';
import { ASK } from '#web/core/ask';
import { DialogHeader } from '#web/core/controls/dialog-header';
import { invitationProblem } from '#web/core/controls/email';
import { Consent, Control, Field, SentForm } from '#web/core/controls/field';
import { IconButton } from '#web/core/controls/icon-button';
import { Person } from '#web/core/controls/person';
import { Problem } from '#web/core/controls/problem';
import { Terms, type TermsLink } from '#web/core/controls/terms';
import { Toasts } from '#web/core/toasts';
import { ProjectPicture } from '#web/photos/pictures/project-picture';
import type { ProjectList } from './project-list';
import type { ListedProject } from './project-records';
import { type Guest, guestOf, isNew } from './share-rules';

type Right = 'allowOrder' | 'allowDuplicate' | 'allowEdit';

/**
 * The names in `right` are also the names of fields in the project's entry, which `show` reads and
 * `send` writes. A new right needs a line in `send` as well.
 */
const rights: readonly { right: Right; text: string }[] = [
  { right: 'allowOrder', text: 'web.my_projects_shared_project_modal_order_label' },
  { right: 'allowDuplicate', text: 'web.my_projects_shared_project_modal_duplicate_label' },
  { right: 'allowEdit', text: 'web.my_projects_shared_project_modal_edit_label' },
];

/**
 * The name `agb` gives the keys `web.my_projects_shareinfo_terms_agb_label` and
 * `web.my_projects_shareinfo_terms_agb_link`.
 */
const conditions: readonly TermsLink[] = ['agb', 'privacy', 'special'].map((name) => ({
  name: `web.my_projects_shareinfo_terms_${name}_label`,
  page: `web.my_projects_shareinfo_terms_${name}_link`,
}));

/** Shows who can see a project, and what they may do with it. Only its owner can change anything. */
@Component({
  selector: 'app-share-project',
  imports: [
    Consent,
    Control,
    DialogHeader,
    Field,
    IconButton,
    Person,
    Problem,
    ProjectPicture,
    SentForm,
    Terms,
    TranslatePipe,
  ],
  templateUrl: './share-dialog.html',
  styleUrl: './share-dialog.css',
  host: { class: 'with-side' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ShareDialog {
  protected readonly modal = inject(NgbActiveModal);
  private readonly shop = inject(DataService);
  private readonly toasts = inject(Toasts);
  private readonly ask = inject(ASK);
  /**
   * Read once when the dialog is created, and empty if there is no user.
   */
  private readonly ownAddress = inject(UserSessionService).user()?.Email ?? '';
  /**
   * Assigned by `show`, so `changed` can't run before it.
   */
  private list!: ProjectList;

  protected readonly rights = rights;
  protected readonly project = signal<ListedProject | null>(null);
  protected readonly name = signal('');
  protected readonly message = signal('');
  protected readonly address = signal('');
  protected readonly guests = signal<readonly Guest[]>([]);
  protected readonly given = signal<readonly Right[]>([]);
  protected readonly hasConsent = signal(false);
  protected readonly addressProblem = signal('');
  protected readonly isBusy = signal(false);
  /** Addresses whose invitation was sent again in this dialog. */
  protected readonly resent = signal<readonly string[]>([]);

  /**
   * Whether consent is needed. The checkbox is shown from the first letter of an address on, so that it never appears
   * together with its error.
   */
  protected readonly needsConsent = computed(() => !!this.address().trim() || this.guests().some(isNew));
  protected readonly isAnyoneWaiting = computed(() => this.guests().some(({ isWaiting }) => isWaiting));
  protected readonly conditions = conditions;

  /**
   * Copies the project into signals that the form edits, so that nothing reaches the project or
   * the list until the shop has accepted it.
   */
  show(project: ListedProject, list: ProjectList): void {
    const { entry, isOwner, invitees } = project;
    this.list = list;
    this.project.set(project);
    this.name.set(entry.projectName);
    this.message.set(entry.textMessages);
    // Only the owner sees who hasn't accepted the invitation yet.
    this.guests.set(invitees.map(guestOf).filter(({ isWaiting }) => isOwner || !isWaiting));
    this.given.set(rights.map(({ right }) => right).filter((right) => entry[right] === 'Yes'));
  }

  protected toggle(right: Right): void {
    this.given.update((given) => (given.includes(right) ? given.filter((each) => each !== right) : [...given, right]));
  }

  /** Adds the typed address to the list. Returns false if that isn't possible. */
  protected addToInviteList(): boolean {
    // The trimmed address is both checked and stored, so spaces around it can't hide a duplicate.
    const displayEmail = this.address().trim();
    const invited = this.guests().map((guest) => guest.displayEmail);
    this.addressProblem.set(invitationProblem(displayEmail, invited, this.ownAddress));
    if (this.addressProblem()) return false;
    // The empty `sharedWithId` marks the guest as new: `save` invites exactly these guests, and
    // their presence makes consent necessary.
    this.guests.update((guests) => [...guests, { displayEmail, sharedWithId: '', isWaiting: false }]);
    this.address.set('');
    return true;
  }

  protected async save(): Promise<void> {
    // An address that was typed but not added is added first, so that it isn't lost. If it is
    // refused, nothing is sent and its problem stays visible.
    if (this.isBusy() || (this.address().trim() && !this.addToInviteList())) return;
    // Consent is checked after the address has moved to the guests. The field is empty by then,
    // but the new guest still makes consent necessary.
    if (!this.name().trim() || !this.guests().length || (this.needsConsent() && !this.hasConsent())) return;
    // Two new guests A and B give `A,B`. If just the name, the message or the rights have changed,
    // the text is empty and the request invites nobody new.
    const emails = this.guests().filter(isNew);
    if (await this.send(emails.map(({ displayEmail }) => displayEmail).join(','), 'ID')) this.modal.close();
  }

  /**
   * Invites one guest, but also saves the rest of the form, because `send` transmits it as a
   * whole. New guests who aren't part of this request stay in the dialog.
   */
  protected async resend({ displayEmail }: Guest): Promise<void> {
    if (!(await this.send(displayEmail, 'id'))) return;
    this.resent.update((resent) => [...resent, displayEmail]);
    this.toasts.info('web.my_projects_resend_invitation_link_success_text', { d: displayEmail });
  }

  /**
   * A guest without `sharedWithId` is unknown to the shop and simply leaves the list. For others
   * the customer has to confirm, and the shop has to accept the removal, before anything changes
   * here.
   */
  protected async remove(guest: Guest): Promise<void> {
    const { displayEmail: email, sharedWithId } = guest;
    if (sharedWithId) {
      const answer = await this.ask({
        title: 'web.my_projects_remove_subscribe_from_title',
        text: 'web.my_projects_remove_subscribe_from_name_label',
        values: { d: email },
        buttons: [
          { answer: 'keep', text: 'web.my_projects_remove_subscribe_cancel' },
          { answer: 'remove', text: 'web.my_projects_remove_subscribe_remove_ok', isDanger: true },
        ],
      });
      if (answer !== 'remove') return;
      const project = this.project()!;
      const id = project.entry.ID;
      if (!(await this.isTaken(() => this.shop.removeEmailFromSharedProject({ email, sharedWithId, id })))) return;
      const left = project.entry.email.filter((each) => each.sharedWithId !== sharedWithId);
      // The entry's addresses can include the owner's, so the project counts as shared only if
      // somebody else is left. If the owner and one guest were listed, removing the guest leaves
      // nobody with another `Owner` value than `Yes`, which gives `No`.
      this.changed({ email: left, isShared: left.some(({ Owner }) => Owner !== 'Yes') ? 'Yes' : 'No' });
    }
    this.guests.update((guests) => guests.filter((each) => each !== guest));
  }

  /** Saves everything that the dialog shows, and invites the given addresses. */
  private async send(emails: string, idField: 'ID' | 'id'): Promise<boolean> {
    const { entry } = this.project()!;
    const may = (right: Right): YesNo => (this.given().includes(right) ? 'Yes' : 'No');
    const shown = {
      projectName: this.name().trim() || entry.projectName,
      textMessages: this.message(),
      allowEdit: may('allowEdit'),
      allowDuplicate: may('allowDuplicate'),
      allowOrder: may('allowOrder'),
    };
    // The computed key puts the project's ID under `ID` for `save` and under `id` for `resend`.
    const request = { ...shown, [idField]: entry.ID, albumId: entry.albumCode, emails };
    return this.isTaken(async () => {
      const reply = await this.shop.addupdateSharedProject(request);
      if (!reply.success) return reply;
      // The reply replaces the guests, so new ones who weren't in this request have to be carried
      // over. If A is new and the invitation of B is sent again, `emails` is `B`: B comes from the
      // reply, and A is appended.
      const unsaved = this.guests().filter((guest) => isNew(guest) && !emails.split(',').includes(guest.displayEmail));
      this.guests.set([...reply.email.filter(({ Owner }) => Owner !== 'Yes').map(guestOf), ...unsaved]);
      this.changed({ ...shown, email: reply.email, isShared: 'Yes' });
      return reply;
    });
  }

  /**
   * Call this after the shop has accepted the values. The signal gets a new object, which updates
   * the dialog, while the list is given the project as it was before, along with the changed
   * fields.
   */
  private changed(fields: Partial<ListedProject['entry']>): void {
    const project = this.project()!;
    this.project.set({ ...project, entry: { ...project.entry, ...fields } });
    this.list.change(project, fields);
    this.list.recount();
  }

  /**
   * Returns true only if the shop has accepted the request. During another request nothing is sent
   * and the answer is false, so callers must not treat false as a refusal by the shop. `finally`
   * releases the dialog even if sending throws, and the error then goes on to the caller.
   */
  private async isTaken(send: () => Promise<Reply>): Promise<boolean> {
    if (this.isBusy()) return false;
    this.isBusy.set(true);
    const reply = await send().finally(() => this.isBusy.set(false));
    if (!reply.success) this.toasts.error(problemOf(reply));
    return reply.success;
  }
}
