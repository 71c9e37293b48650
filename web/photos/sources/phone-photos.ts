import { computed, DestroyRef, inject, Injectable, signal } from '@angular/core';
import { DataService } from '#web/api/data-service';
import { retryWhenBack } from '#web/api/mend-when-back';
import { EnvironmentConfig } from '#web/core/edition/environment';
import { getStaticPagesUrls, localizedUrl } from '#web/core/edition/globals';
import type { PhotoRecord } from '#web/document/photo-record';
import { PhotoLibrary } from '../library/photo-library';

const askEveryMs = 10_000;
const dayMs = 24 * 60 * 60 * 1000;

/** Photos that the customer sends from a phone: provides the QR code for the phone and collects what has arrived. */
@Injectable()
export class PhonePhotos {
  private readonly shop = inject(DataService);
  private readonly library = inject(PhotoLibrary);
  private readonly arrived = signal<ReadonlyMap<string, PhotoRecord>>(new Map());
  /** The timer for the next request. Undefined until the first code is shown, and after the screen has closed. */
  private round?: ReturnType<typeof setTimeout>;
  private since?: string;
  /**
   * Photos from the phone have their own album code. They go to the library, whatever happens to the project, and can
   * be told apart from this computer's uploads. The code never changes, so that photos aren't missed that arrive while
   * it isn't shown.
   */
  private readonly albumCode = crypto.randomUUID();
  /** The address that the phone opens, and a picture of its QR code. */
  readonly code = signal<{ readonly address: string; readonly picture: string } | undefined>(undefined);
  /** Whether the shop has failed to provide a code. */
  readonly hasFailed = signal(false);
  readonly photos = computed(() => [...this.arrived().values()]);
  /** Receives each photo once. This also happens while the code isn't shown, because the phone may still be sending. */
  take: (photos: readonly PhotoRecord[]) => void = () => {};

  constructor() {
    retryWhenBack(this.hasFailed, () => this.start());
    inject(DestroyRef).onDestroy(() => {
      clearTimeout(this.round);
      this.round = undefined;
    });
  }

  /** Shows a code for the phone, and starts to wait for photos. */
  async start(): Promise<void> {
    if (!this.round) this.next();
    this.code.set(undefined);
    this.hasFailed.set(false);
    const { DOMAIN, productCodeForProjectName: productCode } = EnvironmentConfig;
    const reply = await this.shop.hashQRcode({ albumCode: this.albumCode, productCode });
    this.hasFailed.set(!reply.success);
    if (!reply.success) return;
    const page = DOMAIN + localizedUrl(getStaticPagesUrls().UPLOAD_FOTO);
    const address = `${page}?id=${encodeURIComponent(reply.encryptedHash)}`;
    const { default: codes } = await import('qrcode');
    const picture = await codes.toDataURL(address, { margin: 0, width: 480 });
    this.code.set({ address, picture });
  }

  /**
   * The time since when photos may have arrived: a day ago, or earlier if nothing was imported since then. In that
   * case, this computer's clock may be ahead of the shop's.
   */
  private async beginning(): Promise<string> {
    const [latest] = (await this.library.days('imported')) ?? [];
    const imported = latest ? Date.parse(latest.date) || 0 : 0;
    return new Date(Math.max(Math.min(Date.now(), imported) - dayMs, 0)).toISOString();
  }

  /** Takes the photos that have arrived. Customers who continue right after sending some don't wait for the next round. */
  async collect(): Promise<void> {
    if (!this.round) return;
    const answer = await this.library.newPhotos(this.since ?? (await this.beginning()));
    if (!this.round) return;
    const photos = answer.photos.filter(
      ({ albumCode, Image }) => albumCode === this.albumCode && !this.arrived().has(Image),
    );
    if (photos.length) {
      this.arrived.update((known) => new Map([...known, ...photos.map((photo) => [photo.Image, photo] as const)]));
      this.take(photos);
    }
    this.since = answer.since;
    this.next();
  }

  private next(): void {
    clearTimeout(this.round);
    this.round = setTimeout(() => void this.collect(), askEveryMs);
  }
}
