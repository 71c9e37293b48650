/*
 * Edits the name, message and guests of a shared album in a modal. Removing a person or inviting
 * one again goes to the shop immediately, while a new name and new addresses wait in signals until
 * `save` sends them together. `hasChanged` remembers the immediate changes, so that `shareAlbum`
 * can report them even if the customer then cancels. Whether `album` is set decides between
 * changing an album and creating one.
 */
import { ChangeDetectionStrategy, Component, computed, inject, signal } from '@angular/core';
import { NgbActiveModal, type NgbModal } from '@ng-bootstrap/ng-bootstrap/modal';
import { TranslatePipe } from '@ngx-translate/core';
import { DataService } from '#web/api/data-service';
import type { SharedPhotoAlbum } from '#web/api/records/photos';
import type { Invitee } from '#web/api/records/projects';
import { evenIfLost, problemOf, type Refusal } from '#web/api/reply';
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

/**
 * Creates a shared album, or changes who can see an existing one. Returns whether anything was saved. `isMade` finds out
 * by its name whether the shop has made a new album.
 */
export async function shareAlbum(
  modals: NgbModal,
  album?: SharedPhotoAlbum,
  isMade = async (_name: string) => false,
): Promise<boolean> {
  // The static backdrop keeps a click beside the dialog from closing it and discarding what was
  // typed.
  const dialog = modals.open(ShareAlbumDialog, {
    centered: true,
    scrollable: true,
    backdrop: 'static',
    size: album?.previewURL ? 'lg' : 'md',
  });
  const component = dialog.componentInstance as ShareAlbumDialog;
  // Without an album the signals keep their empty initial values, and `save` sends no ID.
  if (album) component.open(album);
  component.isMade = isMade;
  // A dismissed dialog rejects `result`. `hasChanged` is read only at that moment, so removing a
  // person and then cancelling still returns true.
  return (dialog.result as Promise<boolean>).catch(() => component.hasChanged);
}

/**
 * Each name becomes two translation keys: "agb" gives "web.myphotos_shareinfo_terms_agb" for the
 * text and the same key with "_link" for the page.
 */
const conditions: readonly TermsLink[] = ['agb', 'privacy', 'special'].map((name) => ({
  name: `web.myphotos_shareinfo_terms_${name}`,
  page: `web.myphotos_shareinfo_terms_${name}_link`,
}));

