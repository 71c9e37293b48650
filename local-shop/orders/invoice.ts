/*
 * Answers a customer's request for an invoice by drawing the saved order as a one-page PDF,
 * storing it among the shop's files and replying with its address. The handler loads the order and
 * checks that it may have an invoice. `invoice` then turns it into positioned texts, which `pdf`
 * puts on the page. All amounts are the cents saved with the order, so later price changes don't
 * alter them.
 */
import { DateFormat, localeOf } from '#editions/dates';
import { linesOfPlace } from '#editions/post';
import type { Area, Shop } from '../area';
import { say } from '../catalogue/words';
import { Refusal } from '../fields';
import { writtenPrice } from '../prices/local-price';
import { customerFolders } from '../projects/folders';
import type { OrderAddress } from './address';
import { hasInvoice, linesOf, nameOf } from './orders';
import { pdf, type PrintedText } from './pdf';
import type { Order } from './tables';

export const invoices: Area = {
  'order/printinvoice': {
    token: 'user',
    async handle({ data, user, language }, shop) {
      const order = shop.database.owned<Order>(user, 'orders', { id: data.count('orderNumber') });
      if (!hasInvoice(order)) throw new Refusal('invoiceNotYet');
      // Each request creates a new file name, so that an old address never shows a newer invoice.
      const file = `${customerFolders.invoices}/${crypto.randomUUID()}.pdf`;
      await shop.files.write(file, invoice(shop, order, language));
      return { invoicePdfUrl: `${shop.url}/store/${file}` };
    },
  },
};

function invoice(shop: Shop, order: Order, language: string): Buffer {
  const price = (cents: number) => writtenPrice(cents / 100, order.oemCode);
  const address = JSON.parse(order.billingAddress) as OrderAddress;
  // Empty parts are dropped before positions are given out, so a missing company leaves no gap:
  // the remaining texts stand at 110, 124, 138 and so on.
  const texts: PrintedText[] = [
    `${address.firstName} ${address.lastName}`.trim(),
    address.company,
    ...linesOfPlace(address, address.countryCode),
    address.countryName,
  ]
    .filter(Boolean)
    .map((text, index) => ({ text, x: 56, y: 110 + index * 14 }));

  const date = new DateFormat(localeOf(language, order.oemCode), { dateStyle: 'long' });
  const title = `${say(['Rechnung', 'Invoice'], language)} ${order.id}`;
  texts.push(
    { text: title, x: 56, y: 240, size: 18, isBold: true },
    { text: date.format(new Date(order.placed)), x: 56, y: 260 },
  );
  // `row` moves this shared position down by 18 after each call, so calls must stay in printed
  // order. Two lines of goods stand at 300 and 318, and the extra 8 puts the postage at 344.
  let y = 300;
  const row = (text: string, amount: string, isBold = false) => {
    texts.push({ text, x: 56, y, isBold }, { text: amount, x: 539, y, isBold, isRight: true });
    y += 18;
  };
  // For print orders, this is the number of single prints. Every other product counts as one.
  for (const line of linesOf(shop, order)) {
    const count = line.quantity * Math.max(1, line.totalPrints);
    // A project without a title has the name of its product, which should appear only once.
    const names = new Set([nameOf(line, language), line.projectName]);
    // The saved price already covers the whole quantity, so it isn't multiplied by the count.
    row(`${count} × ${[...names].join('  ')}`, price(line.price));
  }
  y += 8;
  row(say(['Versand', 'Postage'], language), price(order.shipping));
  if (order.handling) row(say(['Verpackung', 'Packing'], language), price(order.handling));
  if (order.discount) row(say(['Nachlass', 'Discount'], language), price(-order.discount));
  row(say(['Gesamtbetrag', 'Total'], language), price(order.toPay), true);
  // The tax is contained in the total, so it follows it and isn't added.
  row(say(['darin Mehrwertsteuer', 'VAT included'], language), price(order.tax));
  return pdf(texts);
}
