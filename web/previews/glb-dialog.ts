import { ChangeDetectionStrategy, Component, computed, linkedSignal, signal } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { DialogHeader } from '#web/core/controls/dialog-header';
import { IconButton } from '#web/core/controls/icon-button';
import type { ProjectContext } from '#web/document/context';
import type { Project } from '#web/document/project';
import type { Pictures } from '#web/photos/pictures/pictures';
import { ProductPreview } from './product-preview';

export interface GlbPreviewRequest {
  readonly project: Project;
  readonly context: ProjectContext;
  readonly pictures: Pictures;
  /** Index of the page that the customer is editing. */
  readonly page: number;
  /** Pages that the model shows at once. */
  readonly pagesPerSet: number;
}

/** Dialog with a product in 3D. A product with more pages than its model has places is shown set by set. */
@Component({
  selector: 'app-product-glb-preview',
  imports: [DialogHeader, IconButton, ProductPreview, TranslatePipe],
  template: `
    @if (request(); as request) {
      <app-dialog-header>{{ request.context.product.name }}</app-dialog-header>
      @if (sets().length > 1) {
        <div class="sets">
          <button
            appIcon="chevron-left"
            [attr.aria-disabled]="set() === 0"
            [hint]="'previewArea.page_previous' | translate"
            (click)="set.set(set() - 1)"
          ></button>
          @for (each of sets(); track each) {
            <button
              type="button"
              class="btn btn-light btn-sm"
              [class.active]="each === set()"
              [attr.aria-pressed]="each === set()"
              (click)="set.set(each)"
            >
              {{ each + 1 }}
            </button>
          }
          <button
            appIcon="chevron-right"
            [attr.aria-disabled]="set() === sets().length - 1"
            [hint]="'previewArea.page_next' | translate"
            (click)="set.set(set() + 1)"
          ></button>
        </div>
      }
      <div class="modal-body">
        <app-product-preview
          [project]="shown()"
          [context]="request.context"
          [pictures]="request.pictures"
          [page]="sets().length > 1 ? 0 : request.page"
          [isFixed]="true"
          (optionChosen)="paper.set($event.paper)"
        />
      </div>
    }
  `,
  styles: `
    .sets {
      display: flex;
      justify-content: center;
      gap: 0.25rem;
      padding-top: 0.5rem;
    }
    .modal-body {
      position: relative;
      height: min(70vh, 40rem);
      margin: 1rem;
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class GlbDialog {
  readonly request = signal<GlbPreviewRequest | undefined>(undefined);
  protected readonly sets = computed(() => {
    const { project, pagesPerSet = 1 } = this.request() ?? {};
    return Array.from({ length: Math.ceil((project?.pages.length ?? 0) / pagesPerSet) }, (_, index) => index);
  });
  protected readonly set = linkedSignal(() => {
    const { page = 0, pagesPerSet = 1 } = this.request() ?? {};
    return Math.floor(page / pagesPerSet);
  });
  /** Paper that the customer tries here. The project keeps its own. */
  protected readonly paper = signal<string | undefined>(undefined);
  protected readonly shown = computed((): Project => {
    const { project, pagesPerSet } = this.request()!;
    const pages = project.pages.slice(this.set() * pagesPerSet, (this.set() + 1) * pagesPerSet);
    return { ...project, pages, paper: this.paper() ?? project.paper };
  });
}
