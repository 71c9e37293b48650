import { inject, Injectable, Injector, signal } from '@angular/core';
import { Router } from '@angular/router';
import { NgbModal } from '@ng-bootstrap/ng-bootstrap/modal';
import { TranslateService } from '@ngx-translate/core';
import { DataService } from '#web/api/data-service';
import type { OrderLine } from '#web/api/records/orders';
import { UserSessionService } from '#web/api/session/user-session-service';
import { isDiscontinued, themeOf } from '#web/api/stored-projects';
import { ASK } from '#web/core/ask';
import { DOORS, type OpenEditorRequest } from '#web/core/doors';
import { watchPage } from '#web/core/leaving';
import { NameDialog, type NamedProduct, type NameQuestion } from './name-dialog';

/** The project to copy, from the list of projects or from an order. */
export interface CopySource {
  readonly albumCode: string;
  readonly productCode: string;
  readonly productName: string;
  /** Whether `productCode` is the successor of the product that `productName` names. */
  readonly isReplaced?: boolean;
  readonly name: string;
  readonly appVersion: string;
  readonly preview: string;
  readonly themeCode?: string;
  readonly productStatus: string;
  /** Empty where only the product is known. */
  readonly conversionGroup: string;
  /** The line of the order from which the project is copied. */
  readonly line?: OrderLine;
}

export const notAvailable = {
  title: 'web.myproject_product_not_avaialable_title',
  text: 'web.myproject_product_not_available_desc',
  buttons: [{ answer: 'ok', text: 'web.myproject_product_not_available_ok' }],
} as const;

export type CopyWords = Pick<NameQuestion, 'title' | 'label' | 'cancel' | 'ok'>;

/** Minimum width of the window for designing. */
const smallestWidth = 576;

/** Copies a project under a new name, maybe as another product, and opens the copy. The original stays as it is. */
@Injectable({ providedIn: 'root' })
export class ProjectCopies {
  private readonly shop = inject(DataService);
  private readonly customer = inject(UserSessionService);
  private readonly modals = inject(NgbModal);
  private readonly ask = inject(ASK);
  private readonly doors = inject(DOORS);
  private readonly texts = inject(TranslateService);
  private readonly injector = inject(Injector);
  private readonly router = inject(Router);
  /** Code of the project for whose copy the customer will be asked for a name in a moment. */
  readonly preparing = signal('');

  /** Returns what happened to the copy, or `undefined` if none was made. Ignored while another copy is prepared. */
  async copy(source: CopySource, words: CopyWords): Promise<'opened' | 'stored' | undefined> {
    if (isDiscontinued(source.productStatus)) {
      await this.ask(notAvailable);
      return undefined;
    }
    if (innerWidth < smallestWidth) {
      await this.ask({
        title: 'web.myproject_copy_small_screen_popup_tit',
        text: 'web.myproject_copy_small_screen_popup_desc',
        buttons: [{ answer: 'ok', text: 'web.myproject_copy_small_screen_popup_ok' }],
      });
      return undefined;
    }
    if (this.preparing()) return undefined;
    this.preparing.set(source.albumCode);
    const isHere = watchPage(this.router);
    const [{ copyAsProduct }, products] = await Promise.all([
      import('#web/projects/copy-as-product'),
      this.productsFor(source),
    ]).finally(() => this.preparing.set(''));
    if (!isHere()) return undefined;
    let copy: OpenEditorRequest | undefined;
    const isDesigner = this.customer.user()?.isDesigner === 'Yes';
    await openNameDialog(this.modals, {
      ...words,
      name: String(this.texts.instant('web.my_projects_copy_name', { d: source.name })),
      products,
      ...(source.isReplaced && {
        text: 'web.my_projects_copy_successor',
        values: { d: source.productName, e: products[0]!.online_text },
      }),
      idPages: isDesigner ? 'web.copy_id_pages_checkbox_text' : undefined,
      save: async ({ name, productCode, copyIdPages }) => {
        const newCopy = { projectName: name, copyIdPages };
        const { albumCode, problem } = await copyAsProduct(this.injector, source, productCode, newCopy);
        if (!albumCode) return problem;
        const { appVersion, preview, themeCode } = source;
        copy = { albumCode, productCode, appVersion, preview, themeId: themeOf(themeCode) };
        return undefined;
      },
    });
    if (!copy) return undefined;
    return (await this.doors.openEditor(copy)) === 'opened' ? 'opened' : 'stored';
  }

  /** Returns the products for the copy, starting with the current one. */
  private async productsFor(source: CopySource): Promise<readonly NamedProduct[]> {
    const { productCode, productName, isReplaced, conversionGroup } = source;
    const group = await this.shop.getProductsByConversionGroup({
      conversionGroup,
      productCode: conversionGroup ? '' : productCode,
    });
    const codes = group.success ? group.data.split(',').filter((code) => code && code !== productCode) : [];
    const { productsForCopy } = await import('#web/projects/copy-as-product');
    const others = codes.length ? await productsForCopy(this.shop, source, codes) : [];
    const unnamed = isReplaced ? [productCode, ...others] : others;
    const named = unnamed.length > 0 && (await this.shop.getProductInformation({ productCode: unnamed.join(',') }));
    const found = named && named.success ? named.data : [];
    const successor = found.find((product) => product.productCode === productCode);
    const own = successor ?? { productCode, online_text: productName };
    return [own, ...found.filter((product) => product !== successor)];
  }
}

/** Resolves when the dialog is closed. */
export async function openNameDialog(modals: NgbModal, question: NameQuestion): Promise<void> {
  const dialog = modals.open(NameDialog, { centered: true, backdrop: 'static' });
  (dialog.componentInstance as NameDialog).question.set(question);
  await dialog.result.catch(() => undefined);
}
