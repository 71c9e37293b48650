/*
 * For each side of the open page, the first free text slot is converted from page units to pixels
 * of the stage and drawn as a button over it. A click passes the side on through the session's
 * view and then calls the `write` input, which adds a text unless an editor supplies another
 * function.
 */
import { ChangeDetectionStrategy, Component, computed, inject, input } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { freeTextSlots } from '#web/document/layout/change-layout';
import { contentOf } from '#web/document/layout/page-side';
import { layoutIdOf, type PageSide, sidesOf } from '#web/document/layout/sides';
import { hasHalves } from '#web/document/product-rules';
import { mayAdd } from '../objects/rights';
import { ProjectSession } from '../project-session';
import { addText } from './add-text';

/**
 * Shows where the layouts of the open page have room for a text. A click adds one there. These places aren't printed.
 */
@Component({
  selector: 'app-text-places',
  imports: [TranslatePipe],
  template: `
    @for (place of places(); track place.side + place.left) {
      <button
        type="button"
        [style.left.px]="place.left"
        [style.top.px]="place.top"
        [style.width.px]="place.width"
        [style.height.px]="place.height"
        [style.font-size]="'min(1rem, ' + place.height * 0.7 + 'px)'"
        (click)="open(place.side, $event.detail)"
      >
        {{ (place.isTitle ? 'web.enter_title' : 'topmenu.add_text') | translate }}
      </button>
    }
  `,
  styles: `
    :host {
      display: contents;
    }
    button {
      position: absolute;
      padding: 0;
      border: 1px dashed var(--line-2);
      background: rgb(255 255 255 / 0.6);
      color: var(--ink-2);
      line-height: 1.2;
      overflow: hidden;
      &:hover {
        border-color: var(--select);
        color: var(--ink);
      }
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class TextPlaces {
  private readonly session = inject(ProjectSession);
  /** The editor's own function to add a text. */
  readonly write = input<(session: ProjectSession, clicks?: number) => Promise<void> | void>(addText);
  protected readonly places = computed(() => {
    const { editor, product, layouts, view } = this.session;
    const [project, page, box] = [editor.project(), editor.page(), view.stage()?.pageBox()];
    // No buttons appear until the stage can tell where the page lies, or if the customer may not
    // add texts.
    if (!page || !box || !mayAdd(this.session, 'text')) return [];
    // Pixels per page unit. With a page 300 wide in a box of 600 pixels the scale is 2, so a slot
    // at left 30 in a box at left 10 starts at 10 + 30 * 2 = 70 pixels.
    const scale = box.width / page.width;
    return sidesOf(project, page, product()).flatMap((side) => {
      // On a cover with halves the title belongs to the right one. A cover without halves has its
      // title on whichever side is listed.
      const isTitle = page.kind === 'cover' && (side === 'right' || !hasHalves(page, product()));
      // A title that was moved still counts as the title.
      if (isTitle && contentOf({ page, side, product: product() }).texts.length) return [];
      const layout = layouts().byId(layoutIdOf(page, side, product()));
      // A side with several free slots shows just one button.
      return freeTextSlots({ project, page, side, product: product() }, layout)
        .slice(0, 1)
        .map(({ left, top, width, height }) => ({
          side,
          isTitle,
          left: box.left + left * scale,
          top: box.top + top * scale,
          width: width * scale,
          height: height * scale,
        }));
    });
  });

  protected open(side: PageSide, clicks: number): void {
    // Must come before the call of `write`, which gets only the session and the number of clicks,
    // not the side.
    this.session.view.side.set(side);
    // The browser counts clicks in `detail`: 0 from the keyboard, 1 for a single click, 2 for the
    // second of a double click. That second click leaves the selection alone, as the first may
    // have selected something by then.
    if (clicks < 2) this.session.editor.selection.set([]);
    // The first call reads the input signal, the second runs the function it holds.
    void this.write()(this.session, clicks);
  }
}
