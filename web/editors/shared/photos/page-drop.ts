import { Directive, inject } from '@angular/core';
import type { Point } from '#web/document/project';
import { applyLayout } from '../layouts/layout-tools';
import { ProjectSession } from '../project-session';
import { draggedTile, isTile } from './dragging';
import { halfAt, photoAt } from './placing';
import { ProjectPhotos } from './project-photos';
import { pagePlace } from './screen-place';

/** Takes what panels let drop on the open page, and shows which holder it would go to. */
@Directive({
  selector: '[appPageDrop]',
  host: { '(dragover)': 'over($event)', '(dragleave)': 'mark()', '(drop)': 'dropped($event)' },
})
export class PageDrop {
  private readonly session = inject(ProjectSession);
  private readonly photos = inject(ProjectPhotos);

  protected over(event: DragEvent): void {
    if (!isTile(event)) return;
    event.preventDefault();
    this.mark(pagePlace(this.session, event));
  }

  protected mark(point?: Point): void {
    const { editor } = this.session;
    const page = editor.page();
    const holder = point && page && photoAt(page, point);
    if (editor.selection()[0] !== holder?.elementId) editor.selection.set(holder ? [holder.elementId] : []);
  }

  protected dropped(event: DragEvent): void {
    const tile = draggedTile(event);
    if (!tile) return;
    event.preventDefault();
    const point = pagePlace(this.session, event);
    const page = this.session.editor.page();
    if (!point || !page) return;
    if (tile.kind === 'layout') {
      const layout = this.session.layouts().byId(tile.id);
      if (layout) applyLayout(this.session, layout, halfAt(page, point.x));
    } else void this.photos.dropOnPage(tile.id, point);
  }
}
