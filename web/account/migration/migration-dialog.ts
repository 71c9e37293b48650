import { ChangeDetectionStrategy, Component, inject, signal } from '@angular/core';
import { NgbActiveModal } from '@ng-bootstrap/ng-bootstrap/modal';
import { TranslatePipe, TranslateService } from '@ngx-translate/core';
import { DataService } from '#web/api/data-service';
import { UserSessionService } from '#web/api/session/user-session-service';
import { ASK } from '#web/core/ask';
import { DialogHeader } from '#web/core/controls/dialog-header';
import { Consent, mistakeFinder } from '#web/core/controls/field';
import { Problem } from '#web/core/controls/problem';

/** Status of a reply: the older shop couldn't release the account. */
const conflict = 409;
/** Status of a reply: the account was moved before. */
const alreadyMoved = 208;

/** Asks for the consent to move an account from the older shop, and shows the result. */
@Component({
  selector: 'app-migration-modal',
  imports: [Consent, DialogHeader, Problem, TranslatePipe],
  templateUrl: './migration-dialog.html',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class MigrationDialog {
  protected readonly modal = inject(NgbActiveModal);
  private readonly shop = inject(DataService);
  private readonly customer = inject(UserSessionService);
  private readonly texts = inject(TranslateService);
  private readonly ask = inject(ASK);

  private readonly findMistake = mistakeFinder();
  readonly isMigratedAlready = signal(false);
  protected readonly hasAgreed = signal(false);
  protected readonly lacksConsent = signal(false);
  protected readonly isBusy = signal(false);

  protected agree(hasAgreed: boolean): void {
    this.hasAgreed.set(hasAgreed);
    this.lacksConsent.set(!hasAgreed);
  }

  protected async acceptMigration(): Promise<void> {
    this.lacksConsent.set(!this.hasAgreed());
    if (this.lacksConsent()) return this.findMistake();
    if (this.isBusy()) return;
    this.isBusy.set(true);
    const reply = await this.shop.acceptNewMigration();
    this.isBusy.set(false);
    if (reply.success) {
      // The stored data belong to the account before it was moved.
      localStorage.clear();
      this.customer.signOut();
      if (reply.status === alreadyMoved) return this.isMigratedAlready.set(true);
      this.modal.close();
      await this.tell('migration_thankyou', 'title', 'desc', 'ok_btn');
      return this.openAfterMigration();
    }
    if (reply.status === conflict) this.modal.close();
    await this.tell('migration_failed', 'title', 'message', 'ok');
  }

  /** Opens the home page, where customers sign in again. They aren't asked about the older shop again. */
  protected openAfterMigration(): void {
    location.href = `${String(this.texts.instant('web.migration_thankyou_ok_url'))}?isMigratedFromOld=true`;
  }

  private tell(key: string, title: string, text: string, button: string): Promise<unknown> {
    const word = (name: string) => `web.${key}_${name}`;
    return this.ask({ title: word(title), text: word(text), buttons: [{ answer: 'ok', text: word(button) }] });
  }
}
