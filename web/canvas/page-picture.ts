import { ChangeDetectionStrategy, Component, effect, ElementRef, input, viewChild } from '@angular/core';
import { ProjectContext } from '#web/document/context';
import { Page, Project } from '#web/document/project';
import { Pictures } from '#web/photos/pictures/pictures';
import { drawPage } from './draw-page';

/** A page as a picture, drawn anew when its record is another: strips, dialogs and pages that aren't being edited. */
@Component({
  selector: 'app-page-picture',
  template: '<canvas #surface></canvas>',
  styles: ':host { display: block } canvas { display: block; width: 100% }',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class PagePicture {
  readonly page = input.required<Page>();
  readonly project = input.required<Project>();
  readonly context = input.required<ProjectContext>();
  readonly pictures = input.required<Pictures>();
  /** In the page's own pixels; the picture itself takes the width of its place. */
  readonly width = input(200);
  private readonly surface = viewChild.required<ElementRef<HTMLCanvasElement>>('surface');

  constructor() {
    effect((onCleanup) => {
      const newer = new AbortController();
      onCleanup(() => newer.abort());
      const size = { width: this.width() * devicePixelRatio, signal: newer.signal };
      void drawPage(this.surface().nativeElement, this.page(), this.project(), this.context(), this.pictures(), size);
    });
  }
}
