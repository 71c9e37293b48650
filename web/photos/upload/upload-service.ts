import { computed, type DestroyRef, effect, inject, Injectable, signal } from '@angular/core';
import { hasReason } from '#web/api/ask-again';
import { DataService } from '#web/api/data-service';
import type { Refusal } from '#web/api/reply';
import { isSameCustomer, type UserInfo } from '#web/api/session/user-info';
import { UserSessionService } from '#web/api/session/user-session-service';
import { warnBeforeUnload } from '#web/core/leaving';
import { isHandheld } from '#web/core/platform';
import type { ProductInfo } from '#web/document/context';
import type { PhotoRecord } from '#web/document/photo-record';
import { heicPicture } from '../intake/heic-picture';
import { withoutSidecars, withoutTwins } from '../intake/photo-files';
import { preparePhoto } from '../intake/prepare-photo';
import { type ChosenPhoto, readPhotoFile } from '../intake/read-photo';
import { TakenFiles } from '../intake/taken-files';
import { printBoxFor } from '../intake/upload-size';
import type { PhotoStore } from '../photo-store';
import { noteLostPhotos } from './lost-photos';
import { isDeterministicUploadFailure } from './upload-policy';
import { addUp, type Outcome, type UploadProgress, UploadQueue } from './upload-queue';

/** Where photos are uploaded to, and what for. */
export interface UploadTarget {
  /**
   * Code of the project, or a new code for photos that only go to the library. It also identifies the owner of the
   * photos.
   */
  readonly albumCode: string;
  /** Photos are sent as large as this product prints them. */
  readonly product?: ProductInfo;
  /** Also accepts PNGs and the raw files of cameras. */
  readonly takesAllPictures?: boolean;
  /** Returns whether a photo already exists. Such photos are left out. Called once the photo's file has been read. */
  readonly isThere?: (photo: PhotoRecord, file: File) => boolean;
  /** Permission to upload that a phone has received with its link, used in place of the customer's own. */
  readonly token?: string;
}

interface Job extends ChosenPhoto, Pick<UploadTarget, 'token'> {
  /** The customer who chose the photo. It is never uploaded to another account. */
  readonly owner: UserInfo | null;
}
/** A photo that couldn't be uploaded. */
export interface Failure {
  readonly albumCode: string;
  readonly name: string;
  /** The shop's reason, or an empty text if it gave none. */
  readonly message: string;
  /** Whether the shop would reject the photo again. */
  readonly isFinal: boolean;
}
interface ProgressDisplay {
  readonly albumCode: () => string;
  /** Whether the component also reports how many photos have arrived. */
  readonly reportsEnd: boolean;
}
interface Stored {
  readonly imageName: string;
  readonly ID: string;
  readonly data: { readonly width: number; readonly height: number };
}

/** How many files are read at once, so that the first photos are on their way before the last are read. */
const READ_AT_ONCE = 12;
/** Interval between updates, because hundreds of photos cause more changes than a screen can render. */
const TELL_EVERY_MS = 250;

const isReadable = (file: Blob): Promise<boolean> =>
  file
    .slice(0, 1)
    .arrayBuffer()
    .then(
      () => true,
      () => false,
    );

/** Releases a picture on this computer. Waits a while, because the picture may be about to be read. */
function releaseLater(localUrl?: string): void {
  if (localUrl) setTimeout(() => URL.revokeObjectURL(localUrl), 60_000);
}

/**
 * Reads chosen files and uploads them. The service outlives components: uploads continue when the customer leaves an
 * editor, and the project gets their photos when it is opened again.
 */
@Injectable({ providedIn: 'root' })
export class UploadService {
  private readonly shop = inject(DataService);
  private readonly customer = inject(UserSessionService);
  private readonly taken = inject(TakenFiles);
  private readonly paused = signal(false);
  /** Whether the customer has paused the uploads. Photos that are already being sent still arrive. */
  readonly isPaused = this.paused.asReadonly();
  private readonly queue = new UploadQueue<Job, Stored>(
    {
      prepare: preparePhoto,
      send: (job, picture, signal) => this.send(job, picture, signal),
      mayStart: (job) => !this.isPaused() && navigator.onLine && this.isOfUser(job),
      isUrgent: ({ record }) => this.displayed().has(record.albumCode),
      ownerOf: ({ record }) => record.albumCode,
      later: (action, ms) => void setTimeout(action, ms),
      random: Math.random,
    },
    (job, outcome) => this.note(job, outcome),
    isHandheld() ? 2 : 3,
  );
  /** Photos that the shop doesn't have yet, including failed ones, by their `Image`. */
  private readonly underway = new Map<string, PhotoRecord>();
  private readonly followers = new Set<PhotoStore>();
  /** Changes to photos since the stores were last updated. */
  private changes = new Map<string, Partial<PhotoRecord>>();
  private nextReport?: ReturnType<typeof setTimeout>;

