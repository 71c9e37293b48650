import { NgTemplateOutlet } from '@angular/common';
import { ChangeDetectionStrategy, Component, computed, inject, input, output, type TemplateRef } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import type { StageEvent } from '#web/canvas/page-stage';
import { PageView } from '#web/canvas/page-view';
import type { Margins } from '#web/canvas/stage/page-in-view';
import { IconButton } from '#web/core/controls/icon-button';
import { printCount } from '#web/document/changes';
import { sideFor } from '#web/document/layout/sides';
import { bodyAround } from '#web/document/pages/fixtures';
import { mostPrints } from '#web/document/prints/prints';
import { hasHalves } from '#web/document/product-rules';
import { hasCoil, isSoldByPrint } from '#web/document/product-traits';
import {
  type Background,
  isEmptyHolder,
  type PageObject,
  type Photo,
  type Point,
  type Text,
} from '#web/document/project';
import { explainLock } from '../objects/locking';
import { ObjectChooser } from '../objects/object-chooser';
import { askAboutOutside } from '../objects/outside';
import { turnPage } from '../pages/page-commands';
import { PageTiles } from '../pages/page-tiles';
import { openPhotoEditor } from '../photo-editor/open';
import { bringPhoto, carryPhoto } from '../photos/put-on-page';
import { setCopies } from '../prints/copies';
import { CopiesField } from '../prints/copies-field';
import { ProjectSession } from '../project-session';
import { openTextDialog } from '../texts/text-dialog';

/**
 * The large page with its names, or the overview of all pages. Tools that float above the page are passed as content.
 */
@Component({
  selector: 'app-open-page',
  imports: [CopiesField, IconButton, NgTemplateOutlet, ObjectChooser, PageTiles, PageView, TranslatePipe],
  templateUrl: './open-page.html',
  styleUrl: './open-page.css',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class OpenPage {
  protected readonly session = inject(ProjectSession);
  /** Room for the tools that float around the page. */
  readonly margins = input.required<Margins>();
  /** Width on the right that is taken by floating tools. */
  protected readonly beside = computed(() => this.margins().right - this.margins().left);
  /** Emits an object that was clicked and not dragged. `place` is the point on the page. */
  readonly clicked = output<{ object: PageObject; place: Point }>();
  /** Emits an empty holder that was double-clicked. */
  readonly emptyOpened = output<Photo>();
  /** Template for the name of a side. If it is missing, the name is plain text. */
  readonly nameTemplate = input<TemplateRef<{ $implicit: string; side: 'left' | 'right' }>>();
  /** Name below the side of a book's last spread that isn't printed. */
  readonly blankName = input('');

  /** Marks the side of a spread to which photos and texts are added. */
  readonly marksHalf = input(false);
  protected readonly markedHalf = computed(() => {
    const { editor, product, view } = this.session;
    const page = editor.page();
    const isMarked = this.marksHalf() && page && hasHalves(page, product());
    return isMarked ? sideFor(editor.project(), page, product(), view.side()) : undefined;
  });

  /** Whether the first page comes after the last one. */
  readonly isEndless = input(true);
  protected mayTurn(step: 1 | -1): boolean {
    const { pages } = this.session.editor.project();
    return this.isEndless() || !!pages[pages.findIndex(({ id }) => id === this.session.view.page()) + step];
  }

  /** Pages without a name show their number, such as "3 / 12". */
  readonly isCounted = input(false);

  /** The names below the page: one for each side of a spread, or a single one in the middle. */
  protected readonly names = computed(() => {
    const { session } = this;
    const page = session.editor.page();
    const index = session.editor.project().pages.findIndex(({ id }) => id === session.view.page());
    const label = session.labels().at(index);
    const sides = page && hasHalves(page, session.product()) ? (['left', 'right'] as const) : (['left'] as const);
    const count = this.isCounted() && label ? `${label.short} / ${session.pageCount()}` : undefined;
    return sides.map((side) => ({ side, name: label?.[side] ?? count }));
  });

  /** Number of copies of the open print. 0 if prints aren't counted one by one. */
  protected readonly copies = computed(() => {
    const { editor, kind, product } = this.session;
    const page = editor.page();
    return page && kind.countsPrints && isSoldByPrint(product().preview) ? (page.quantity ?? 1) : 0;
  });
  protected readonly isFull = computed(() => {
    const { editor, product } = this.session;
    return printCount(editor.project()) >= mostPrints(product());
  });

  protected setCopies(copies: number): void {
    const page = this.session.editor.page();
    if (page) void setCopies(this.session, [page], copies);
  }

  /** The picture of the mug around its page. */
  protected readonly body = computed(() => {
    const { editor, pictures, product } = this.session;
    const page = editor.page();
    const body = page && bodyAround(page, editor.project(), product());
    if (!body?.picture) return undefined;
    const source = { kind: body.picture.folder, name: body.picture.file };
    return { address: pictures.address(source, 1600), around: -body.left, share: body.width / page!.width };
  });
  /** Room around the page, including the parts of a mug that are shown there. */
  protected readonly room = computed((): Margins => ({ ...this.margins(), around: this.body()?.around }));

  protected readonly coil = computed(() => {
    const { preview, productCode } = this.session.product();
    const source = { kind: 'preview', name: `${productCode}_calendar_ring.png` } as const;
    return hasCoil(preview) ? this.session.pictures.address(source, 0) : undefined;
  });

  protected answer(event: StageEvent): void {
    const { session } = this;
    switch (event.kind) {
      case 'picked':
        return void carryPhoto(session, event);
      case 'dropped':
        return void bringPhoto(session, event.photo, { page: session.editor.page()!, point: event.place });
      case 'placed':
        return void askAboutOutside(session);
      case 'stuck':
        return explainLock(session);
      case 'opened':
        return this.openObject(event.object);
      case 'clicked':
        return this.clicked.emit(event);
    }
  }

  private openObject(object: Photo | Background | Text): void {
    if (object.elementType === 'text') {
      if (!this.session.kind.writesBeside) void openTextDialog(this.session, object);
    } else if (isEmptyHolder(object)) this.emptyOpened.emit(object);
    else void openPhotoEditor(this.session, object);
  }
  protected readonly turn = (step: 1 | -1): void => turnPage(this.session, step);

  /** Selects the side that was touched for tools that work on one page. */
  protected touched({ offsetX }: PointerEvent): void {
    const box = this.session.view.stage()?.pageBox();
    if (box) this.session.view.side.set(offsetX < box.left + box.width / 2 ? 'left' : 'right');
  }
}
