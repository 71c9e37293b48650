import { ChangeDetectionStrategy, Component, computed, inject, linkedSignal, signal } from '@angular/core';
import { NgbActiveModal } from '@ng-bootstrap/ng-bootstrap/modal';
import { TranslatePipe } from '@ngx-translate/core';
import { DialogHeader } from '#web/core/controls/dialog-header';
import { SentForm } from '#web/core/controls/field';
import { Icon } from '#web/core/controls/icon';
import { mostPrints } from '#web/document/prints/prints';
import { arrangePhotos } from '#web/editors/shared/auto-design/arrange-photos';
import { projectPrice } from '#web/editors/shared/project-price';
import { ProjectSession } from '#web/editors/shared/project-session';

export interface StartRequest {
  /** The product as part of the text keys. */
  readonly kind: 'print' | 'retro';
  readonly name: string;
  /** The first photos of the project, by `Image`. */
  readonly images: readonly string[];
  /** The available formats. `productCode` is the one that was ordered. */
  readonly formats: readonly { readonly productCode: string; readonly name: string }[];
  readonly productCode: string;
}

export interface Start {
  readonly name: string;
  readonly productCode: string;
  /** Whether to place all photos at once. Otherwise the customer adds them. */
  readonly isFilled: boolean;
  /** Number of retro prints. Some of them may be empty. */
  readonly pageCount?: number;
}

/** Asks how to begin a product that has only one format, and names the project. */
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

/** Asks how to begin a project once it has photos. */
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
  protected readonly session = inject(ProjectSession);
  /** Number of photos to begin with. Limited by the largest quantity of retro prints. */
  protected readonly photoCount = computed(() => {
    const there = new Set(this.session.editor.project().photos);
    const count = this.request()?.images.filter((image) => there.has(image)).length ?? 0;
    return this.request()?.kind === 'retro' ? Math.min(count, mostPrints(this.session.product())) : count;
  });
  /** The quantities of retro prints that are enough for all photos, or the largest quantity if none is. */
  protected readonly counts = computed(() => {
    const { pageRange } = this.session.product();
    const roomy = pageRange.filter((count) => count >= this.photoCount());
    return roomy.length ? roomy : pageRange.slice(-1);
  });
  /** The number that the project already has, if it is enough. The customer may have chosen it in the price list. */
  protected readonly pageCount = linkedSignal(() => {
    const counts = this.counts();
    const own = this.session.editor.project().pages.length;
    return counts.includes(own) ? own : counts[0];
  });
  protected readonly price = projectPrice(this.session, () => this.pageCount() ?? this.session.pricedPages());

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
