import { ChangeDetectionStrategy, Component, computed, linkedSignal, type Signal, signal } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { DialogHeader } from '#web/core/controls/dialog-header';
import { IconButton } from '#web/core/controls/icon-button';
import type { ProjectContext } from '#web/document/context';
import type { Project } from '#web/document/project';
import type { Pictures } from '#web/photos/pictures/pictures';
import { type Chosen, ProductPreview } from './product-preview';

export interface GlbPreviewRequest {
  readonly project: Signal<Project>;
  readonly context: ProjectContext;
  readonly pictures: Pictures;
  /** Index of the page that the customer is editing. */
  readonly page: number;
  /** Pages that the model shows at once. */
  readonly pagesPerSet: number;
  /** Takes a paper into the project. */
  choose(option: Chosen): void;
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
          (optionChosen)="request.choose($event)"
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
    return Array.from({ length: Math.ceil((project?.().pages.length ?? 0) / pagesPerSet) }, (_, index) => index);
  });
  protected readonly set = linkedSignal(() => {
    const { page = 0, pagesPerSet = 1 } = this.request() ?? {};
    return Math.floor(page / pagesPerSet);
  });
  protected readonly shown = computed((): Project => {
    const { project: all, pagesPerSet } = this.request()!;
    const [project, start] = [all(), this.set() * pagesPerSet];
    return { ...project, pages: project.pages.slice(start, start + pagesPerSet) };
  });
}
