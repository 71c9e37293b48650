import {
  afterNextRender,
  ChangeDetectionStrategy,
  Component,
  computed,
  DestroyRef,
  type ElementRef,
  inject,
  input,
  linkedSignal,
  output,
  type TemplateRef,
  viewChild,
} from '@angular/core';
import { NgbModal } from '@ng-bootstrap/ng-bootstrap/modal';
import { TranslatePipe } from '@ngx-translate/core';
import { DialogTitle } from '#web/core/controls/dialog-title';
import { Hint } from '#web/core/controls/hint';
import { Icon } from '#web/core/controls/icon';
import { EnvironmentConfig } from '#web/core/edition/environment';
import type { PhotoRecord } from '#web/document/photo-record';
import { photoSource, pictureAddress } from '../pictures/addresses';
import { longDay } from './days';

/**
 * Shows one photo after the other in the full window, starting over after the last one. It is a dialog like all others,
 * so that dialogs opened from it lie on top and the focus stays inside.
 */
@Component({
  selector: 'app-photo-viewer',
  imports: [DialogTitle, Hint, Icon, TranslatePipe],
  templateUrl: './photo-viewer.html',
  styleUrl: './photo-viewer.css',
  host: { '(document:keydown)': 'press($event)' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class PhotoViewer {
  readonly photos = input.required<readonly PhotoRecord[]>();
  readonly index = input(0);
  readonly closed = output();
  /** Emits the photo that the customer has moved on to. */
  readonly moved = output<PhotoRecord>();
  private readonly content = viewChild.required<TemplateRef<unknown>>('content');
  private readonly view = viewChild<ElementRef<HTMLElement>>('view');
  private readonly wanted = linkedSignal(() => this.index());
  /** Index of the shown photo. If the last photo is removed, the one before it is shown. */
  protected readonly place = computed(() => Math.min(this.wanted(), this.photos().length - 1));
  protected readonly photo = computed(() => this.photos()[this.place()]!);
  protected readonly day = computed(() => longDay(this.photo().imageDate));
  protected readonly address = computed(() => {
    const pixels = Math.max(innerWidth, innerHeight) * devicePixelRatio;
    return pictureAddress(photoSource(this.photo()), pixels, EnvironmentConfig);
  });

  constructor() {
    const modals = inject(NgbModal);
    const screen = inject(DestroyRef);
    afterNextRender(() => {
      const dialog = modals.open(this.content(), { fullscreen: true, windowClass: 'large-photo' });
      dialog.dismissed.subscribe(() => this.closed.emit());
      screen.onDestroy(() => dialog.close());
    });
  }

  protected step(by: 1 | -1): void {
    const count = this.photos().length;
    this.wanted.set((this.place() + by + count) % count);
    this.moved.emit(this.photo());
  }

  /** While another dialog is open over the photo, the keys belong to that dialog. */
  protected press({ key }: KeyboardEvent): void {
    const isOnTop = [...document.querySelectorAll('ngb-modal-window')].at(-1)?.contains(this.view()!.nativeElement);
    if (!isOnTop) return;
    if (key === 'ArrowLeft') this.step(-1);
    if (key === 'ArrowRight') this.step(1);
  }
}
