import { inject, Injectable } from '@angular/core';
import { DataService } from '#web/api/data-service';
import { UserSessionService } from '#web/api/session/user-session-service';
import { askForProject, type NoAnswers, type ProjectAnswers } from './ask-for-project';
import { enterEditor } from './enter-editor';

export interface ProjectAddress {
  readonly productCode: string;
  readonly albumCode: string;
  /** One-time code of the session that opens the project here. */
  readonly sessionCode?: string;
}

type Answers = Promise<ProjectAnswers | NoAnswers>;

/** Asks for a project as soon as its address is known, while the editor itself is still on its way. */
@Injectable({ providedIn: 'root' })
export class ProjectAhead {
  private readonly shop = inject(DataService);
  private readonly customer = inject(UserSessionService);
  private underway?: { readonly albumCode: string; readonly productCode: string; readonly answers: Answers };

  begin(address: ProjectAddress): void {
    this.underway = { ...address, answers: this.ask(address) };
  }

  /** Whether a project comes by its address. That opens only once the shop has said that it offers the editor there. */
  has({ albumCode, productCode }: ProjectAddress): boolean {
    return this.underway?.albumCode === albumCode && this.underway.productCode === productCode;
  }

  /** Forgets a project whose address isn't opened. */
  forget(): void {
    this.underway = undefined;
  }

  /** The answers that are on their way, or else new ones: none is given out twice, as it may be old by then. */
  take(address: ProjectAddress): Answers {
    const answers = this.has(address) ? this.underway!.answers : this.ask(address);
    this.forget();
    return answers;
  }

  private async ask(address: ProjectAddress): Answers {
    return (await enterEditor(this.customer, address.sessionCode)) ? askForProject(this.shop, address) : 'unanswered';
  }
}
