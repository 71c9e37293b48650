/*
 * Renders a slider while a picture is selected, and nothing otherwise. The slider starts at 1, and
 * its upper end is worked out for the picture at hand. Moving it calls `zoom`, which passes the
 * value on to the session.
 */
import { ChangeDetectionStrategy, Component, computed, inject } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { zoomOf } from '#web/document/placement/placement';
import { ProjectSession } from '../project-session';
import { selectedPicture, zoomLimit, zoomPicture } from './photo-tools';
import { PictureSlider } from './picture-slider';

/** Slider to zoom the selected picture in its holder. */
@Component({
  selector: 'app-zoom-tool',
  imports: [PictureSlider, TranslatePipe],
  template: `
    @if (picture(); as picture) {
      <app-picture-slider
        [label]="'topmenu.zoom_title' | translate"
        [min]="1"
        [max]="limit(session, picture)"
        [step]="0.05"
        [value]="zoomOf(picture)"
        [set]="zoom"
      />
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ZoomTool {
  protected readonly session = inject(ProjectSession);
  protected readonly picture = computed(() => selectedPicture(this.session));
  protected readonly limit = zoomLimit;
  protected readonly zoomOf = zoomOf;
  /**
   * Stays an arrow function, because the template hands it over uncalled as an input and `this`
   * would be lost with a method.
   */
  protected readonly zoom = (value: number, movement: object) => zoomPicture(this.session, value, movement);
}
