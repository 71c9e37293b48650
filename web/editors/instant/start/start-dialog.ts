import { ChangeDetectionStrategy, Component, inject, signal } from '@angular/core';
import { NgbActiveModal } from '@ng-bootstrap/ng-bootstrap/modal';
import { TranslatePipe } from '@ngx-translate/core';
import { DialogHeader } from '#web/core/controls/dialog-header';
import { SentForm } from '#web/core/controls/field';
import type { ProjectSession } from '#web/editors/shared/project-session';

export interface StartRequest {
  /** As the texts name the kind of product. */
  readonly kind: 'print' | 'retro';
  readonly name: string;
  readonly photoCount: number;
  /** Formats to choose from, and the one that was ordered. */
  readonly formats: readonly { readonly productCode: string; readonly name: string }[];
  readonly productCode: string;
}

export interface Start {
  readonly name: string;
  readonly productCode: string;
  /** With all photos at once; otherwise the customer adds them. */
  readonly isFilled: boolean;
}

/** Asks about a product that comes in one format. The project has the name that was given to it then. */
export async function askForStart(
  session: ProjectSession,
  kind: StartRequest['kind'],
  photoCount: number,
): Promise<Start | undefined> {
  const request = { kind, photoCount, name: session.projectName(), formats: [], productCode: '' };
  const start = await session.dialog<Start, StartDialog>(StartDialog, {}, (dialog) => dialog.begin(request));
  if (start?.name) session.projectName.set(start.name);
  return start;
}

/** What a project begins with, asked once its photos are there. */
@Component({
  selector: 'app-start-dialog',
  imports: [DialogHeader, SentForm, TranslatePipe],
  templateUrl: './start-dialog.html',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class StartDialog {
  protected readonly modal = inject(NgbActiveModal);
  protected readonly request = signal<StartRequest | undefined>(undefined);
  protected readonly name = signal('');
  protected readonly productCode = signal('');

  begin(request: StartRequest): void {
    this.request.set(request);
    this.name.set(request.name);
    this.productCode.set(request.productCode);
  }

  protected start(isFilled: boolean): void {
    const start: Start = { name: this.name().trim(), productCode: this.productCode(), isFilled };
    this.modal.close(start);
  }
}
