import { isPlaced } from '../orders/tables';
import { optionColumns, type Options } from '../prices/options';

export const cartTables = `
  create table if not exists cartLines (
    id integer primary key autoincrement,
    userId integer not null references users on delete cascade,
    productCode text not null,
    albumCode text not null,
    quantity integer not null,
    ${optionColumns},
    isOptimize text not null default 'Yes'
  );
  create index if not exists cartLinesOfUser on cartLines (userId);`;

/**
 * Condition for lines that are shown in the cart. The lines of a placed order leave it, and return if its payment
 * fails.
 */
export const isInCart = `id not in (
  select cartId from orderLines join orders on orderId = orders.id where ${isPlaced})`;

export interface CartLine extends Options {
  readonly id: number;
  readonly userId: number;
  readonly productCode: string;
  /** Code of the project, or the `productCode` for a product without a design. */
  readonly albumCode: string;
  readonly quantity: number;
  readonly isOptimize: string;
}