  /** Photos that the shop has rejected once without a reason. A second rejection is final. */
  private readonly refusedOnce = new WeakSet<Job>();

  private readonly counts = signal<ReadonlyMap<string, UploadProgress>>(new Map());
  /** Targets for which files are being read. */
  private readonly reading = signal<readonly UploadTarget[]>([]);
  /** Failed photos that haven't been reported yet, by their `Image`. */
  private readonly failures = new Map<string, Failure>();
  /** Components that display the upload progress of an album themselves. */
  private readonly displays = signal<readonly ProgressDisplay[]>([]);
  /** Codes of the albums whose progress is displayed. Their photos are uploaded before others. */
  private readonly displayed = computed(() => new Set(this.displays().map(({ albumCode }) => albumCode())));
  /** Codes of the albums for which photos are being read or uploaded. */
  readonly busyAlbums = computed((): readonly string[] => {
    const sending = [...this.counts()].flatMap(([code, { finished, total }]) => (finished < total ? code : []));
    return [...new Set([...this.reading().map(({ albumCode }) => albumCode), ...sending])];
  });
  /** Who uploads to each album. Photos of earlier customers may still be waiting, but nobody else sees them. */
  private readonly uploaders = new Map<string, Pick<Job, 'token' | 'owner'>>();
  private readonly ownBusyAlbums = computed(() => this.busyAlbums().filter((code) => this.isOwnAlbum(code)));
  /** Whether any of the photos that this customer has chosen is still to be uploaded. */
  readonly isAnyBusy = computed(() => this.ownBusyAlbums().length > 0);
  /** The customer who has to sign in before their photos can be uploaded, while somebody else uses the program. */
  readonly waitsFor = computed(() => {
    this.counts();
    if (!this.customer.user()) return undefined;
    return this.queue.unsettled.find((job) => !this.isOfUser(job))?.owner ?? undefined;
  });
  /** Whether photos of the signed-in customer are being uploaded. */
  private readonly isSending = computed(() => {
    this.counts();
    const isMoving = !this.isPaused() && this.queue.unsettled.some((job) => this.isOfUser(job));
    return this.reading().length > 0 || isMoving;
  });
  /** Whether components on the screen display the progress of all uploads themselves. */
  readonly isShown = computed(() => this.ownBusyAlbums().every((code) => this.displayed().has(code)));

  constructor() {
    warnBeforeUnload(() => this.busyAlbums().length > 0);
    noteLostPhotos(() => this.underway.values());
    effect(() => this.customer.uploadingStatus(this.isSending()));
    effect(() => {
      if (this.customer.user()) this.queue.wake();
    });
    addEventListener('online', () => this.queue.wake());
    // A pause ends with the upload, so that photos chosen later don't wait.
    effect(() => {
      if (!this.busyAlbums().length) this.paused.set(false);
    });
  }

