/*
 * Shows the message after an order, with texts and buttons from a content page. The function
 * messageOf picks the block that holds them, and the component derives the order line and the
 * buttons from it. Without a block, the template falls back to translated texts and there are no
 * buttons from the page. Whether the customer is signed in decides if the number is a link and how
 * buttons to the orders page behave.
 */
import { NgTemplateOutlet } from '@angular/common';
import { ChangeDetectionStrategy, Component, computed, inject, input } from '@angular/core';
import { RouterLink } from '@angular/router';
import { NgbModal } from '@ng-bootstrap/ng-bootstrap/modal';
import { TranslatePipe } from '@ngx-translate/core';
import { BankTransfer } from '#web/account/orders/bank-transfer';
import { viewOrder } from '#web/account/orders/order-detail-dialog';
import type { OrderListEntry } from '#web/api/records/orders';
import { UserSessionService } from '#web/api/session/user-session-service';
import { Icon } from '#web/core/controls/icon';
import { localizedUrl, pageRoute } from '#web/core/edition/globals';
import { CtaActions } from '#web/shop/content/cta/actions';
import { ContentService } from '#web/shop/content/pages/content-service';
import type { CmsColour, CmsCta, CmsPage, OneOrMany, RichText } from '#web/shop/content/pages/page';
import { placeBlocks } from '#web/shop/content/pages/page-blocks';
import { Cta } from '#web/shop/content/parts/cta';
import { RichTextView } from '#web/shop/content/parts/rich-text';
import { linkOf } from '#web/shop/content/values/links';
import { hasText, renderRichText } from '#web/shop/content/values/rich-text';

/**
 * The fields of a content block that are read for this message. The block's record is only
 * asserted to have this shape, not checked, so every field is optional and has to be tested before
 * use.
 */
interface Message {
  header_text?: RichText;
  sub_header_text?: RichText;
  paragraph_text?: RichText;
  ctas?: OneOrMany<CmsCta>;
  background_color?: CmsColour;
}

/**
 * Returns the page's first block for the current window size. If the route had to open without the page, it may have
 * been loaded since.
 */
export function messageOf(loaded: CmsPage | null, content: ContentService): Message | undefined {
  // The page handed over by the route wins. The content service is asked only if that is null.
  const page = loaded ?? content.currentPageData();
  // Without a page or a block, the result is undefined, which callers must handle.
  return placeBlocks(page?.page_content, content.viewportDevice(), page?.page_slug ?? '')[0]?.record as
    Message | undefined;
}

/**
 * Confirms an order with the texts of the content page's first block, in which "%d" stands for the order number. Until
 * they are loaded, the program's own texts are shown.
 */
