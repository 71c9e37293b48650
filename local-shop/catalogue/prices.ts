import { countryOf } from '#editions/editions';
import { yes } from '../fields';
import { money, productZone, zoneCountries } from './postage';
import { envelopes, type Paper, papers } from './products/materials';
import type { Product, Steps } from './products/product';
import { say } from './words';

/**
 * A product's prices. The price list has the regular ones in front and the promotion in `promoInfo`; the cart wants the
 * prices to pay in front and the regular ones there. `firstPrice` is the postage within the edition's country.
 */
export function priceRecord(product: Product, language: string, oemCode: string, forCart = false) {
  const regular = priceLists(product, language, oemCode, 1);
  const reduced = product.sale
    ? priceLists(product, language, oemCode, product.tiers ? product.sale : 1, product.sale)
    : null;
  const zone = productZone(product, oemCode);
  const [front, promotion] = forCart && reduced ? [reduced, regular] : [regular, reduced];
  return {
    ...front,
    promoInfo: promotion
      ? {
          ...promotion,
          promoId: 'WINTER',
          featureShortText: say(['bis 31. Januar', 'until 31 January'], language),
        }
      : ([] as const),
    productDetail: { minPage: product.pages[0]!, swfFile: '2.0.0' },
    price_range: yes(product.from ?? true),
    isPackage: yes(product.sets),
    firstPrice: zone.find(({ countryCode }) => countryCode === countryOf(oemCode))!.firstPrice,
    categoryCode: product.category,
    listPriceDate: '2026-11-01',
    material_title: papersOf(product).length > 1 ? say(['Papier', 'Paper'], language) : '',
    shippingGroup: product.parcel,
    handlingGroup: product.handling ?? '',
    zoneCountries: zoneCountries(product.parcel, language),
    productZone: zone,
  };
}

export type CatalogPrices = ReturnType<typeof priceRecord>;

export const papersOf = (product: Product): readonly Paper[] => [
  ...(product.papers ?? []).map(([paper]) => paper),
  ...(Object.keys(product.tiers ?? product.sheets ?? {}) as Paper[]),
];

/** A product's price lists. Prints run their promotion as a share of every step, all others with a price of its own. */
function priceLists(product: Product, language: string, oemCode: string, share: number, sale?: number) {
  const { sets, packs, tiers, more = 0 } = product;
  const base = tiers ? Object.values(tiers)[0]![0]![1] * share : packs ? packs[0]![1] : (sale ?? product.price ?? 0);
  return {
    defaultProductQuantities: (sets ?? [packs?.[0]?.[0] ?? 1]).map((quantity, index) => ({
      quantity,
      price: money(base, oemCode),
      pricePerPage: money(more, oemCode),
      isDefault: yes(!index),
    })),
    paper: paperRows(product, language, oemCode, share),
    cover: (product.covers ?? []).map((cover, index) => ({
      coverCode: cover.code,
      coverName: say(cover.name, language),
      coverDiscription: say(cover.about, language),
      coverPriceString: money(cover.price, oemCode),
      isDefault: yes(!index),
    })),
    cases: (product.cases ?? []).map(([caseCode, price]) => ({ caseCode, casePrice: money(price, oemCode) })),
    envelope: (product.envelopes ?? []).map((code, index) => ({
      envelopesCode: code,
      envelopeName: say(envelopes[code].name, language),
      description: say(envelopes[code].about, language),
      envelopePriceString: money(envelopes[code].price, oemCode),
      isDefault: yes(!index),
    })),
  };
}

/** One row for each paper and each number of copies from which its price changes. */
function paperRows(
  { papers: choices, tiers, packs, sheets }: Product,
  language: string,
  oemCode: string,
  share: number,
) {
  const row = (code: Paper, index: number, from: number, price: number, more: number) => {
    const { name, about, colour, rough, coat } = papers[code];
    return {
      paperCode: code,
      paperName: say(name, language),
      paperDiscription: say(about, language),
      paperType: coat ? 'gloss' : 'matt',
      colorCode: JSON.stringify({ color: colour, baseColor: colour, roughness: rough, metallic: 0, clearCoat: !!coat }),
      paperPrice: money(price, oemCode),
      additionalPrice: money(more, oemCode),
      quantity: from,
      minPage: from,
      isDefault: yes(!index),
    };
  };
  const steps = (table: Partial<Record<Paper, Steps>>, price: (step: number) => [number, number]) =>
    Object.entries(table).flatMap(([code, rows], index) =>
      rows.map(([from, step]) => row(code as Paper, index, from, ...price(step))),
    );
  if (tiers) return steps(tiers, (each) => [0, each * share]);
  if (sheets) return steps(sheets, (surcharge) => [surcharge, 0]);
  if (packs) return packs.map(([from, price]) => row(choices![0]![0], 0, from, price * share, 0));
  return (choices ?? []).map(([code, price, more], index) => row(code, index, 1, price, more));
}