  /**
   * Reads files and uploads them after those that are already waiting. `arrived` receives the photos as they are read.
   * Returns the files that aren't photos or can't be read; they are left out.
   */
  async take(
    files: readonly File[],
    target: UploadTarget,
    arrived: (photos: readonly PhotoRecord[]) => void = () => {},
  ): Promise<readonly File[]> {
    const unreadable: File[] = [];
    let isBegun = false;
    const owner = this.customer.user();
    const { albumCode, product, takesAllPictures } = target;
    const box = printBoxFor(product);
    const sought = withoutSidecars(files);
    const wanted = takesAllPictures ? withoutTwins(sought) : sought;
    this.uploaders.set(albumCode, { owner, token: target.token });
    this.reading.update((targets) => [...targets, target]);
    try {
      for (let start = 0; start < wanted.length; start += READ_AT_ONCE) {
        const some = wanted.slice(start, start + READ_AT_ONCE);
        const read = await Promise.all(some.map((file) => readPhotoFile(file, albumCode, box, takesAllPictures)));
        if (!this.reading().includes(target)) break;
        const photos = read.flatMap((photo, index) =>
          photo && !target.isThere?.(photo.record, some[index]!) ? photo : [],
        );
        read.forEach((photo, index) => {
          if (photo && photos.includes(photo)) this.taken.add(albumCode, some[index]!, photo.record.Image);
          else releaseLater(photo?.record.localUrl);
        });
        unreadable.push(...some.filter((_, index) => !read[index]));
        for (const { record } of photos) this.underway.set(record.Image, record);
        arrived(photos.map(({ record }) => record));
        this.queue.add(
          photos.map((photo) => ({ ...photo, token: target.token, owner })),
          isBegun,
        );
        isBegun ||= photos.length > 0;
        this.counts.set(this.queue.progress);
        for (const photo of photos) if (photo.file.type === 'image/heic') void this.makeVisible(photo);
      }
    } finally {
      this.reading.update((targets) => targets.filter((each) => each !== target));
    }
    return unreadable;
  }

  /**
   * Keeps an open project's photos up to date during their upload, and adds those that the shop doesn't have yet. The
   * document of a copied project may name photos that are still being uploaded to the original.
   */
  follow(albumCode: string, photos: PhotoStore, document = ''): void {
    const isOwn = (photo: PhotoRecord) => photo.albumCode === albumCode || document.includes(photo.Image);
    photos.put(...[...this.underway.values()].filter(isOwn));
    this.followers.add(photos);
  }

  unfollow(photos: PhotoStore): void {
    this.followers.delete(photos);
  }

  /** Returns the progress of an album's photos, or of all photos of this customer. */
  progress(albumCode?: string): UploadProgress {
    const isWanted = (code: string) => (albumCode === undefined ? this.isOwnAlbum(code) : code === albumCode);
    return addUp([...this.counts()].flatMap(([code, count]) => (isWanted(code) ? count : [])));
  }

  /** Whether files for this album are still being read. */
  isReading(albumCode: string): boolean {
    return this.reading().some((target) => target.albumCode === albumCode);
  }

  /**
   * Whether photos of this album, or these photos, are being read or uploaded. Several projects may be open, and each
   * waits only for its own.
   */
  isBusyWith(albumCode: string, images: readonly string[] = []): boolean {
    if (this.busyAlbums().includes(albumCode)) return true;
    if (!images.length || !this.busyAlbums().length) return false;
    this.counts();
    const wanted = new Set(images);
    return this.queue.unsettled.some(({ record }) => wanted.has(record.Image));
  }

  /** Returns the photos of an album that have failed since the last call. */
  takeFailures(albumCode: string): readonly Failure[] {
    const failures = [...this.failures].filter(([, failure]) => failure.albumCode === albumCode);
    for (const [image] of failures) this.failures.delete(image);
    return failures.map(([, failure]) => failure);
  }

  /** Stops the upload to an album, or all of this customer. Returns the photos that the shop doesn't have. */
  stop(albumCode?: string): PhotoRecord[] {
    const isMeant = (code: string) => (albumCode ? code === albumCode : this.isOwnAlbum(code));
    this.reading.update((targets) => targets.filter((target) => !isMeant(target.albumCode)));
    const dropped = this.queue.drop(({ record }) => isMeant(record.albumCode));
    this.counts.set(this.queue.progress);
    return dropped.map(({ record }) => {
      releaseLater(this.underway.get(record.Image)?.localUrl);
      this.underway.delete(record.Image);
      return record;
    });
  }

  pause(isPaused: boolean): void {
    this.paused.set(isPaused);
    this.queue.wake();
  }

  /** Tries all failed photos of this customer again. */
  retry(): void {
    this.queue.retry((job) => this.isOfUser(job));
    this.counts.set(this.queue.progress);
  }

  /** Called by a component that displays an album's progress itself for as long as it exists. */
  addProgressDisplay(screen: DestroyRef, albumCode: () => string, reportsEnd = false): void {
    screen.onDestroy(this.putFirst(albumCode, reportsEnd));
  }

  /** Uploads the photos of an album before others. Returns a function that ends this. */
  putFirst(albumCode: () => string, reportsEnd = false): () => void {
    const display = { albumCode, reportsEnd };
    this.displays.update((displays) => [...displays, display]);
    return () => this.displays.update((displays) => displays.filter((each) => each !== display));
  }

