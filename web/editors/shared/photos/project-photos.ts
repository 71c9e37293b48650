import { computed, effect, inject, Injectable, Injector, linkedSignal, signal, untracked } from '@angular/core';
import { NgbModal } from '@ng-bootstrap/ng-bootstrap/modal';
import { noAnswer } from '#web/core/no-answer';
import { canTurn } from '#web/document/layout/fit-to-product';
import type { PhotoAnalysis } from '#web/document/photo-analysis';
import { canBeSeen, isLost, type PhotoRecord } from '#web/document/photo-record';
import { backInPlace } from '#web/document/placement/back-in-place';
import { withoutPhotos } from '#web/document/placement/without-photos';
import { productKind } from '#web/document/product-traits';
import { isFilled, type Project } from '#web/document/project';
import { tooMuchAtOnce } from '#web/photos/intake/batch-limit';
import { TakenFiles } from '#web/photos/intake/taken-files';
import { tellUnreadable } from '#web/photos/intake/tell-unreadable';
import { KeptPhotos } from '#web/photos/kept-photos';
import { sameness } from '#web/photos/library/doubles';
import type { Selected } from '#web/photos/library/selection';
import { withTags } from '#web/photos/photo-records';
import { maxPhotosAllowed } from '#web/photos/photo-store';
import type { LibraryPlace, PickerRequest } from '#web/photos/picker/photo-picker';
import { pickPhotos } from '#web/photos/picker/pick-photos';
import { analysePhotos } from '#web/photos/pictures/analyse-photos';
import { enhancedCopy } from '#web/photos/pictures/enhance';
import { mayStopUpload } from '#web/photos/upload/may-stop-upload';
import { fillImageBySequence, isOpen } from '../auto-design/fill-in-order';
import { bringPhotos } from '../objects/copies/copying';
import { ProjectSession } from '../project-session';
import { addPhoto, addPrintPages, beginPicture } from './place-photo';

export type PhotoFilter = 'all' | 'used' | 'unused';

type Sorting = (a: PhotoRecord, b: PhotoRecord) => number;

const isInOrder = (photos: readonly PhotoRecord[], sorting: Sorting): boolean =>
  photos.every((photo, index) => !index || sorting(photos[index - 1]!, photo) <= 0);

/** The photos of the open project: what comes, what goes, and which the panel shows. */
@Injectable()
export class ProjectPhotos {
  private readonly session = inject(ProjectSession);
  private readonly modals = inject(NgbModal);
  private readonly injector = inject(Injector);
  private readonly kept = inject(KeptPhotos);
  private readonly taken = inject(TakenFiles);

  /** The library is open over the editor. */
  private isPicking = false;
  /** The photos that are being picked have been put in order. */
  private isArranged = false;
  private readonly libraryPlace = signal<LibraryPlace | undefined>(undefined);
  /** A photo of the library that is being dragged to a page. */
  private lent?: PhotoRecord;
  /** How the customer had the photos sorted last. */
  private sorting?: Sorting;

  /** In the customer's order. */
  readonly all = computed(() => this.session.photos.of(this.session.editor.project()));
  readonly uses = this.session.photos.uses;
  private readonly wantedFilter = signal<PhotoFilter>('all');
  /** Falls back to all photos when none is left of the wanted kind. */
  readonly filter = computed(() => (this.all().some((photo) => this.passes(photo)) ? this.wantedFilter() : 'all'));
  readonly shown = computed(() =>
    this.filter() === 'all' ? this.all() : this.all().filter((photo) => this.passes(photo)),
  );

  /** Photos that are ticked to be added together. Another place for them begins without ticks. */
  readonly ticked = linkedSignal<unknown, Selected>({
    source: () => this.session.kind.photoTarget?.name(this.session),
    computation: () => new Map(),
  });

