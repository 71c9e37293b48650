import { NgTemplateOutlet } from '@angular/common';
import { ChangeDetectionStrategy, Component, computed, inject, linkedSignal } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { LayoutThumbnail, type PreviewPhoto } from '#web/canvas/layout-thumbnail';
import { Paginator } from '#web/core/controls/paginator';
import { seenSize } from '#web/document/layout/fill-slots';
import { contentOf, contentOfSpread } from '#web/document/layout/page-side';
import { getLayoutType, layoutIdOf, sidesOf } from '#web/document/layout/sides';
import { CommandButton } from '../commands/command-button';
import { SideChoice } from '../pages/side-choice';
import { startDrag } from '../photos/dragging';
import { ProjectSession } from '../project-session';
import { applyLayout, mostPlaces, openPlace, wholeIn } from './layout-tools';

/** Panel with the layouts for the open side of the page, by number of photos. */
@Component({
  selector: 'app-layouts-panel',
  imports: [CommandButton, LayoutThumbnail, NgTemplateOutlet, Paginator, SideChoice, TranslatePipe],
  templateUrl: './layouts-panel.html',
  styleUrl: './layouts-panel.css',
  host: { class: 'ed-panel', role: 'complementary' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class LayoutsPanel {
  protected readonly session = inject(ProjectSession);

  /** The layout tools that this editor has: to arrange photos by hand, or to shuffle the layout or the photos. */
  protected readonly tools = ['arrange-photos', 'next-layout', 'mix-photos'].filter((tool) =>
    this.session.kind.commands.some(({ id }) => id === tool),
  );
  private readonly place = computed(() => openPlace(this.session));
  private readonly type = computed(() => {
    const place = this.place();
    return place ? getLayoutType(place.project, place.page, place.side, place.product) : '';
  });
  private readonly content = computed(() => {
    const place = this.place();
    const { photos = [], emptyHolders = [], bodies = [] } = place ? contentOf(place) : {};
    const holders = photos.length + emptyHolders.length;
    // Body texts may have taken places for photos.
    const ofLayout = this.session.layouts().byId(this.applied())?.photoCount ?? holders;
    return { photos: photos.length, places: Math.max(holders, Math.min(ofLayout, holders + bodies.length)) };
  });

  /** Layouts with fewer holders than the side has photos would lose some of them. */
  protected readonly counts = computed(() => {
    const place = this.place();
    const [least, most] = [Math.max(this.content().photos, 1), place ? mostPlaces(this.session, place) : 0];
    return this.session
      .layouts()
      .photoCounts(this.type())
      .filter((count) => count >= least && count <= most);
  });
  /** Follows the page until the customer chooses another number. */
  protected readonly count = linkedSignal(() => {
    const [counts, { places }] = [this.counts(), this.content()];
    return counts.find((count) => count >= places) ?? counts.at(-1);
  });
  protected readonly layouts = computed(() => this.session.layouts().withPhotos(this.type(), this.count() ?? 0));
  /**
   * Layouts for photos across the fold. Only available if both pages of the spread are printed and the layout has room
   * for all of their photos.
   */
  protected readonly across = computed(() => {
    const place = this.place();
    if (place?.page.kind !== 'spread' || sidesOf(place.project, place.page, place.product).length < 2) return [];
    const { photos } = contentOfSpread(place);
    return this.session.layouts().across.filter(({ photoCount }) => photoCount >= photos.length);
  });
  protected readonly applied = computed(() => {
    const place = this.place();
    if (!place) return undefined;
    const own = layoutIdOf(place.page, place.side, place.product);
    const other = this.session.layouts().byId(layoutIdOf(place.page, 'left', place.product));
    return own ?? (other?.isAcross ? other.ID : undefined);
  });

  protected readonly photos = computed(() => this.waiting(contentOf));
  protected readonly acrossPhotos = computed(() => this.waiting(contentOfSpread));
  private waiting(content: typeof contentOf): readonly PreviewPhoto[] {
    const place = this.place();
    return (place ? content(place).photos : []).flatMap((photo) => {
      const record = this.session.photos.photo(photo.currentImageName!);
      const size = seenSize(photo);
      return record ? { ...size, record, isWhole: wholeIn(place!)?.(size) } : [];
    });
  }

  protected readonly startDrag = startDrag;
  protected readonly apply = (layout: Parameters<typeof applyLayout>[1]): void => applyLayout(this.session, layout);
}
