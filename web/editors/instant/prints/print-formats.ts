import { computed, inject, Injectable, linkedSignal, signal } from '@angular/core';
import { retryWhenBack } from '#web/api/mend-when-back';
import { withCurrent } from '#web/core/with-own';
import { printCount } from '#web/document/changes';
import type { ProductInfo, ProjectContext } from '#web/document/context';
import { packageState, printsOf } from '#web/document/prints/prints';
import { ProjectSession } from '#web/editors/shared/project-session';

/** A print format of the project, with its product. */
export interface PrintFormat {
  readonly projectId: string;
  readonly productCode: string;
  readonly paper?: string;
  readonly product: ProductInfo;
}

export interface OfferedFormat {
  readonly productCode: string;
  readonly name: string;
  /** Heading under which the format is offered. */
  readonly group: string;
}

const isSameFormat = (one: OfferedFormat, other: OfferedFormat) => one.productCode === other.productCode;

/** The print formats of the open project. One format is visible at a time. */
@Injectable()
export class PrintFormats {
  private readonly session = inject(ProjectSession);
  /** The known products by product code. Products that are no longer sold are missing. */
  private readonly products = signal<ReadonlyMap<string, ProductInfo>>(new Map());
  readonly all = computed((): readonly PrintFormat[] =>
    (this.session.editor.project().packageIds ?? []).flatMap((format) => {
      const product = this.products().get(format.productCode);
      return product ? { ...format, product } : [];
    }),
  );
  /** Product code of the visible format. Follows the open page, so that undo shows the format that it changed. */
  private readonly chosen = linkedSignal<string | undefined, string>({
    source: () => this.session.editor.page()?.productCode,
    computation: (code, previous) => code ?? previous?.value ?? '',
  });
  readonly shown = computed(() => this.all().find(({ productCode }) => productCode === this.chosen()) ?? this.all()[0]);
  /** The prints in the visible format. */
  readonly prints = computed(() => {
    const format = this.shown();
    return format ? printsOf(this.session.editor.project(), format) : [];
  });
  readonly count = computed(() => printCount({ pages: this.prints() }));
  /** Whether the number of prints in the visible format can be ordered. */
  readonly package = computed(() => {
    const format = this.shown();
    return format && packageState(this.count(), format.product);
  });

  private readonly sold = signal<readonly OfferedFormat[]>([]);
  /** All print formats that the shop offers, plus those already in the project. */
  readonly offered = computed(() =>
    this.all().reduce(
      (offered, { productCode, product: { shortName } }) =>
        withCurrent(offered, { productCode, name: shortName, group: '' }, isSameFormat),
      this.sold(),
    ),
  );

  private lacksOffered = false;

  constructor() {
    retryWhenBack(
      () => this.lacksOffered,
      () => this.loadOffered(),
    );
  }

  async loadOffered(): Promise<void> {
    const reply = await this.session.shop.getAlternateProducts({ productCode: '', preview: 'PRINT' });
    this.lacksOffered = !reply.success;
    if (reply.success)
      this.sold.set(
        reply.data.map((each) => ({
          productCode: each.oemProductCode,
          name: each.online_title,
          group: each.onlineTitle,
        })),
      );
  }

  show(productCode: string): void {
    const { editor } = this.session;
    const [first] = editor.project().pages.filter((page) => page.productCode === productCode);
    editor.pageId.set(first?.id ?? '');
    this.chosen.set(productCode);
  }

  know(...products: readonly ProductInfo[]): void {
    this.products.update((known) => new Map([...known, ...products.map((each) => [each.productCode, each] as const)]));
  }

  known(productCode: string): ProductInfo | undefined {
    return this.products().get(productCode);
  }

  contextOf({ projectId, productCode }: Pick<PrintFormat, 'projectId' | 'productCode'>): ProjectContext | undefined {
    const product = this.known(productCode);
    return product && { ...this.session.context(), product, albumCode: projectId };
  }
}
