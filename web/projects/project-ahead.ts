import { inject, Injectable } from '@angular/core';
import { DataService } from '#web/api/data-service';
import { UserSessionService } from '#web/api/session/user-session-service';
import { askForProject, type NoAnswers, type ProjectAnswers } from './ask-for-project';
import { enterEditor } from './enter-editor';

export interface ProjectAddress {
  readonly productCode: string;
  readonly albumCode: string;
  /** One-time code of the session in which the project opens. */
  readonly sessionCode?: string;
}

type Answers = Promise<ProjectAnswers | NoAnswers>;

/** Requests a project as soon as its address is known, while the editor itself is still loading. */
@Injectable({ providedIn: 'root' })
export class ProjectAhead {
  private readonly shop = inject(DataService);
  private readonly customer = inject(UserSessionService);
  private underway?: { readonly albumCode: string; readonly productCode: string; readonly answers: Answers };

  begin(address: ProjectAddress): void {
    this.underway = { ...address, answers: this.ask(address) };
  }

  /** Whether the project is being opened by its address. The shop has then confirmed that it offers the editor. */
  has({ albumCode, productCode }: ProjectAddress): boolean {
    return this.underway?.albumCode === albumCode && this.underway.productCode === productCode;
  }

  /** Drops the request if the address isn't opened after all. */
  forget(): void {
    this.underway = undefined;
  }

  /** Returns the requested answers, or requests new ones. Each is returned only once, because it becomes outdated. */
  take(address: ProjectAddress): Answers {
    const answers = this.has(address) ? this.underway!.answers : this.ask(address);
    this.forget();
    return answers;
  }

  private async ask(address: ProjectAddress): Answers {
    if (await enterEditor(this.customer, address.sessionCode)) return askForProject(this.shop, address);
    return this.customer.sessionEnd() === 'SessionOut' ? 'refused' : 'unanswered';
  }
}
