import { countryOf } from '#editions/editions';
import { yes } from '../fields';
import { money, productZone, zoneCountries } from './postage';
import { envelopes, type Paper, papers } from './products/materials';
import type { Product, Steps } from './products/product';
import { say } from './words';

/**
 * A product's prices. The price list has the regular prices at the top level and the promotion in `promoInfo`. For the
 * cart it is the other way round: the prices to pay are at the top level. `firstPrice` is the standard postage within
 * the edition's country. Without `pages`, the prices are for the minimum page count.
 */
export function priceRecord(
  product: Product,
  language: string,
  oemCode: string,
  { forCart = false, pages = 0 }: { readonly forCart?: boolean; readonly pages?: number } = {},
) {
  const lists = (share: number, sale?: number) => priceLists(product, language, oemCode, pages, share, sale);
  const regular = lists(1);
  const reduced = product.sale ? lists(product.tiers ? product.sale : 1, product.sale) : null;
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
    firstPrice: zone.find(
      ({ countryCode, shippingType }) => countryCode === countryOf(oemCode) && shippingType === 'MAIL',
    )!.firstPrice,
    // Packs use their node in the category tree as their category.
    categoryCode: product.packs ? product.node : product.category,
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

/**
 * Price lists of a product. For prints, the promotion is a share of every price step; all other products have a
 * separate promotion price. The default option is the one without a surcharge, whatever its position.
 */
function priceLists(product: Product, language: string, oemCode: string, pages: number, share: number, sale?: number) {
  const { sets, packs, tiers, longer, more = 0 } = product;
  const base = tiers ? cheapest(tiers) * share : (sale ?? product.price ?? 0);
  const further = longer?.findLast(([from]) => pages >= from)?.[1] ?? more;
  return {
    defaultProductQuantities: (packs ?? (sets ?? [1]).map((count) => [count, base] as const)).map(
      ([quantity, price], index) => ({
        quantity,
        price: money(price, oemCode),
        pricePerPage: money(further, oemCode),
        isDefault: yes(!index),
      }),
    ),
    paper: paperRows(product, language, oemCode, share),
    cover: (product.covers ?? []).map((cover) => ({
      coverCode: cover.code,
      coverName: say(cover.name, language),
      coverDiscription: say(cover.about, language),
      coverPriceString: money(cover.price, oemCode),
      isDefault: yes(!cover.price),
    })),
    cases: (product.cases ?? []).map(([caseCode, price]) => ({ caseCode, casePrice: money(price, oemCode) })),
    envelope: (product.envelopes ?? []).map((code) => ({
      envelopesCode: code,
      envelopeName: say(envelopes[code].name, language),
      description: say(envelopes[code].about, language),
      envelopePriceString: money(envelopes[code].price, oemCode),
      isDefault: yes(!envelopes[code].price),
    })),
  };
}

/** Price of a single copy on the cheapest paper. */
const cheapest = (table: Partial<Record<Paper, Steps>>): number =>
  Math.min(...Object.values(table).map(([first]) => first![1]));

/** One row for each paper and price step. */
function paperRows(
  { papers: choices, tiers, packs, sheets }: Product,
  language: string,
  oemCode: string,
  share: number,
) {
  const row = (code: Paper, isUsual: boolean, from: number, price: number, more: number) => {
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
      isDefault: yes(isUsual),
    };
  };
  const steps = (table: Partial<Record<Paper, Steps>>, price: (step: number) => [number, number]) =>
    Object.entries(table).flatMap(([code, rows]) =>
      rows.map(([from, step]) => row(code as Paper, rows[0]![1] === cheapest(table), from, ...price(step))),
    );
  if (tiers) return steps(tiers, (each) => [0, each * share]);
  if (sheets) return steps(sheets, (surcharge) => [surcharge, 0]);
  const [only] = choices ?? [];
  if (packs && only) return packs.map(([from, price]) => row(only[0], true, from, price * share, 0));
  return (choices ?? []).map(([code, price, more]) => row(code, !price, 1, price, more));
}
