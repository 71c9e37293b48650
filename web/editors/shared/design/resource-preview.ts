import { ChangeDetectionStrategy, Component, computed, inject, input, output } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { LibIconComponent } from '#web/core/controls/icon';
import type { Resource } from '#web/document/designs/resources/read-resources';
import { LargeView } from '../large-view';
import type { Reach } from '../pages/page-selection';
import { selectedPhotos } from '../photos/borders';
import { ProjectSession } from '../project-session';
import { askForReach, reachesFor } from './reach-dialog';
import { kindsOfResource } from './kinds';
import { putResource } from './put-resource';
import { ResourcePicture } from './resource-picture';

/** A resource large, and the way onto the pages. */
@Component({
  selector: 'app-resource-preview',
  imports: [LargeView, LibIconComponent, ResourcePicture, TranslatePipe],
  template: `
    <app-large-view [name]="resource().name" (closed)="closed.emit()">
      <app-resource-picture [resource]="resource()" [size]="600" whole />
      <div action class="d-flex gap-2 flex-shrink-0">
        @if (usual() && hasChoice()) {
          <button
            type="button"
            class="btn btn-outline-secondary btn-icon btn-sm"
            [title]="'resources.apply_to_all' | translate"
            [attr.aria-label]="'resources.apply_to_all' | translate"
            (click)="ask()"
          >
            <lib-icon name="files" />
          </button>
        }
        <button type="button" class="btn btn-dark btn-sm" (click)="apply()">
          {{ kinds[resource().kind].apply | translate }}
        </button>
      </div>
    </app-large-view>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ResourcePreview {
  private readonly session = inject(ProjectSession);
  readonly resource = input.required<Resource>();
  readonly closed = output();
  protected readonly kinds = kindsOfResource;

  protected readonly hasChoice = computed(() => reachesFor(this.session, this.resource().kind).flat().length > 1);
  /** Where it goes without a question: onto the selected photo, or a page that isn't one of two. */
  protected readonly usual = computed<Reach | undefined>(() => {
    const { kind } = this.resource();
    if (kind === 'clipart') return 'page';
    if (kind === 'mask' || kind === 'frame') return selectedPhotos(this.session).length ? 'single' : undefined;
    return this.session.editor.page()?.kind === 'spread' ? undefined : 'page';
  });

  protected async apply(): Promise<void> {
    const usual = this.usual();
    if (!usual && this.hasChoice()) return this.ask();
    if (await putResource(this.session, this.resource(), usual ?? 'single')) this.closed.emit();
  }

  protected async ask(): Promise<void> {
    const { kind } = this.resource();
    const reach = await askForReach(this.session, kind, kindsOfResource[kind].apply);
    if (reach && (await putResource(this.session, this.resource(), reach))) this.closed.emit();
  }
}
