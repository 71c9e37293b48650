import { Directive, inject, output, signal } from '@angular/core';
import { hasLeft } from '#web/core/has-left';
import { Toasts } from '#web/core/toasts';
import { droppedFiles } from './chosen-files';

const bringsFiles = ({ dataTransfer }: DragEvent) => dataTransfer?.types.includes('Files') ?? false;

/** Lets files and folders from the computer be dropped on an element. */
@Directive({
  selector: '[appFileDrop]',
  host: {
    '(dragenter)': 'over($event)',
    '(dragover)': 'over($event)',
    '(dragleave)': 'left($event)',
    '(drop)': 'dropped($event)',
  },
})
export class FileDrop {
  readonly filesDropped = output<readonly File[]>();
  private readonly toasts = inject(Toasts);
  /** Whether files are being dragged over the element. */
  readonly isOver = signal(false);

  protected over(event: DragEvent): void {
    if (!bringsFiles(event)) return;
    // Without this the browser would open the file in place of the program.
    event.preventDefault();
    this.isOver.set(true);
  }

  protected left(event: DragEvent): void {
    if (hasLeft(event)) this.isOver.set(false);
  }

  protected dropped(event: DragEvent): void {
    this.isOver.set(false);
    if (!bringsFiles(event)) return;
    event.preventDefault();
    event.stopPropagation();
    void droppedFiles(event.dataTransfer!).then((files) => {
      if (files.length) this.filesDropped.emit(files);
      else this.toasts.info('web.upload_empty_folder');
    });
  }
}
