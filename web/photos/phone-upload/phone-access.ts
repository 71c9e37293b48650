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

/** What the QR code of the photo picker permits this phone: to upload to one album on behalf of the customer. */
@Injectable()
export class PhoneAccess {
  private readonly shop = inject(DataService);
  private readonly customer = inject(UserSessionService);
  private readonly doors = inject(DOORS, { optional: true });
  private readonly route = inject(ActivatedRoute);
  private readonly router = inject(Router);
  private readonly link = this.takeLink();
  /** Photos that don't belong to a project are kept together under this code. */
  private readonly ownAlbum = crypto.randomUUID();
  private readonly target = signal<UploadTarget | undefined>(undefined);
  /** Code of the album to which the link lets this phone upload. */
  readonly albumCode = computed(() => this.target()?.albumCode);
  /** Why photos can't be uploaded here: a text from the shop, or a text key. */
  readonly problem = signal<{ readonly text: string; readonly mayPass: boolean } | undefined>(undefined);
  /** Whether photos can be chosen. Without a link, the customer uploads to their own library. */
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

  /** Returns where newly chosen photos go, or undefined if uploading isn't permitted. */
  async uploadTarget(): Promise<UploadTarget | undefined> {
    const target = this.target();
    if (target) return target;
    // A link that lacks its code was meant for a customer, who has to sign in. Without any link, guests can upload as
    // well.
    const isAllowed =
      this.customer.user() ?? (this.link === '' ? await this.signIn() : (await this.customer.ensureSession()).success);
    return isAllowed ? { albumCode: this.ownAlbum, product: await this.product() } : undefined;
  }

  /**
   * Returns the product that the photos are for, if the address names one. Photos are uploaded as large as the product
   * prints them.
   */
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
   * Removes the link's code from the address, where others could see or copy it: everybody who has it can upload. The
   * code stays in the history entry, because phones reload pages that were in the background.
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

/** The shop sends "null" if a link names no album. */
const isCode = (albumCode: unknown): boolean => !!albumCode && albumCode !== 'null';
