/*
 * Lets the customer choose the width and colour of photo borders for one photo, a page, the picked
 * pages or all pages. `scope` holds that reach, and `border` reads the present border from the
 * photos in it. A width is either applied at once through `changeBorders` or parked in `wanted`,
 * from where `confirmWidth` applies it when the slider is released or `setColour` when a colour is
 * picked. Changing the reach discards a parked width.
 */
import { ChangeDetectionStrategy, Component, computed, inject, linkedSignal } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { colorPalette } from '#web/core/edition/palette';
import { WIDEST_BORDER } from '#web/document/placement/looks';
import { isFilled } from '#web/document/project';
import { selectedObjects } from '../objects/rights';
import { pickedPages, type Reach } from '../pages/page-selection';
import { ProjectSession } from '../project-session';
import { ColourPalette } from '../texts/colours/colour-palette';
import { changeBorders, photosIn } from './borders';
import { PictureSlider } from './picture-slider';

/** Width and colour of the border around photos. */
@Component({
  selector: 'app-border-tool',
  imports: [ColourPalette, PictureSlider, TranslatePipe],
  template: `
    @if (scopes().length > 1) {
      <div class="scopes" role="group">
        @for (each of scopes(); track each.scope) {
          <button
            type="button"
            class="btn btn-outline-secondary btn-sm"
            [class.active]="scope() === each.scope"
            [attr.aria-pressed]="scope() === each.scope"
            (click)="scope.set(each.scope)"
          >
            {{ each.text | translate }}
          </button>
        }
      </div>
    }
    <app-picture-slider
      [label]="'resources.menu_border_width' | translate"
      [min]="0"
      [max]="widest"
      [step]="1"
      [value]="wanted() ?? border().width"
      [shown]="(wanted() ?? border().width) + ' pt'"
      [set]="setWidth"
      (ended)="confirmWidth()"
    />
    <app-colour-palette [hasNone]="true" [chosen]="border().colour" (picked)="setColour($event)" />
  `,
  styles: `
    :host {
      display: grid;
      grid-template-columns: minmax(0, 1fr);
      gap: 0.75rem;
      width: 17rem;
      max-width: 100%;
    }
    .scopes {
      display: flex;
      flex-wrap: wrap;
      gap: 0.375rem;
    }
    .btn {
      flex: auto;
      padding-inline: 0.375rem;
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class BorderTool {
  private readonly session = inject(ProjectSession);
  protected readonly widest = WIDEST_BORDER;
  /** Ends with the selection for which it was chosen. */
  protected readonly scope = linkedSignal<unknown, Reach>({
    // Watches the first selected object. A reach that the customer has set stays until that id
    // changes and then falls back to the single photo.
    source: () => selectedObjects(this.session)[0]?.elementId,
    computation: () => 'single',
  });
  /**
   * The picked pages are offered only if there are any, and all pages only if the project has more
   * than one.
   */
  protected readonly scopes = computed(() => {
    const { editor } = this.session;
    return [
      { scope: 'single', text: 'resources.border_single_object' },
      {
        scope: 'page',
        text: `lite.editor_border.cta_this_${editor.page()?.kind === 'spread' ? 'spread' : 'canvas'}`,
      },
      ...(pickedPages(this.session).length
        ? [{ scope: 'selected', text: 'resources.border_selected_pages' } as const]
        : []),
      ...(editor.project().pages.length > 1 ? [{ scope: 'all', text: 'resources.border_all_pages' } as const] : []),
    ] as const;
  });
  protected readonly border = computed(() => {
    // The first photo with a border stands for all in reach. Among one without a border, one with
    // 3 pt and one with 5 pt, the slider shows 3. No colour means that none of them has a border,
    // which the methods below rely on.
    const photo = photosIn(this.session, this.scope()).find(({ stroke }) => stroke);
    return { width: photo?.borderWidth ?? 0, colour: photo?.stroke };
  });

  /**
   * New width for the photos of several pages. Applied once the slider is released, because that may need a question. If
   * none of them has a border yet, they get it with their colour.
   */
  protected readonly wanted = linkedSignal<Reach, number | undefined>({
    source: this.scope,
    computation: () => undefined,
  });

  /** A photo without a border gets one in the first colour. Among several photos, only existing borders change. */
  protected readonly setWidth = (width: number, movement: object): void => {
    const borderWidth = Math.round(width);
    const [scope, hasBorder] = [this.scope(), !!this.border().colour];
    const isAsked = scope === 'all' || scope === 'selected';
    // Parked instead of applied. The slider shows `wanted` before the real width, so it still
    // follows the hand.
    if (isAsked || (scope === 'page' && !hasBorder)) return this.wanted.set(borderWidth);
    const isFirst = scope === 'single' && !hasBorder;
    // Without a border there is nothing to set to 0, and going on would give the photo a colour
    // for a border without width.
    if (isFirst && !borderWidth) return;
    const change = { borderWidth, ...(isFirst && { stroke: colorPalette[0] }) };
    // `movement` is passed on as the group, since this runs again and again while the slider
    // moves.
    void changeBorders(this.session, change, scope, { group: movement });
  };

  protected async confirmWidth(): Promise<void> {
    const borderWidth = this.wanted();
    // Nothing is parked if `setWidth` has already applied the width. If no photo in reach has a
    // border, the width stays parked until a colour is picked: on a page without borders, sliding
    // to 4 changes nothing yet, and picking a colour then sets that colour with a width of 4.
    if (borderWidth === undefined || !this.border().colour) return;
    await changeBorders(this.session, { borderWidth }, this.scope());
    // Cleared after the change is through, so that the slider doesn't fall back to the old width
    // in the meantime.
    this.wanted.set(undefined);
  }

  /** If nothing is selected, selects the only photo of the page. */
  private selectOnlyPhoto(): void {
    const { editor } = this.session;
    const there = editor.page()?.objects.filter(isFilled) ?? [];
    // With several filled objects on the page nothing is selected, because it isn't clear which
    // one is meant.
    if (!editor.selected().length && there.length === 1) editor.selection.set([there[0]!.elementId]);
  }

  /** A border replaces masks and frames. */
  protected async setColour(stroke?: string): Promise<void> {
    // Both are read before waiting, because a new selection in the meantime can reset them.
    const [scope, borderWidth] = [this.scope(), this.wanted()];
    if (scope === 'single') this.selectOnlyPhoto();
    // Picking no colour passes `undefined` in place of a change. A parked width goes along with
    // the colour unless it is 0.
    await changeBorders(this.session, stroke ? { stroke, ...(borderWidth && { borderWidth }) } : undefined, scope);
    // From here on the slider shows the width of the photos again.
    this.wanted.set(undefined);
  }
}