@Component({
  selector: 'app-order-message',
  imports: [BankTransfer, Cta, Icon, NgTemplateOutlet, RichTextView, RouterLink, TranslatePipe],
  template: `
    <span class="done"><lib-icon name="check" /></span>
    @if (message(); as message) {
      @if (hasText(message.header_text)) {
        <app-rich-text class="title h1 d-block" [text]="message.header_text" />
      }
      @if (orderLine(); as line) {
        <p class="h4 fw-normal">
          <app-rich-text [text]="line[0]" />
          <ng-container [ngTemplateOutlet]="number" />
          <app-rich-text [text]="line[1]" />
        </p>
      }
      @if (hasText(message.paragraph_text)) {
        <app-rich-text class="text-secondary d-block" [text]="message.paragraph_text" />
      }
    } @else {
      <h1>{{ 'web.rating_modal_thankyou_tit' | translate }}</h1>
      @if (orderNo()) {
        <p class="h4 fw-normal">
          {{ 'web.cancel_order_form_order_no' | translate }} <ng-container [ngTemplateOutlet]="number" />
        </p>
      }
    }
    @if (order(); as order) {
      <app-bank-transfer class="d-block mt-4" [order]="order" />
    }
    @if (ctas().length) {
      <div class="d-flex flex-wrap justify-content-center gap-2 mt-4">
        @for (cta of ctas(); track cta) {
          @let look = $first ? 'btn btn-primary btn-lg' : 'btn btn-light btn-lg';
          @if (leadsToOrders(cta) && !customer.isSignedIn()) {
            <button type="button" [class]="look" (click)="view()">{{ cta.text }}</button>
          } @else {
            <app-cta [cta]="cta" [btnClass]="look" />
          }
        }
      </div>
    }
    <ng-template #number>
      @if (customer.isSignedIn()) {
        <a class="num" [routerLink]="ordersRoute">{{ orderNo() }}</a>
      } @else {
        <b class="num">{{ orderNo() }}</b>
      }
    </ng-template>
  `,
  styles: `
    :host {
      display: block;
      max-width: 36rem;
      margin-inline: auto;
      padding: clamp(1.25rem, 16vh - 4.5rem, 6rem) 1.25rem;
      text-align: center;
    }
    .done {
      display: grid;
      place-items: center;
      width: 3rem;
      height: 3rem;
      margin: 0 auto 1.5rem;
      border-radius: 50%;
      background: var(--ok);
      color: #fff;
      font-size: 1.5rem;
    }
    p app-rich-text {
      display: inline;
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class OrderMessage {
  /**
   * Null is allowed and means that the route opened without its page.
   */
  readonly page = input.required<CmsPage | null>();
  /**
   * Required, but it may be empty. The order line is then left out if its text has a place for the
   * number.
   */
  readonly orderNo = input.required<string>();
  /**
   * Without an order, as on the rating page, there are no bank transfer details, and guests don't
   * get the buttons that lead to the orders page.
   */
  readonly order = input<OrderListEntry>();
  private readonly modals = inject(NgbModal);
  private readonly content = inject(ContentService);
  private readonly actions = inject(CtaActions);
  protected readonly customer = inject(UserSessionService);
  /**
   * Templates reach only members of the class, so the imported function needs a field.
   */
  protected readonly hasText = hasText;
  /**
   * Serves both as the target of the linked number and as the route by which buttons to the orders
   * page are recognised.
   */
  protected readonly ordersRoute = pageRoute('ORDERS_PREVIEW');

  protected readonly message = computed(() => messageOf(this.page(), this.content));
  /** Guests have no orders page. Buttons that lead there show this order instead. */
  protected readonly ctas = computed(() =>
    this.actions
      .shown(this.message()?.ctas)
      .filter((cta) => this.customer.isSignedIn() || !this.leadsToOrders(cta) || this.order()),
  );
  /** The text before and after the order number. */
  protected readonly orderLine = computed(() => {
    // The text is split around the number because the template puts a link or bold element between
    // the halves. "<p>Order %d is placed.</p>" becomes "Order " and " is placed.".
    const text = this.message()?.sub_header_text;
    if (!hasText(text)) return null;
    // The paragraph tags have to go, as both halves are shown inline within one paragraph. Only
    // the first "%d" is replaced by the number: further ones are joined back into the second half
    // as they were. A text without "%d" ends up whole in the first half, followed by the number.
    const [before = '', ...after] = renderRichText(text)
      .replace(/<\/?p>/g, '')
      .split('%d');
    // A link may lead here without an order.
    return after.length && !this.orderNo() ? null : ([before, after.join('%d')] as const);
  });

  protected leadsToOrders({ link }: CmsCta): boolean {
    // A link may have no target, or one without a route, so both are ruled out before comparing.
    const target = linkOf(link);
    // The own route is localized first, because the comparison is exact.
    return !!target && 'route' in target && target.route === localizedUrl(this.ordersRoute);
  }

  protected view(): void {
    // The order exists here: the button is shown only to customers who aren't signed in, and for
    // them ctas drops links to the orders page when there is no order.
    void viewOrder(this.modals, this.order()!);
  }
}