@Component({
  selector: 'app-share-album',
  imports: [Consent, Control, DialogHeader, Field, IconButton, Person, Problem, SentForm, Terms, TranslatePipe],
  templateUrl: './share-dialog.html',
  styleUrl: './share-dialog.css',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
class ShareAlbumDialog {
  protected readonly modal = inject(NgbActiveModal);
  private readonly shop = inject(DataService);
  private readonly customer = inject(UserSessionService);
  private readonly ask = inject(ASK);
  private readonly toasts = inject(Toasts);

  protected readonly album = signal<SharedPhotoAlbum | undefined>(undefined);
  protected readonly name = signal('');
  protected readonly message = signal('');
  /** Typed address that isn't in the list yet. */
  protected readonly address = signal('');
  /**
   * People the shop already knows for this album, without its owner. Changes to them are sent one
   * by one.
   */
  protected readonly people = signal<readonly Invitee[]>([]);
  /**
   * Addresses entered in this dialog that the shop doesn't know yet. They are lost if the customer
   * cancels.
   */
  protected readonly added = signal<readonly string[]>([]);
  protected readonly sentAgain = signal<readonly string[]>([]);
  protected readonly hasAgreed = signal(false);
  protected readonly addressProblem = signal('');
  protected readonly refusal = signal('');
  protected readonly isBusy = signal(false);
  /** Somebody was removed or invited again. This is saved even if the customer closes the dialog. */
  hasChanged = false;
  /**
   * Assigned by `shareAlbum` right after opening, because `save` calls it without checking.
   */
  isMade!: (name: string) => Promise<boolean>;

  /**
   * Whether to ask for consent. It is already asked for at the first letter of an address, so that customers never get
   * an error about a checkbox they haven't seen.
   */
  protected readonly needsConsent = computed(() => !!this.address().trim() || this.added().length > 0);

  /**
   * Depends on two questions: does the album exist, and is anybody being invited? For a new album,
   * one letter in the address field is enough to switch from the "create" text to the
   * "createshare" text.
   */
  protected readonly ok = computed(() => {
    const isShared = this.needsConsent();
    if (this.album()) return isShared ? 'web.myphotos_shareinfo_modifyshare_ok' : 'web.myphotos_shareinfo_modify_ok';
    return isShared ? 'web.myphotos_shareinfo_createshare_ok' : 'web.myphotos_shareinfo_create_ok';
  });
  protected readonly conditions = conditions;

  /**
   * Copies the values into signals of the form, so that typing doesn't alter the caller's album
   * object.
   */
  open(album: SharedPhotoAlbum): void {
    this.album.set(album);
    this.name.set(album.albumName);
    this.message.set(album.textMessages);
    // Leaves out the owner, who can therefore be neither removed nor invited again.
    this.people.set(album.email.filter(({ Owner }) => Owner === 'No'));
  }

  /** Adds the typed address to the list. The invitation is sent when the album is saved. */
  protected add(): boolean {
    const address = this.address().trim();
    // An address counts as invited whether it was just added here or is already stored, so the
    // check gets both lists.
    const invited = [...this.added(), ...this.people().map(({ displayEmail }) => displayEmail)];
    this.addressProblem.set(invitationProblem(address, invited, this.customer.user()?.Email));
    // The typed text stays in the field for correction, and `save` stops as well when it gets
    // false.
    if (this.addressProblem()) return false;
    this.added.update((all) => [...all, address]);
    this.address.set('');
    return true;
  }

  /**
   * Needs no request, because added addresses haven't been sent to the shop yet.
   */
  protected withdraw(address: string): void {
    this.added.update((all) => all.filter((each) => each !== address));
  }

  protected async remove({ displayEmail: email, sharedWithId }: Invitee): Promise<void> {
    const answer = await this.ask({
      title: 'web.myphotos_remove_subscribe_from_title',
      text: 'web.myphotos_remove_subscribe_from_name_label',
      values: { d: email },
      buttons: [
        { answer: 'no', text: 'web.myphotos_remove_subscribe_cancel' },
        { answer: 'remove', text: 'web.myphotos_remove_subscribe_remove', isDanger: true },
      ],
    });
    if (answer !== 'remove') return;
    // An album is certain here: `people` is filled only by `open`, which sets the album too.
    const reply = await this.shop.removeEmailFromSharedAlbum({ email, sharedWithId, id: this.album()!.ID });
    if (!reply.success) return this.tell(reply);
    this.hasChanged = true;
    // Runs only after the shop has agreed, so after a refusal the person is still listed.
    this.people.update((people) => people.filter(({ displayEmail }) => displayEmail !== email));
  }

  protected async sendAgain({ displayEmail: emails }: Invitee): Promise<void> {
    const { ID: id, albumName } = this.album()!;
    const textMessages = this.message();
    // Uses the same call as `save`, but with one address that is already invited. The name is the
    // stored one, so a rename in progress isn't saved along the way, whereas the message is the
    // text as it stands in the dialog.
    const reply = await this.shop.addupdateSharedalbum({ id, albumName, textMessages, emails });
    if (!reply.success) return this.tell(reply);
    this.hasChanged = true;
    this.sentAgain.update((all) => [...all, emails]);
    this.toasts.success('web.myphotos_resend_invitation_link_success_text', { d: emails });
  }

  /**
   * The order matters: a typed address joins `added` first, so that the consent check and the
   * request include it. If `add` rejects it, nothing is sent.
   */
  protected async save(): Promise<void> {
    // An address that is still in the field is invited as well.
    if (this.isBusy() || (this.address().trim() && !this.add())) return;
    const albumName = this.name().trim();
    const emails = this.added().join(',');
    // A name is required in any case, consent only if somebody new is invited. Renaming an album
    // without adding anyone passes without it.
    if (!albumName || (emails && !this.hasAgreed())) return;
    this.refusal.set('');
    this.isBusy.set(true);
    const textMessages = this.message();
    const asked = await this.shop.addupdateSharedalbum({ id: this.album()?.ID, albumName, textMessages, emails });
    // The lookup is passed as a callback and uses the trimmed name, exactly as it was sent.
    const reply = await evenIfLost(asked, () => this.isMade(albumName));
    this.isBusy.set(false);
    if (reply.success) this.modal.close(true);
    else this.tell(reply);
  }

  /**
   * Removing, inviting again and saving share one refusal, so a newer one replaces the one before.
   */
  private tell(refusal: Refusal): void {
    this.refusal.set(problemOf(refusal));
  }
}
