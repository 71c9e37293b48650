import { computed, signal, type WritableSignal } from '@angular/core';
import { holdWork } from '#web/core/leaving';
import { calendarPlaces } from '#web/document/layout/automatic/calendars/calendar-pages';
import { calendarFor, type CalendarPlaces } from '#web/document/layout/automatic/calendars/months';
import {
  bookFor,
  type BookPlaces,
  type ChosenBook,
  sortPhotos,
  type Wish,
} from '#web/document/layout/automatic/choosing/choose';
import { inTime, type Known } from '#web/document/layout/automatic/choosing/choose-photos';
import { type BookDesign, frontOf } from '#web/document/layout/automatic/design-book';
import { photosOnPage, setupForDesign } from '#web/document/layout/automatic/planning/page-suggestion';
import { MOST_ON_COVER } from '#web/document/layout/side-room';
import { type PhotoRecord, photoSize } from '#web/document/photo-record';
import { customerPageCount } from '#web/document/product-rules';
import { productKind, traitsOf } from '#web/document/product-traits';
import type { ProjectSession } from '../project-session';
import { ensureAnalysed, photosFor } from './look-at';
import { noteHandwork } from './wish';

export type CoverSide = 'front' | 'back';
export type SortKey = 'imageDate' | 'imageName' | 'manual';

/**
 * The book as it would be designed now. The customer's changes go into `wish`, and everything else is computed from it.
 */
export class WizardState {
  /** Results of the photo analysis, once it is done. */
  readonly known = signal<Known>(new Map());
  readonly isComparing = signal(true);
  private readonly ordering = signal<Wish | undefined>(undefined);
  readonly isOrdering = computed(() => !!this.ordering());
  readonly wish = computed(() => this.ordering() ?? this.chosen());
  readonly isDescending = signal(false);
  private readonly sorted = signal<SortKey | undefined>(undefined);
  readonly sortKey = computed<SortKey>(() => this.sorted() ?? (this.wish().order ? 'manual' : 'imageDate'));
  private readonly all;
  private readonly wanted = computed(() => this.all().filter((photo) => !this.isRemoved(photo)));

  private readonly book = computed((): ChosenBook => {
    const { calendar } = this.places;
    if (!calendar) return bookFor(this.wanted(), this.known(), this.places, this.wish());
    const { front, leftOut } = calendarFor(this.wanted(), this.known(), calendar, this.wish());
    const photos = this.wanted().filter((photo) => !leftOut.some((out) => out.photo === photo));
    const pageCount = calendar.months.length;
    const design = { pageCount, photos: sortPhotos(photos, this.wish().order), frontCover: front, backCover: [] };
    return { design, leftOut };
  });
  readonly photos = computed(() =>
    this.isOrdering() ? sortPhotos(this.wanted(), this.wish().order) : this.book().design.photos,
  );
  /** Second shots and bad photos, which the design leaves out. The customer can include them again. */
  readonly leftOut = computed(() => (this.isOrdering() || this.isComparing() ? [] : this.book().leftOut));
  /** Photos that the customer has removed. They can be included again, too. */
  readonly removed = computed(() => this.all().filter((photo) => this.isRemoved(photo)));
  readonly pageCount = computed(() => this.book().design.pageCount);
  private readonly suggestion = computed(
    () => this.book().suggestion ?? setupForDesign(this.photos().length, this.places.product),
  );
  /** Number of pages that remain without a photo, even if each landscape photo in a book covers two pages. */
  readonly blankPages = computed(() => {
    const photos = this.photos();
    const broad = this.places.calendar ? [] : photos.map(photoSize).filter(({ width, height }) => width > height);
    return Math.max(0, this.pageCount() - photos.length - broad.length);
  });
  readonly suggested = computed(() => this.shown(this.suggestion().pageCount));
  readonly choices = computed(() => this.suggestion().choices.map((count) => ({ count, shown: this.shown(count) })));
  readonly perPage = computed(() => photosOnPage(this.suggestion().photos, this.pageCount(), this.places.product));

  constructor(
    photos: readonly PhotoRecord[],
    private readonly places: BookPlaces & { readonly calendar?: CalendarPlaces },
    private readonly chosen: WritableSignal<Wish>,
  ) {
    this.all = signal(photos);
  }

  /**
   * Only asks for the order of these photos. The order doesn't become part of the session's wish until the customer
   * confirms it.
   */
  beginOrdering(photos: readonly PhotoRecord[]): void {
    this.all.set(photos);
    this.ordering.set({ order: photos.map(({ Image }) => Image) });
  }

  /** The cover sides that can be designed. Some books have no back to design, and a calendar has at most a front. */
  get coverSides(): readonly CoverSide[] {
    const { calendar } = this.places;
    if (calendar) return calendar.front ? ['front'] : [];
    return traitsOf(this.places.product.preview).hasWindow ? ['front'] : ['back', 'front'];
  }

  get design(): BookDesign {
    return this.isOrdering() ? { ...this.book().design, photos: this.photos() } : this.book().design;
  }

  private readonly isRemoved = ({ Image }: PhotoRecord) => !!this.wish().removed?.has(Image);

  private readonly shown = (count: number) => customerPageCount(count, this.places.product.preview);

  choosePages(pageCount: number): void {
    this.change({ pageCount });
  }

  /** The photos of a cover side: the chosen ones, or on the front a photo that represents the whole book. */
  onCover(side: CoverSide): readonly PhotoRecord[] {
    return this.book().design[side === 'front' ? 'frontCover' : 'backCover'];
  }

  isChosen(side: CoverSide): boolean {
    return !!this.wish()[side]?.length;
  }

