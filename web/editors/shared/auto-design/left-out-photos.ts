/*
 * Renders a collapsible list of thumbnails in two groups: photos that the design left out, each
 * with its reason in the button's title, and then photos that were removed. Both groups come from
 * the `WizardState` that the parent passes in, and a click hands the photo back to that same
 * object through `takeBack`. The component keeps no list of its own. Each `why` value completes a
 * translation key, so a new reason also needs its own text.
 */
import { ChangeDetectionStrategy, Component, input } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { PhotoThumb } from '#web/photos/library/photo-thumb';
import type { WizardState } from './wizard-state';

/** Shows the photos that aren't in an automatic design. Pressing a photo includes it again. */
@Component({
  selector: 'app-left-out-photos',
  imports: [PhotoThumb, TranslatePipe],
  template: `
    <details>
      <summary>{{ 'lite.editor_assistant.left_out_title' | translate }}</summary>
      <div>
        @for (out of state().leftOut(); track out.photo.Image) {
          <button
            type="button"
            [title]="('lite.editor_assistant.why_' + out.why | translate) + ': ' + ('autoDesign.take_back' | translate)"
            (click)="state().takeBack([out.photo])"
          >
            <app-photo-thumb [photo]="out.photo" [size]="200" [alt]="out.photo.imageName" />
          </button>
        }
        @for (photo of state().removed(); track photo.Image) {
          <button type="button" [title]="'autoDesign.take_back' | translate" (click)="state().takeBack([photo])">
            <app-photo-thumb [photo]="photo" [size]="200" [alt]="photo.imageName" />
          </button>
        }
      </div>
    </details>
  `,
  styles: `
    div {
      display: flex;
      flex-wrap: wrap;
      gap: 0.5rem;
      max-height: 10.5rem;
      overflow-y: auto;
      padding: 0.5rem 0.25rem;
    }
    button {
      width: 6rem;
      padding: 0;
      border: 0;
      background: none;
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class LeftOutPhotos {
  /**
   * Must be bound by the parent, since Angular throws if a required input is read without a value.
   */
  readonly state = input.required<WizardState>();
}