  /** The photo with all that are ticked, and ticked no more. */
  withTicked({ Image }: PhotoRecord): readonly PhotoRecord[] {
    const ticked = this.ticked();
    this.ticked.set(new Map());
    return this.all().filter((photo) => photo.Image === Image || ticked.has(photo.Image));
  }

  /** Those that came last, the first of them first, for lists to show them. */
  readonly newest = signal<readonly string[]>([]);
  private readonly news = computed(() => new Set(this.newest()));

  /** Marked until it lies on a page, where there were others before. */
  isNew({ Image }: PhotoRecord): boolean {
    return (
      this.news().has(Image) && !this.uses().has(Image) && this.all().some((photo) => !this.news().has(photo.Image))
    );
  }

  show(filter: PhotoFilter): void {
    this.wantedFilter.set(filter);
    if (this.filter() === filter) return;
    // There are none of that kind, and the next one shouldn't hide all others.
    this.wantedFilter.set('all');
    if (filter === 'used') this.session.toasts.info('toaster.sidepanel_no_used_photos_found');
  }

  private passes({ Image }: PhotoRecord): boolean {
    const filter = this.wantedFilter();
    return filter === 'all' || this.session.shownUses().has(Image) === (filter === 'used');
  }

  constructor() {
    // Photos that the customer has chosen in the library for this very project.
    effect(() => {
      const { session, kept } = this;
      if (session.hasShown() && kept.destination() === session.albumCode()) untracked(() => void this.takeChosen());
    });
    // Photos that failed first and then came are missing from pages that were designed meanwhile.
    const failed = new Set<string>();
    effect(() => {
      for (const { Image, upload } of this.all()) if (upload === 'failed') failed.add(Image);
      if (!failed.size || this.session.isUploading()) return;
      const late = this.all().filter(({ Image, upload }) => upload === 'done' && failed.delete(Image));
      untracked(() => {
        const missing = late.filter(({ Image }) => !this.uses().has(Image));
        if (missing.length && this.uses().size) void this.came(missing);
      });
    });
  }

  private async takeChosen(): Promise<void> {
    const { session, kept } = this;
    const known = new Set(session.editor.project().photos);
    const chosen = kept.photos().filter(({ Image }) => !known.has(Image));
    kept.destination.set(undefined);
    const photos = await withTags(session.shop, chosen);
    if (photos.length + known.size > maxPhotosAllowed)
      return session.toasts.error('toaster.project_max_image_selection_allowed', { value1: maxPhotosAllowed });
    kept.clear();
    this.add(photos);
    this.beginWith(photos);
    if (photos[0]) this.newest.set(photos.map(({ Image }) => Image));
    session.toasts.success('web.myphotos_toaster_added_to_album', { d: photos.length, e: session.projectName() });
    await this.came(photos);
  }

  /** Takes files in from the computer. They can be placed at once, and upload while the customer goes on. */
  async take(chosen: readonly File[], isCopy = false, ticked = 0): Promise<void> {
    const files = this.newAmong(chosen);
    if (!files.length) return this.showAgain(chosen.flatMap((file) => this.takenAs(file) ?? []));
    if (files.length + Math.max(this.all().length, ticked) > maxPhotosAllowed) {
      this.session.toasts.error('toaster.project_max_image_selection_allowed_upload', { value1: maxPhotosAllowed });
      return;
    }
    const problem = tooMuchAtOnce(files);
    if (problem) return this.session.toasts.error(problem.text, problem.values);
    const { albumCode, product } = this.session.context();
    const taken: PhotoRecord[] = [];
    const { takesHeaps: takesAllPictures, knowsPhotosByTime } = this.session.kind;
    const present = new Map((knowsPhotosByTime ? this.present() : []).map((photo) => [sameness(photo), photo.Image]));
    const again = new Set<string>();
    const isThere = (photo: PhotoRecord): boolean => {
      const same = present.get(sameness(photo));
      if (same) again.add(same);
      return !!same;
    };
    const unreadable = await this.session.uploads.take(
      files,
      { albumCode, product, takesAllPictures, isThere },
      (photos) => {
        this.session.editor.amend((project) => backInPlace(project, photos, this.isThere));
        this.add(photos);
        if (!isCopy) this.beginWith(photos);
        taken.push(...photos);
        if (photos.length) this.newest.set(taken.map(({ Image }) => Image));
      },
    );
    if (again.size) this.showAgain([...again]);
    if (unreadable.length) await tellUnreadable(this.session.ask, unreadable);
    if (!this.isPicking && !isCopy) await this.came(taken);
  }

