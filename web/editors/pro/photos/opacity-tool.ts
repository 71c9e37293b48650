import { ChangeDetectionStrategy, Component, computed, inject } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { selectedObjects } from '#web/editors/shared/objects/rights';
import { changeOpacity } from '#web/editors/shared/photos/photo-tools';
import { PictureSlider } from '#web/editors/shared/photos/picture-slider';
import { ProjectSession } from '#web/editors/shared/project-session';

/** Sets the opacity of the selected objects. */
@Component({
  selector: 'app-opacity-tool',
  imports: [PictureSlider, TranslatePipe],
  template: `
    <app-picture-slider
      [label]="'topmenu.photo_menu_opaity_tooltip' | translate"
      [min]="0.1"
      [max]="1"
      [step]="0.01"
      [value]="opacity()"
      [set]="change"
    />
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class OpacityTool {
  private readonly session = inject(ProjectSession);
  protected readonly opacity = computed(() => selectedObjects(this.session)[0]?.opacity ?? 1);
  protected readonly change = (value: number, movement: object) => changeOpacity(this.session, value, movement);
}