  isFull(side: CoverSide): boolean {
    return (this.wish()[side]?.length ?? 0) >= MOST_ON_COVER;
  }

  isOnCover({ Image }: PhotoRecord): boolean {
    const { front = [], back = [] } = this.wish();
    return [...front, ...back].includes(Image);
  }

  isChosenFor(side: CoverSide, { Image }: PhotoRecord): boolean {
    return !!this.wish()[side]?.includes(Image);
  }

  toggleOnCover(side: CoverSide, photo: PhotoRecord): void {
    if (!this.isChosenFor(side, photo)) return this.addToCover(side, photo);
    this.change({ [side]: this.wish()[side]?.filter((image) => image !== photo.Image) });
  }

  addToCover(side: CoverSide, { Image }: PhotoRecord): void {
    if (!this.isFull(side)) this.change({ [side]: [...(this.wish()[side] ?? []), Image] });
  }

  takeFromCover(side: CoverSide, place: number): void {
    this.change({ [side]: this.wish()[side]?.toSpliced(place, 1) });
  }

  clearCover(side: CoverSide): void {
    this.change({ [side]: [] });
  }

  arrange(chapters: Wish['chapters']): void {
    this.change({ chapters });
  }

  /**
   * Includes photos that were left out, next to those taken around the same time. Includes all of them by default. The
   * photos that the book shows now stay in it.
   */
  takeBack(back: readonly PhotoRecord[] = this.leftOut().map(({ photo }) => photo)): void {
    const { kept = [], order, removed = [] } = this.wish();
    const images = inTime(this.all()).map(({ Image }) => Image);
    const next = order && [...order];
    for (const { Image } of next ? inTime(back) : []) {
      if (next!.includes(Image)) continue;
      const before = images.slice(0, images.indexOf(Image)).findLast((image) => next!.includes(image));
      next!.splice(before ? next!.indexOf(before) + 1 : 0, 0, Image);
    }
    const taken = new Set(back.map(({ Image }) => Image));
    const stillRemoved = [...removed].filter((image) => !taken.has(image));
    const fillers = this.book().fillers?.map(({ Image }) => Image) ?? [];
    this.change({ kept: new Set([...kept, ...fillers, ...taken]), order: next, removed: new Set(stillRemoved) });
  }

  remove(...removed: readonly PhotoRecord[]): void {
    const { front, back, removed: before = [] } = this.wish();
    const gone = new Set([...before, ...removed.map(({ Image }) => Image)]);
    const without = (images?: readonly string[]) => images?.filter((image) => !gone.has(image));
    this.change({ front: without(front), back: without(back), removed: gone });
  }

  /** Replaces a photo's record after a rotation. */
  refresh(photo: PhotoRecord): void {
    this.all.update((photos) => photos.map((each) => (each.Image === photo.Image ? photo : each)));
  }

  /** Moves a photo to another place. If it is one of `together`, all of these move with it. */
  move(from: number, to: number, together: ReadonlySet<string> = new Set()): void {
    const images = this.photos().map(({ Image }) => Image);
    const order = movedTogether(images, from, to, together);
    if (order.every((image, index) => image === images[index])) return;
    this.sorted.set('manual');
    this.change({ order });
  }

  sort(key: SortKey, isDescending = false): void {
    const isTurned = isDescending !== this.isDescending();
    this.sorted.set(key);
    this.isDescending.set(isDescending);
    const order = key === 'manual' ? this.photos() : key === 'imageName' ? byName(this.all()) : inTime(this.all());
    const images = order.map(({ Image }) => Image);
    if (key === 'imageDate' && !isDescending) this.change({ order: undefined });
    else this.change({ order: (key === 'manual' ? isTurned : isDescending) ? images.toReversed() : images });
  }

  private change(wish: Wish): void {
    if (this.ordering()) this.ordering.update((before) => ({ ...before, ...wish }));
    else this.chosen.update((before) => ({ ...before, ...wish }));
  }
}

/** Creates the wizard's state for the open project with all its photos, and analyses them in the background. */
export function beginWizard(session: ProjectSession): WizardState {
  const { editor, context, layouts, product, wish } = session;
  noteHandwork(session);
  const project = editor.project();
  const photos = photosFor(project, session.photos);
  const isCalendar = productKind(product().preview) === 'CALENDAR';
  const calendar = isCalendar ? calendarPlaces(project, context(), layouts()) : undefined;
  const state = new WizardState(photos, { product: product(), front: frontOf(project, product()), calendar }, wish);
  const before = state.wish();
  holdWork('choice', () => state.wish() !== before);
  void ensureAnalysed(session, photos)
    .then((known) => state.known.set(known))
    .finally(() => state.isComparing.set(false));
  return state;
}

/**
 * Moves an item of a list to another place. If it is one of `together`, all of these move there and keep their order.
 */
export function movedTogether<T>(list: readonly T[], from: number, to: number, together: ReadonlySet<T>): readonly T[] {
  const moving = together.has(list[from]!) ? list.filter((each) => together.has(each)) : [list[from]!];
  const others = list.filter((each) => !moving.includes(each));
  const behind = list
    .toSpliced(from, 1)
    .slice(to)
    .find((each) => !moving.includes(each));
  return others.toSpliced(behind === undefined ? others.length : others.indexOf(behind), 0, ...moving);
}

const byName = (photos: readonly PhotoRecord[]): readonly PhotoRecord[] =>
  photos.toSorted((a, b) => a.imageName.localeCompare(b.imageName, undefined, { numeric: true, sensitivity: 'base' }));