  /** Lays a copy with better tones and colours beside a photo. Pages keep what they show. */
  async enhance(photo: PhotoRecord): Promise<void> {
    const copy = await enhancedCopy(this.session.pictures, photo).catch(() => undefined);
    if (copy) await this.take([copy], true);
    else this.session.toasts.error(noAnswer());
  }

  /** Those that the shop has or is about to get. */
  private readonly present = (): readonly PhotoRecord[] =>
    this.all().filter((photo) => photo.upload !== 'failed' && !isLost(photo));

  private readonly isThere = (image: string): boolean => !isLost(this.session.photos.photo(image));

  /** The same file chosen again brings no second photo, unless the first has left the project or didn't reach the shop. */
  private newAmong(files: readonly File[]): readonly File[] {
    const present = new Set(this.all().flatMap(({ Image, upload }) => (upload === 'failed' ? [] : Image)));
    return files.filter((file) => !present.has(this.takenAs(file) ?? ''));
  }

  private takenAs(file: File): string | undefined {
    return this.taken.imageOf(this.session.albumCode(), file);
  }

  /** Whoever chose nothing new sees where those photos are. */
  private showAgain(images: readonly string[]): void {
    if (!images.length) return;
    this.newest.set(images);
    this.session.toasts.info('se.side_panel.already_there', { value1: images.length });
  }

  /** Photos that belong to the project from now on, whatever is undone. Among sorted ones they take their places. */
  add(photos: readonly PhotoRecord[]): void {
    const { editor, photos: known } = this.session;
    const before = new Set(editor.project().photos);
    bringPhotos(this.session, photos);
    const { sorting } = this;
    if (!sorting || photos.every(({ Image }) => before.has(Image))) return;
    editor.amend((project) => {
      const all = known.of(project);
      const former = all.filter(({ Image }) => before.has(Image));
      const isSorted = all.length === project.photos.length && isInOrder(former, sorting);
      return isSorted ? { ...project, photos: all.toSorted(sorting).map(({ Image }) => Image) } : project;
    });
  }

  /** Sorts the photos; once more, and they stand the other way round. */
  sort(by: 'imageDate' | 'imageName'): void {
    const sorting: Sorting = (a, b) => a[by].localeCompare(b[by], undefined, { numeric: true });
    this.sorting = isInOrder(this.all(), sorting) ? (a, b) => sorting(b, a) : sorting;
    this.order(this.all().toSorted(this.sorting));
  }

  /** A new project was given its photos before it was opened: they count as if they came now. */
  async begin(): Promise<void> {
    this.beginWith(this.all());
    await this.came();
  }

  /** A wall picture or a card is begun with the first photo that comes, and retro prints are all that come. */
  private beginWith(photos: readonly PhotoRecord[]): void {
    const { editor, product } = this.session;
    if (productKind(product().preview) === 'RETRO') {
      if (!this.session.kind.printsAtOnce) return;
      const uses = this.uses();
      return addPrintPages(
        this.session,
        photos.filter(({ Image }) => !uses.has(Image)),
      );
    }
    const [photo] = photos;
    const [page, more] = editor.project().pages;
    if (!photo || !page || more || productKind(product().preview) !== 'INPAGE') return;
    if (page.objects.some(isFilled) || this.hasPlaces()) return;
    // A ready-made design keeps its places for photos.
    if (canTurn(product()) && !page.idPageId) beginPicture(this.session, photo);
    else addPhoto(this.session, photo);
  }

