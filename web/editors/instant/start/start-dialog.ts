import { ChangeDetectionStrategy, Component, computed, inject, linkedSignal, signal } from '@angular/core';
import { NgbActiveModal } from '@ng-bootstrap/ng-bootstrap/modal';
import { TranslatePipe } from '@ngx-translate/core';
import { DialogHeader } from '#web/core/controls/dialog-header';
import { SentForm } from '#web/core/controls/field';
import { Icon } from '#web/core/controls/icon';
import { mostPrints } from '#web/document/prints/prints';
import { arrangePhotos } from '#web/editors/shared/auto-design/arrange-photos';
import { ProjectSession } from '#web/editors/shared/project-session';

export interface StartRequest {
  /** As the texts name the kind of product. */
  readonly kind: 'print' | 'retro';
  readonly name: string;
  /** The photos that it begins with, by `Image`. */
  readonly images: readonly string[];
  /** Formats to choose from, and the one that was ordered. */
  readonly formats: readonly { readonly productCode: string; readonly name: string }[];
  readonly productCode: string;
}

export interface Start {
  readonly name: string;
  readonly productCode: string;
  /** With all photos at once; otherwise the customer adds them. */
  readonly isFilled: boolean;
  /** How many retro prints, of which some may stay empty. */
  readonly pageCount?: number;
}

/** Asks about a product that comes in one format. The project has the name that was given to it then. */
export async function askForStart(
  session: ProjectSession,
  kind: StartRequest['kind'],
  images: readonly string[],
): Promise<Start | undefined> {
  const request = { kind, images, name: session.projectName(), formats: [], productCode: '' };
  const start = await session.dialog<Start, StartDialog>(StartDialog, {}, (dialog) => dialog.begin(request));
  if (start?.name) session.projectName.set(start.name);
  return start;
}

/** What a project begins with, asked once its photos are there. */
@Component({
  selector: 'app-start-dialog',
  imports: [DialogHeader, Icon, SentForm, TranslatePipe],
  templateUrl: './start-dialog.html',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class StartDialog {
  protected readonly modal = inject(NgbActiveModal);
  protected readonly request = signal<StartRequest | undefined>(undefined);
  protected readonly name = signal('');
  protected readonly productCode = signal('');
  private readonly session = inject(ProjectSession);
  /** How many photos the project can begin with: there are only so many retro prints. */
  protected readonly photoCount = computed(() => {
    const there = new Set(this.session.editor.project().photos);
    const count = this.request()?.images.filter((image) => there.has(image)).length ?? 0;
    return this.request()?.kind === 'retro' ? Math.min(count, mostPrints(this.session.product())) : count;
  });
  /** How many retro prints there can be: the numbers that have room for the photos, or the largest. */
  protected readonly counts = computed(() => {
    const { pageRange } = this.session.product();
    const roomy = pageRange.filter((count) => count >= this.photoCount());
    return roomy.length ? roomy : pageRange.slice(-1);
  });
  protected readonly pageCount = linkedSignal(() => this.counts()[0]);

  begin(request: StartRequest): void {
    this.request.set(request);
    this.name.set(request.name);
    this.productCode.set(request.productCode);
  }

  protected readonly arrange = (): Promise<void> => arrangePhotos(this.session);

  protected start(isFilled: boolean): void {
    const pageCount = this.request()?.kind === 'retro' ? this.pageCount() : undefined;
    const start: Start = { name: this.name().trim(), productCode: this.productCode(), isFilled, pageCount };
    this.modal.close(start);
  }
}
