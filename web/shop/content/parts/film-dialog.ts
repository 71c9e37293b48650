/*
 * Plays one looping video with controls in a dialog. The address is a writable signal because the
 * opener sets it on the instance once the dialog is open.
 */
import { Component, signal } from '@angular/core';
import { DialogHeader } from '#web/core/controls/dialog-header';

/** Plays a video over the page. */
@Component({
  selector: 'app-film-dialog',
  imports: [DialogHeader],
  template: `
    <app-dialog-header />
    <div class="modal-body">
      <video
        class="w-100"
        [src]="address()"
        controls
        autoplay
        loop
        playsinline
        controlslist="nodownload"
        (contextmenu)="$event.preventDefault()"
      ></video>
    </div>
  `,
})
export class FilmDialog {
  readonly address = signal('');
}