  /** A product of one page has places for several photos, as mugs have, and none yet: they are filled when all have come. */
  private hasPlaces(): boolean {
    const { editor, product } = this.session;
    const [page, more] = editor.project().pages;
    if (!page || more || productKind(product().preview) !== 'INPAGE' || page.objects.some(isFilled)) return false;
    return page.objects.filter(isOpen).length > 1;
  }

  /** Opens the customer's whole library. What is ticked there belongs to the project afterwards, and nothing else. */
  async pick(): Promise<void> {
    const before = new Set(this.all().map(({ Image }) => Image));
    const designPages = this.session.kind.designPages(this.session);
    let isDesigned = false;
    const design = designPages && (() => (isDesigned = true));
    const picked = await this.openLibrary({ photos: this.all, uses: this.uses, design });
    if (!picked) return;
    const ticked = new Set(picked.map(({ Image }) => Image));
    const gone = this.all().filter(({ Image, upload }) => upload === 'done' && !ticked.has(Image));
    this.drop(gone.map(({ Image }) => Image).filter((image) => !this.uses().has(image)));
    this.add(picked);
    if (this.isArranged) {
      const images = picked.map(({ Image }) => Image);
      this.session.editor.amend((project) => ({ ...project, photos: [...new Set([...images, ...project.photos])] }));
    }
    this.show('all');
    this.beginWith(picked);
    const news = picked.filter(({ Image }) => !before.has(Image));
    if (news.length) this.newest.set(news.map(({ Image }) => Image));
    if (isDesigned) return designPages?.();
    await this.came(
      this.all().filter(({ Image }) => !before.has(Image)),
      picked,
    );
  }

  /** Lets the customer choose among the project's photos, for another one. */
  async choose(): Promise<readonly PhotoRecord[] | undefined> {
    return this.openLibrary({ photos: this.all, uses: () => new Map() });
  }

  /** What their pictures tell, kept with those of the project. */
  private async analyse(photos: readonly PhotoRecord[]): Promise<ReadonlyMap<string, PhotoAnalysis>> {
    const known = await analysePhotos(this.session.pictures, photos);
    this.session.photos.updateAll(new Map([...known].map(([image, analysis]) => [image, { analysis }])));
    return known;
  }

  /** Opens the library with nothing ticked, for a place of the project. What the customer ticks belongs to it then. */
  async pickMore(): Promise<readonly PhotoRecord[]> {
    const before = new Set(this.all().map(({ Image }) => Image));
    const news = () => this.all().filter(({ Image }) => !before.has(Image));
    const picked = await this.openLibrary({ photos: news, uses: () => new Map() });
    if (!picked) return [];
    this.add(picked);
    return [...picked, ...news().filter((photo) => photo.upload !== 'done' && canBeSeen(photo))];
  }

  private async openLibrary(shown: Pick<PickerRequest, 'photos' | 'uses' | 'design'>): ReturnType<typeof pickPhotos> {
    if (this.session.isOver) return undefined;
    this.isPicking = true;
    this.isArranged = false;
    const picked = await pickPhotos(this.modals, this.injector, {
      albumCode: this.session.albumCode(),
      ...shown,
      most: maxPhotosAllowed,
      takesAllPictures: this.session.kind.takesHeaps,
      analyse: this.session.kind.takesHeaps ? (photos) => this.analyse(photos) : undefined,
      place: this.session.kind.takesHeaps ? this.libraryPlace : undefined,
      arrange: (photos) => this.arrange(photos),
      take: (files, count) => this.take(files, false, count),
      stopUpload: () => this.stopUpload(),
    }).finally(() => (this.isPicking = false));
    return picked && withTags(this.session.shop, picked);
  }

