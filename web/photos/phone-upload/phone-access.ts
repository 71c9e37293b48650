import { Location } from '@angular/common';
import { computed, inject, Injectable, signal } from '@angular/core';
import { ActivatedRoute, Router } from '@angular/router';
import { DataService } from '#web/api/data-service';
import { problemOf } from '#web/api/reply';
import { UserSessionService } from '#web/api/session/user-session-service';
import { DOORS } from '#web/core/doors';
import type { ProductInfo } from '#web/document/context';
import { readProduct } from '#web/document/read-product';
import type { UploadTarget } from '../upload/upload-service';

/** What the code of the photo picker allows this phone: to upload to one album in the customer's name. */
@Injectable()
export class PhoneAccess {
  private readonly shop = inject(DataService);
  private readonly customer = inject(UserSessionService);
  private readonly doors = inject(DOORS, { optional: true });
  private readonly route = inject(ActivatedRoute);
  private readonly router = inject(Router);
  private readonly link = this.takeLink();
  /** Photos that belong to no project of the customer's stay together. */
  private readonly ownAlbum = crypto.randomUUID();
  private readonly target = signal<UploadTarget | undefined>(undefined);
  /** Where the link lets this phone upload to. */
  readonly albumCode = computed(() => this.target()?.albumCode);
  /** Why photos can't be uploaded here: a text of the shop, or a key. */
  readonly problem = signal<{ readonly text: string; readonly mayPass: boolean } | undefined>(undefined);
  /** Photos can be chosen. Without a code they are the customer's own upload. */
  readonly isOpen = computed(() => !this.link || !!this.target());

  constructor() {
    void this.open();
  }

  async open(): Promise<void> {
    this.problem.set(undefined);
    if (this.link === '') return void this.signIn();
    if (!this.link) return;
    const reply = await this.shop.decryptQRcode({ hash: this.link });
    if (!reply.success) {
      return this.problem.set({ text: problemOf(reply), mayPass: reply.reason !== 'refused' });
    }
    const { auth: token, albumCode } = reply.data;
    this.target.set({ token, albumCode: isCode(albumCode) ? albumCode : this.ownAlbum });
  }

  /** Where photos go that are chosen now; nothing when nobody may upload them. */
  async uploadTarget(): Promise<UploadTarget | undefined> {
    const target = this.target();
    if (target) return target;
    // A link without its code was meant for a customer; without any link, a guest may upload as well.
    const isAllowed =
      this.customer.user() ?? (this.link === '' ? await this.signIn() : (await this.customer.ensureSession()).success);
    return isAllowed ? { albumCode: this.ownAlbum, product: await this.product() } : undefined;
  }

  /** What the photos are meant for, where the address says so: they are sent as large as it prints them. */
  private async product(): Promise<ProductInfo | undefined> {
    const productCode = this.route.snapshot.queryParamMap.get('product');
    const reply = productCode ? await this.shop.getEditorProductDetail({ productCode }) : undefined;
    return reply?.success && reply.data[0] ? readProduct(reply.data[0]) : undefined;
  }

  private async signIn(): Promise<boolean> {
    if (this.customer.user()) return true;
    const outcome = await this.doors?.signIn({ reason: 'photos' });
    return !!outcome && outcome !== 'closed';
  }

  /**
   * Takes the link out of the address, where it is seen and copied: whoever has it may upload. The page finds it again
   * when the phone loads it anew, as phones do with pages in the background.
   */
  private takeLink(): string | null {
    const inAddress = this.route.snapshot.queryParamMap.get('id');
    if (!inAddress) {
      const { phoneLink } = (inject(Location).getState() ?? {}) as { phoneLink?: string };
      return phoneLink ?? inAddress;
    }
    void this.router.navigate([], { relativeTo: this.route, replaceUrl: true, state: { phoneLink: inAddress } });
    return inAddress;
  }
}

/** The shop writes "null" where a link names no album. */
const isCode = (albumCode: unknown): boolean => !!albumCode && albumCode !== 'null';