  /** Whether a component reports how many photos of an album have arrived. */
  reportsEnd(albumCode: string): boolean {
    return this.displays().some((display) => display.reportsEnd && display.albumCode() === albumCode);
  }

  private isOwnAlbum(albumCode: string): boolean {
    const { token, owner } = this.uploaders.get(albumCode) ?? {};
    return !!token || !owner || isSameCustomer(owner, this.customer.owner());
  }

  private isOfUser({ token, owner }: Job): boolean {
    return !!token || isSameCustomer(owner, this.customer.user());
  }

  private async send(job: Job, picture: Blob, signal: AbortSignal): Promise<(Stored & { success: true }) | Refusal> {
    const user = this.customer.user();
    const reply = await this.uploadFileOnline(job, picture, signal);
    const again: Refusal = { success: false, message: reply.message, reason: 'failed', httpStatus: 200 };
    // An answer about another photo says nothing about this one.
    if (reply.success) return reply.imageName === job.record.Image ? reply : again;
    // A file that was moved or changed after it was chosen looks like a lost connection.
    if (reply.reason === 'unreachable' && !(await isReadable(picture))) return { ...reply, reason: 'refused' };
    if (!['refused', 'failed'].includes(reply.reason) || job.token) return reply;
    // The shop may have rejected the session instead of the photo, or everybody. `checkSession` waits until the shop
    // answers.
    const holds = await this.customer.checkSession();
    if (!holds || this.customer.user()?.auth !== user?.auth) return again;
    if (hasReason(reply) || this.refusedOnce.has(job)) return reply;
    this.refusedOnce.add(job);
    return again;
  }

  private uploadFileOnline({ file, record, code, chosenAt, token }: Job, picture: Blob, signal: AbortSignal) {
    const { albumCode, imageName, imageDate, exif } = record;
    return this.shop.uploadFileOnline(
      {
        Album: albumCode,
        imageName: code,
        originalName: imageName,
        imageDate,
        exifData: JSON.stringify(exif ?? {}),
        isOriginal: isHandheld() ? 'Yes' : 'No',
        sendimage: picture === file ? file : new File([picture], imageName, { type: picture.type }),
        dateTimeOriginal: imageDate,
        uploadDateTime: chosenAt,
      },
      { signal, token },
    );
  }

  private note({ record }: Job, outcome?: Outcome<Stored>): void {
    if (!outcome) return this.change(record.Image, { upload: 'sending' });
    if ('refusal' in outcome) {
      const { refusal } = outcome;
      const { albumCode, imageName: name } = record;
      const message = refusal.reason === 'refused' ? refusal.message : '';
      this.failures.set(record.Image, { albumCode, name, message, isFinal: isDeterministicUploadFailure(refusal) });
      return this.change(record.Image, { upload: 'failed' });
    }
    const { ID, data } = outcome.stored;
    const size = { width: Number(data.width), height: Number(data.height) };
    const { localUrl } = this.underway.get(record.Image) ?? record;
    this.change(record.Image, { ID, ...size, upload: 'done', localUrl: undefined });
    this.underway.delete(record.Image);
    releaseLater(localUrl);
  }

  private async makeVisible({ file, data, record: { Image } }: ChosenPhoto): Promise<void> {
    const picture = await heicPicture(file, data, () => this.underway.has(Image));
    if (picture && this.underway.has(Image)) this.change(Image, { localUrl: URL.createObjectURL(picture) });
  }

  private change(image: string, changes: Partial<PhotoRecord>): void {
    const photo = this.underway.get(image);
    if (!photo) return;
    this.underway.set(image, { ...photo, ...changes });
    this.changes.set(image, { ...this.changes.get(image), ...changes });
    // The last photo of an album is passed on at once, because others may be waiting for it.
    if (!this.queue.unsettled.some(({ record }) => record.albumCode === photo.albumCode)) this.tell();
    else this.nextReport ??= setTimeout(() => this.tell(), TELL_EVERY_MS);
  }

  private tell(): void {
    clearTimeout(this.nextReport);
    this.nextReport = undefined;
    const { changes } = this;
    this.changes = new Map();
    for (const store of this.followers) store.updateAll(changes);
    this.counts.set(this.queue.progress);
  }
}
