/*
 * Shows a resource enlarged and offers the places where it can be applied. The resource's kind and
 * the state of the session give the possible choices, of which one becomes the main button and the
 * others become rows below it. Both ways lead to the same call, and the view asks to be closed
 * once that call reports success.
 */
import { ChangeDetectionStrategy, Component, computed, inject, input, output } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import type { Resource } from '#web/document/designs/resources/read-resources';
import { LargeView } from '../large-view';
import type { Reach } from '../pages/page-selection';
import { selectedPhotos } from '../photos/borders';
import { ProjectSession } from '../project-session';
import { kindsOfResource } from './kinds';
import { putResource } from './put-resource';
import { ReachChoices, reachesFor } from './reach-choices';
import { ResourcePicture } from './resource-picture';

/** Enlarged view of a resource, with buttons to apply it. */
@Component({
  selector: 'app-resource-preview',
  imports: [LargeView, ReachChoices, ResourcePicture, TranslatePipe],
  template: `
    <app-large-view [name]="resource().name" (closed)="closed.emit()">
      <app-resource-picture [resource]="resource()" [size]="600" whole />
      @if (usual(); as reach) {
        <button action type="button" class="btn btn-dark btn-sm flex-shrink-0" (click)="apply(reach)">
          {{ words().apply | translate }}
        </button>
      } @else {
        <span action class="text-secondary">{{ words().apply | translate }}</span>
      }
      <app-reach-choices more [rows]="others()" (chosen)="apply($event)" />
    </app-large-view>
  `,
  styles: `
    /* Low, so that the view covers as little of the page as possible. */
    app-resource-picture {
      height: 9rem;
      max-width: 100%;
      margin-inline: auto;
    }
    app-resource-picture.fills {
      width: 100%;
    }
    app-reach-choices {
      margin-top: 0.5rem;
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ResourcePreview {
  private readonly session = inject(ProjectSession);
  readonly resource = input.required<Resource>();
  readonly closed = output();
  protected readonly words = computed(() => kindsOfResource[this.resource().kind]);

  private readonly choices = computed(() => reachesFor(this.session, this.resource().kind));
  /** The main choice of where to apply the resource: the selected photo, or a page that isn't a spread. */
  protected readonly usual = computed<Reach | undefined>(() => {
    const { kind } = this.resource();
    // The rows are flattened to count single choices: two rows with one choice each count as 2 and
    // go on to the checks below, while one choice or none takes the fixed choice of the kind.
    if (kind === 'clipart' || this.choices().flat().length < 2) return this.words().usual;
    // Without a selected photo there is no main choice, so the template shows the button's text as
    // plain text instead.
    if (kind === 'mask' || kind === 'frame') return selectedPhotos(this.session).length ? 'single' : undefined;
    return this.session.editor.page()?.kind === 'spread' ? undefined : 'page';
  });
  /**
   * With 'page' as the main choice, the rows [page], [single] become [], [single], and the empty
   * row is then dropped. Without a main choice, the rows keep all their choices.
   */
  protected readonly others = computed(() =>
    this.choices()
      .map((row) => row.filter(({ reach }) => reach !== this.usual()))
      .filter((row) => row.length),
  );

  protected async apply(reach: Reach): Promise<void> {
    // A falsy result leaves the view open, so that another choice can still be made.
    if (await putResource(this.session, this.resource(), reach)) this.closed.emit();
  }
}
