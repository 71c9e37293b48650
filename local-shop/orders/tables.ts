import { optionColumns, type Options } from '../prices/options';

/**
 * Amounts are in whole cents. Order numbers are ids. They start at a high number, so that the first order doesn't look
 * like the first.
 */
export const orderTables = `
  create table if not exists orders (
    id integer primary key autoincrement,
    userId integer not null references users on delete cascade,
    oemCode text not null,
    language text not null,
    currency text not null,
    status text not null check (status in ('open', 'paid', 'postpayment', 'Unpaid')),
    stage text not null default 'INP',
    paymentMethod text not null default '',
    transactionId text not null default '',
    toPay integer not null,
    products integer not null,
    shipping integer not null,
    handling integer not null,
    discount integer not null,
    tax integer not null,
    couponCode text not null default '',
    shippingType text not null default '',
    country text not null,
    shippingAddress text not null,
    billingAddress text not null,
    pickupShop text not null default '',
    trackingNumber text not null default '',
    placed text not null
  );
  insert into sqlite_sequence (name, seq)
    select 'orders', 2026100 where not exists (select 1 from sqlite_sequence where name = 'orders');
  create index if not exists ordersOfUser on orders (userId);

  create table if not exists orderLines (
    id integer primary key autoincrement,
    orderId integer not null references orders on delete cascade,
    cartId integer not null,
    productCode text not null,
    albumCode text not null,
    projectName text not null,
    appVersion text not null,
    quantity integer not null,
    price integer not null,
    pageCount integer not null,
    document text not null default '',
    totalImages integer not null,
    totalPrints integer not null,
    ${optionColumns},
    isOptimize text not null
  );
  create index if not exists orderLinesOfOrder on orderLines (orderId);
  create index if not exists orderLinesOfProject on orderLines (albumCode);`;

/** Condition for orders that the customer has completed, even if their money is still on its way. */
export const isPlaced = `(status != 'open' or cast(orders.id as text) in (
  select reference from payments where state = 'pending'))`;

/** "open": the customer hasn't chosen a payment method yet. "Unpaid": the customer pays at pickup. */
export type OrderStatus = 'open' | 'paid' | 'postpayment' | 'Unpaid';

export interface Order {
  readonly id: number;
  readonly userId: number;
  readonly oemCode: string;
  readonly language: string;
  readonly currency: string;
  readonly status: OrderStatus;
  /** INP in preparation, IP in production, SH shipped, CANCELLED. */
  readonly stage: string;
  readonly paymentMethod: string;
  readonly transactionId: string;
  readonly toPay: number;
  readonly products: number;
  readonly shipping: number;
  readonly handling: number;
  readonly discount: number;
  readonly tax: number;
  readonly couponCode: string;
  readonly shippingType: string;
  readonly country: string;
  /** JSON of an `OrderAddress`. */
  readonly shippingAddress: string;
  readonly billingAddress: string;
  /** Number of the pickup shop. */
  readonly pickupShop: string;
  readonly trackingNumber: string;
  readonly placed: string;
}

export interface OrderLine extends Options {
  readonly id: number;
  readonly orderId: number;
  /** Id of the cart line from which this line was created. */
  readonly cartId: number;
  readonly productCode: string;
  readonly albumCode: string;
  readonly projectName: string;
  readonly appVersion: string;
  readonly quantity: number;
  readonly price: number;
  readonly pageCount: number;
  /** The project's document at the time of the order. This version is printed. */
  readonly document: string;
  readonly totalImages: number;
  readonly totalPrints: number;
  readonly isOptimize: string;
}
