/*
 * Turns drag events over a page into a highlight and, on release, into a change of the project.
 * While a tile moves, `over` and `left` pass the place under the pointer to `mark`, which shares
 * the aimed page and the selection with the rest of the editor through the session. `dropped`
 * works out the place anew and hands the tile to the tool for its kind.
 */
import { Directive, inject } from '@angular/core';
import { hasLeft } from '#web/core/has-left';
import type { Resource } from '#web/document/designs/resources/read-resources';
import { putDesign } from '../design/apply-theme';
import { DesignStore } from '../design/design-store';
import { dropResource } from '../design/put-resource';
import { applyLayout } from '../layouts/layout-tools';
import { showPage } from '../pages/page-commands';
import { ProjectSession } from '../project-session';
import { draggedTile, isTile } from './dragging';
import { halfAt, photoAt } from './placing';
import { ProjectPhotos } from './project-photos';
import { dropOnPage } from './put-on-page';
import { placeUnder } from './screen-place';

/** Accepts tiles from panels that are dropped on a page or its thumbnail, and highlights where they would go. */
@Directive({
  selector: '[appPageDrop]',
  host: { '(dragover)': 'over($event)', '(dragleave)': 'left($event)', '(drop)': 'dropped($event)' },
})
export class PageDrop {
  private readonly session = inject(ProjectSession);
  private readonly photos = inject(ProjectPhotos);
  private readonly designs = inject(DesignStore, { optional: true });

  protected over(event: DragEvent): void {
    if (!isTile(event)) return;
    const place = placeUnder(this.session, event);
    this.mark(place);
    // Elsewhere, the pointer shows that nothing can be dropped.
    if (place) event.preventDefault();
  }

  protected left(event: DragEvent): void {
    if (hasLeft(event)) this.mark();
  }

  /**
   * Without a place, this clears the highlight. A photo is only selected on the page that is open
   * in the editor; over another page, just the page is marked.
   */
  private mark(place?: ReturnType<typeof placeUnder>): void {
    const { editor, view } = this.session;
    view.aimedPage.set(place?.page.id ?? '');
    const holder = place?.page === editor.page() ? place && photoAt(place.page, place.point) : undefined;
    // `dragover` fires continually, so the selection is written only when the photo under the
    // pointer changes.
    if (editor.selection()[0] !== holder?.elementId) editor.selection.set(holder ? [holder.elementId] : []);
  }

  protected dropped(event: DragEvent): void {
    const tile = draggedTile(event);
    if (!tile) return;
    // Comes before the place is checked, so that the browser doesn't handle a tile itself when it
    // is released beside a page.
    event.preventDefault();
    const { session } = this;
    // A drop isn't followed by `dragleave`, so the mark has to be cleared here.
    session.view.aimedPage.set('');
    const place = placeUnder(session, event);
    if (!place) return;
    const { page, point } = place;
    if (page.id !== session.view.page()) showPage(session, page.id);
    // Selects the side, so that tools for one page continue where something was dropped.
    session.view.side.set(halfAt(page, point.x));
    // Only a resource carries its content in `id`; designs and layouts are looked up by it, and
    // nothing happens if they aren't found. The remaining kinds go to `dropOnPage`.
    if (tile.kind === 'resource') void dropResource(session, JSON.parse(tile.id) as Resource, point);
    else if (tile.kind === 'design') {
      const store = this.designs;
      const design = store?.designs().find(({ ID }) => ID === tile.id);
      if (store && design) void putDesign(session, store, design, page.id);
    } else if (tile.kind === 'layout') {
      const layout = session.layouts().byId(tile.id);
      if (layout) applyLayout(session, layout, halfAt(page, point.x));
    } else void dropOnPage(session, this.photos, tile.id, point);
  }
}
