import { computed, signal } from '@angular/core';
import type { ProductInfo } from '#web/document/context';
import { photosOnPage, setupForDesign } from '#web/document/layout/automatic/page-suggestion';
import { MOST_ON_COVER } from '#web/document/layout/side-room';
import type { BookDesign } from '#web/document/layout/automatic/design-book';
import { coverPhoto, momentsOf, spoiltPhotos } from '#web/document/layout/automatic/photo-worth';
import type { PhotoRecord } from '#web/document/photo-record';
import type { ProjectSession } from '../project-session';

export type CoverSide = 'front' | 'back';
export type SortKey = 'imageDate' | 'imageName' | 'manual';

/** Some books count the insides of their cover. */
export const shownPages = (count: number, { preview }: Pick<ProductInfo, 'preview'>): number =>
  ['SOFTBOOK-', 'RINGBOOK'].includes(preview) ? count + 2 : count;

/** What the customer has decided in the wizard so far. */
export class WizardState {
  readonly photos;
  readonly covers = { front: signal<readonly string[]>([]), back: signal<readonly string[]>([]) };
  readonly sortKey = signal<SortKey>('manual');
  readonly isDescending = signal(false);

  /** Shots that another one of the same moment is much better than. The customer may take them back. */
  readonly spoilt = signal<readonly PhotoRecord[]>([]);
  /** Which photos are left out isn't known yet. */
  readonly isComparing = signal(true);
  private readonly qualities = signal<ReadonlyMap<string, number> | undefined>(undefined);

  private readonly suggestion = computed(() => setupForDesign(this.photos().length, this.product));
  private readonly chosenCount = signal<number | undefined>(undefined);
  readonly pageCount = computed(() => {
    const { choices, pageCount } = this.suggestion();
    const chosen = this.chosenCount();
    return chosen !== undefined && choices.includes(chosen) ? chosen : pageCount;
  });
  /** Pages that no photo is left for. */
  readonly blankPages = computed(() => Math.max(0, this.pageCount() - this.photos().length));
  readonly suggested = computed(() => this.shown(this.suggestion().pageCount));
  readonly choices = computed(() => this.suggestion().choices.map((count) => ({ count, shown: this.shown(count) })));
  readonly perPage = computed(() => photosOnPage(this.suggestion().photos, this.pageCount(), this.product));

  constructor(
    photos: readonly PhotoRecord[],
    private readonly product: ProductInfo,
    /** The customer has seen the photos in their order before; a first book tells its story in time. */
    isBegun: boolean,
  ) {
    this.photos = signal(photos);
    if (isBegun) return;
    this.sort('imageDate');
  }

  /** The back of some books can't be designed. */
  get coverSides(): readonly CoverSide[] {
    return this.product.preview === 'ALBUMBOOK-PRO-LINE' ? ['front'] : ['back', 'front'];
  }

  private readonly shown = (count: number) => shownPages(count, this.product);

  choosePages(count: number): void {
    this.chosenCount.set(count);
  }

  /** The photos of a cover side. A front that nobody has chosen shows what mattered most to the customer. */
  onCover(side: CoverSide): readonly PhotoRecord[] {
    const photos = this.photos();
    const chosen = this.covers[side]().flatMap((image) => photos.find(({ Image }) => Image === image) ?? []);
    if (chosen.length || side === 'back' || this.covers.back().length) return chosen;
    return photos.length ? [coverPhoto(photos, this.qualities())] : [];
  }

  /** Compares what was photographed again and again. */
  async compare(judge: (photos: readonly PhotoRecord[]) => Promise<ReadonlyMap<string, number>>): Promise<void> {
    const photos = this.photos();
    const series = momentsOf(photos).filter(({ length }) => length > 1);
    try {
      this.judge(await judge(series.flatMap((moment) => moment.map((index) => photos[index]!))));
    } finally {
      this.isComparing.set(false);
    }
  }

  /** Leaves out what came out badly, once that is known. */
  judge(qualities: ReadonlyMap<string, number>): void {
    this.qualities.set(qualities);
    const spoilt = spoiltPhotos(this.photos(), qualities).filter((photo) => !this.isOnCover(photo));
    this.spoilt.set(spoilt);
    this.photos.update((photos) => photos.filter((photo) => !spoilt.includes(photo)));
  }

  /** Puts the photos that were left out behind those that they were taken with. */
  takeBack(): void {
    const back = this.spoilt();
    this.spoilt.set([]);
    this.photos.update((photos) => [...photos, ...back]);
    if (this.sortKey() === 'manual') this.sort('imageDate');
    else this.sort(this.sortKey(), this.isDescending());
  }

  isOnCover({ Image }: PhotoRecord): boolean {
    return [...this.covers.front(), ...this.covers.back()].includes(Image);
  }

  addToCover(side: CoverSide, { Image }: PhotoRecord): void {
    this.covers[side].update((images) => (images.length < MOST_ON_COVER ? [...images, Image] : images));
  }

  takeFromCover(side: CoverSide, place: number): void {
    this.covers[side].update((images) => images.toSpliced(place, 1));
  }

  remove({ Image }: PhotoRecord): void {
    this.photos.update((photos) => photos.filter((photo) => photo.Image !== Image));
    for (const cover of Object.values(this.covers)) cover.update((images) => images.filter((each) => each !== Image));
  }

  /** The record as it is now, after it was turned. */
  refresh(photo: PhotoRecord): void {
    this.photos.update((photos) => photos.map((each) => (each.Image === photo.Image ? photo : each)));
  }

  move(from: number, to: number): void {
    if (from === to) return;
    this.photos.update((photos) => photos.toSpliced(from, 1).toSpliced(to, 0, photos[from]!));
    this.sortKey.set('manual');
  }

  sort(key: SortKey, isDescending = false): void {
    const turned = key === 'manual' && isDescending !== this.isDescending();
    this.sortKey.set(key);
    this.isDescending.set(isDescending);
    if (key === 'manual') {
      if (turned) this.photos.update((photos) => photos.toReversed());
      return;
    }
    const sign = isDescending ? -1 : 1;
    this.photos.update((photos) =>
      photos.toSorted((a, b) => sign * a[key].localeCompare(b[key], undefined, { numeric: true, sensitivity: 'base' })),
    );
  }

  get design(): BookDesign {
    return {
      pageCount: this.pageCount(),
      photos: this.photos(),
      frontCover: this.onCover('front'),
      backCover: this.onCover('back'),
      qualities: this.qualities(),
    };
  }
}

/** The wizard for the open book, with all its photos. */
export function beginWizard({ editor, photos, product }: ProjectSession): WizardState {
  const all = editor.project().photos.flatMap((image) => photos.photo(image) ?? []);
  return new WizardState(all, product(), photos.uses().size > 0);
}
