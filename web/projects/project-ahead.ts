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

  /** The answers that are on their way, or else new ones: none is given out twice, as it may be old by then. */
  take(address: ProjectAddress): Answers {
    const { underway } = this;
    this.underway = undefined;
    const isSame = underway?.albumCode === address.albumCode && underway.productCode === address.productCode;
    return isSame ? underway.answers : this.ask(address);
  }

  private async ask(address: ProjectAddress): Answers {
    return (await enterEditor(this.customer, address.sessionCode)) ? askForProject(this.shop, address) : 'unanswered';
  }
}