  private async arrange(photos: readonly PhotoRecord[]): Promise<readonly PhotoRecord[] | undefined> {
    const { putInOrder } = await import('../auto-design/put-in-order');
    const known = this.session.photos;
    // They can be turned there.
    known.put(...photos.filter(({ Image }) => !known.photo(Image)));
    const ordered = await putInOrder(this.session, photos);
    if (ordered) this.isArranged = true;
    return ordered;
  }

  private async came(chosen: readonly PhotoRecord[] = [], ticked?: readonly PhotoRecord[]): Promise<void> {
    if (this.hasPlaces()) await fillImageBySequence(this.session);
    await this.session.kind.photosCame(this.session, { chosen, ticked, pick: () => this.pick() });
  }

  /** A photo of the library is being dragged: it belongs to the project once it is dropped on a page. */
  lend(photo: PhotoRecord): void {
    this.lent = photo;
  }

  /** One of the project's photos, or the one that is being dragged out of the library. */
  known(image: string): PhotoRecord | undefined {
    return this.session.photos.photo(image) ?? (this.lent?.Image === image ? this.lent : undefined);
  }

  /** Takes a photo out of the project, if no page shows it. It stays in the customer's library. */
  async remove({ Image }: PhotoRecord): Promise<void> {
    if (this.uses().has(Image)) return this.session.toasts.info('delete_left_image_in_use');
    const answer = await this.session.ask({
      title: 'delete_left_image',
      text: 'delete_left_image_msg',
      buttons: [
        { answer: 'no', text: 'cancel' },
        { answer: 'remove', text: 'delete_left_image_yes' },
      ],
    });
    if (answer === 'remove') this.drop([Image]);
  }

  /** Takes photos out of the project that no page shows. */
  async removeUnused(photos: readonly PhotoRecord[]): Promise<void> {
    const [first, second] = photos;
    if (first && !second) return this.remove(first);
    const answer = await this.session.ask({
      title: 'se.modal.delete_unused_image_confirmation_title',
      text: 'se.modal.delete_unused_image_confirmation_discription_text',
      values: { value1: photos.length },
      buttons: [
        { answer: 'no', text: 'cancel' },
        { answer: 'remove', text: 'se.modal.delete_unused_image_confirmation_ok_cta' },
      ],
    });
    if (answer === 'remove') this.drop(photos.map(({ Image }) => Image));
  }

  drop(images: readonly string[]): void {
    if (!images.length) return;
    const gone = new Set(images);
    this.session.editor.change('remove_photo', (project) => ({
      ...project,
      photos: project.photos.filter((image) => !gone.has(image)),
    }));
  }

  /** Another order for the photos. Of `those` that it was made of, it may lack some: they leave the project. */
  order(photos: readonly PhotoRecord[], those = photos): void {
    const images = photos.map(({ Image }) => Image);
    const gone = new Set(those.flatMap(({ Image }) => (images.includes(Image) ? [] : Image)));
    // Others have come since, or are on their way from elsewhere.
    const all = (project: Project) => [...new Set([...images, ...project.photos])].filter((image) => !gone.has(image));
    this.session.editor.change('photo_order', (project) => ({ ...project, photos: all(project) }));
  }

  /** Ends the upload. What the shop doesn't have yet leaves the project and its pages. */
  async stopUpload(): Promise<void> {
    const isOver = () => !this.session.uploads.isBusyWith(this.session.albumCode());
    if (!(await mayStopUpload(this.session.ask, isOver))) return;
    const stopped = this.session.uploads.stop(this.session.albumCode());
    const lost = new Set(stopped.map(({ Image }) => Image));
    const { session } = this;
    const { withoutSpreadsOf } = await import('../auto-design/later-photos');
    session.editor.amend((project) => withoutSpreadsOf(session, lost, project));
    session.kind.photosLost(session, stopped);
    session.editor.amend((project) => withoutPhotos(project, lost));
    session.photos.remove([...lost]);
  }
}
