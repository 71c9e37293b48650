/*
 * Compares the places in which a price is worked out: the price list, the editor, the cart and the
 * local shop that charges it. The shop's answers pass through JSON and the page's readers first,
 * so the page's side works on what it would receive. One test makes sure that there are options to
 * choose from, and the other varies pages, copies and options, with the charged price as the
 * reference.
 */
import { expect, it } from 'vitest';
import { fittingOptions } from '#local-shop/cart/priced-line';
import { priceRecord } from '#local-shop/catalogue/prices';
import { products } from '#local-shop/catalogue/products/products';
import { editorDetails, productDetails } from '#local-shop/catalogue/records';
import { linePrice as chargedPrice } from '#local-shop/prices/line-price';
import { byOption, byOptionKind, optionKinds, productOptions } from '#web/api/options';
import { type ChosenOptions, pricesOf, startingPrices } from '#web/api/price';
import { cartItem } from '#web/api/records/cart';
import { productPriceInfo } from '#web/api/records/price';
import { productDetail, productInformation } from '#web/api/records/product';
import { newProject } from '#web/document/new-project';
import { pricedChoice } from '#web/document/priced-choice';
import { offeredOptions } from '#web/document/product-rules';
import { isSoldByPrint, traitsOf } from '#web/document/product-traits';
import { readProduct } from '#web/document/read-product';
import { testContext } from '#web/document/testing';
import { linePrice } from '#web/shop/cart/model/line-price';
import { choicesOf } from '#web/shop/catalogue/prices/price-choices';

const [language, oemCode] = ['de', 'VLK-DE'];
/** Converts an answer of the shop into what the page receives. */
const sent = (answer: unknown): unknown => JSON.parse(JSON.stringify(answer));

it.each(optionKinds)('the local shop sells a product with several options of the kind "%s"', (kind) => {
  const offers = Object.entries(products).map(([code, plan]) =>
    offeredOptions(readProduct(sent(editorDetails(code, plan, language, oemCode))), kind),
  );
  // One product is enough. Without it, the price test below would never switch between two options
  // of this kind.
  expect(offers.some(({ length }) => length > 1)).toBe(true);
});

it.each(Object.entries(products))('%s has one price in the price list, the editor and the cart', (code, plan) => {
  const detail = productDetail.read(sent(productDetails(code, plan, language, oemCode)));
  const product = readProduct(sent(editorDetails(code, plan, language, oemCode)));
  const { usual, pages: offered, copies: numbers } = choicesOf(detail);
  const blank = newProject(testContext(plan.kind, { product }));

  /** Returns the prices that the page shows for a choice, and the price that is charged. */
  const pricesFor = (pages: number, copies: number, chosen: ChosenOptions) => {
    const listed = productPriceInfo.read(sent(priceRecord(plan, language, oemCode, { pages })));
    const project = { ...blank, ...byOptionKind((kind, code) => chosen[code] ?? blank[kind]) };
    const record = priceRecord(plan, language, oemCode, { forCart: true, pages });
    // Products sold by print have a quantity of 1 and carry their number in `totalPrints`. With
    // photo pages, `pageCount` is one higher than the priced pages: 24 pages give a `pageCount` of
    // 25 and `totalPrints` of 24.
    const item = {
      ...fittingOptions(record, [{ ...byOption('code', () => ''), ...chosen }]),
      quantity: usual.isByPrint ? 1 : copies,
      pageCount: pages + (traitsOf(plan.kind).hasPhotoPages ? 1 : 0),
      totalPrints: pages,
    };
    const line = {
      item: cartItem.read(sent(item)),
      product: productInformation.read({ preview: plan.kind }),
      prices: productPriceInfo.read(sent(record)),
    };
    // The shop's function counts in hundredths of the page's unit, so 1995 becomes 19.95 before
    // the comparison.
    return {
      list: pricesOf(listed, { ...usual, ...chosen, pages, copies }).productPrice,
      editor: pricesOf(listed, pricedChoice(project, { product, copies }, pages)).productPrice,
      cart: linePrice(line).toPay,
      charged: chargedPrice(record, { preview: plan.kind, ...item }) / 100,
    };
  };

  const start = startingPrices(detail.priceDefault, isSoldByPrint(plan.kind)).productPrice;
  expect(pricesFor(usual.pages, usual.copies, {})).toEqual({ list: start, editor: start, cart: start, charged: start });

  const counts = offered.map(({ count }) => count);
  // Each entry after the empty one sets a single option, so the list grows with the sum of the
  // options, not with their product.
  const choices = [
    {},
    ...optionKinds.flatMap((kind) =>
      offeredOptions(product, kind).map(({ code }) => ({ [productOptions[kind].code]: code })),
    ),
  ];
  // Takes the first, middle and last offered page count: of five, those at index 0, 2 and 4. A
  // single count is taken three times.
  for (const pages of [counts[0]!, counts[Math.floor(counts.length / 2)]!, counts.at(-1)!])
    for (const copies of [usual.copies, ...numbers.filter((number) => number > usual.copies)])
      for (const chosen of choices) {
        const { charged, ...told } = pricesFor(pages, copies, chosen);
        // Pages, copies and options stand on both sides, so they can't fail the comparison but
        // appear in its message when a price differs.
        expect({ pages, copies, chosen, ...told }).toEqual({
          ...{ pages, copies, chosen },
          ...{ list: charged, editor: charged, cart: charged },
        });
      }
});
