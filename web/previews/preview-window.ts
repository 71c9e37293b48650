import { ChangeDetectionStrategy, Component, inject, type Signal, signal, viewChild } from '@angular/core';
import { NgbActiveModal } from '@ng-bootstrap/ng-bootstrap/modal';
import { TranslatePipe } from '@ngx-translate/core';
import { DialogTitle } from '#web/core/controls/dialog-title';
import { Icon } from '#web/core/controls/icon';
import type { ProjectContext } from '#web/document/context';
import type { Project } from '#web/document/project';
import type { Pictures } from '#web/photos/pictures/pictures';
import type { PhotoDragging } from './flip/pan-photos';
import { PreviewFrame } from './preview-frame';

/** What an editor passes to the preview of its open project. */
export interface PreviewRequest {
  readonly project: Signal<Project>;
  readonly context: ProjectContext;
  readonly pictures: Pictures;
  readonly name: string;
  /** ID of the page that the customer is editing. */
  readonly page: string;
  /** Moves photos in their holders. Missing if the editor has other ways to do this. */
  readonly dragging?: PhotoDragging;
  readonly canOrder: boolean;
  /** Stores the project while the preview stays open. */
  save(): Promise<unknown>;
}

/** How the customer left the preview: at which page, and whether to order. */
export interface PreviewResult {
  readonly page?: string;
  readonly isOrdered: boolean;
}

/** The preview over an editor, in which customers leaf through the finished book or calendar. */
@Component({
  selector: 'app-preview-window',
  imports: [DialogTitle, Icon, PreviewFrame, TranslatePipe],
  template: `
    <h1 class="modal-title visually-hidden">{{ 'topmenu.home_preview' | translate }}</h1>
    @if (request(); as request) {
      <app-preview-frame
        [project]="request.project()"
        [context]="request.context"
        [pictures]="request.pictures"
        [name]="request.name"
        [start]="request.page"
        [dragging]="request.dragging"
        [canOrder]="request.canOrder"
        [isBusy]="isSaving()"
        (ordered)="close(true)"
      >
        <button start type="button" class="btn btn-light" (click)="close(false)">
          <lib-icon name="arrow-left" />{{ 'previewArea.back_editor_tooltip' | translate }}
        </button>
        <button
          end
          type="button"
          class="btn btn-light"
          [attr.aria-busy]="isSaving()"
          [attr.aria-disabled]="isSaving()"
          (click)="save(request)"
        >
          {{ 'topmenu.home_save_text' | translate }}
        </button>
      </app-preview-frame>
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class PreviewWindow {
  readonly request = signal<PreviewRequest | undefined>(undefined);
  private readonly modal = inject(NgbActiveModal);
  private readonly frame = viewChild(PreviewFrame);
  protected readonly isSaving = signal(false);

  protected async save(request: PreviewRequest): Promise<void> {
    this.isSaving.set(true);
    await request.save().finally(() => this.isSaving.set(false));
  }

  close(isOrdered: boolean): void {
    const result: PreviewResult = { page: this.frame()?.page(), isOrdered };
    this.modal.close(result);
  }
}
