/*
 * Shows buttons that mirror or restack an overlay, with an opacity slider below them. Each control
 * calls `changeScreen` with the session, a step name and a function that returns the overlay to
 * use. The `screen` input only sets the slider's position; the changes start from the overlay that
 * their callback receives.
 */
import { ChangeDetectionStrategy, Component, inject, input } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { IconButton } from '#web/core/controls/icon-button';
import type { Overlay } from '#web/document/project';
import { PictureSlider } from '../photos/picture-slider';
import { ProjectSession } from '../project-session';
import { changeScreen } from './pack-tools';

/** Tools to mirror the overlay of the open page, to move it behind or above the photos, and to make it transparent. */
@Component({
  selector: 'app-screen-tools',
  imports: [IconButton, PictureSlider, TranslatePipe],
  template: `
    <div role="toolbar" [attr.aria-label]="'se.modal.edit_screen_title_text' | translate">
      @for (tool of tools; track tool.text) {
        @let text = 'se.modal.edit_screen_image_' + tool.text + '_tooltip_text' | translate;
        <button [appIcon]="tool.icon" [hint]="text" (click)="tool.run()"></button>
      }
    </div>
    <app-picture-slider
      [label]="'se.modal.edit_dropdown_change_opacity_text' | translate"
      [min]="0"
      [max]="1"
      [step]="0.05"
      [value]="screen().opacity ?? 1"
      [set]="setOpacity"
    />
  `,
  styles: `
    :host {
      display: block;
      margin-bottom: 1.25rem;
    }
    app-picture-slider {
      padding-inline: 0;
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ScreenTools {
  private readonly session = inject(ProjectSession);
  readonly screen = input.required<Overlay>();

  /**
   * `text` is both the track key of the loop and part of the tooltip's translation key, so each
   * entry needs its own.
   */
  protected readonly tools = [
    { text: 'mirror_horizontal', icon: 'flip-horizontal', run: () => this.mirror('flipX') },
    { text: 'mirror_vertical', icon: 'flip-vertical', run: () => this.mirror('flipY') },
    { text: 'send_backward', icon: 'stack-back', run: () => this.lay('back') },
    { text: 'send_forward', icon: 'stack-front', run: () => this.lay('front') },
  ];

  /**
   * A missing flag counts as not mirrored: undefined becomes true, and the next click makes it
   * false.
   */
  private mirror(way: 'flipX' | 'flipY'): void {
    changeScreen(this.session, 'mirror_object', (screen) => ({ ...screen, [way]: !screen[way] }));
  }
  /**
   * The overlay is returned as it is; only the `depth` argument carries the move.
   */
  private lay(depth: 'back' | 'front'): void {
    changeScreen(this.session, 'object_depth', (screen) => screen, depth);
  }
  /**
   * An arrow function keeps `this` when the slider calls it.
   */
  protected readonly setOpacity = (opacity: number, movement: object): void =>
    changeScreen(this.session, 'object_opacity', (screen) => ({ ...screen, opacity }), undefined, movement);
}
