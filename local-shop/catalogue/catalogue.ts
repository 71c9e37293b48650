/*
 * Answers requests about the catalogue's data in the language of the request and, for prices and
 * delivery, for its edition. Product codes are looked up in two ways: `productsIn` skips unknown
 * ones, so that the rest is still answered, while `productOf` throws and so refuses the whole
 * request. Both conversion operations use `convertibleProducts`; one turns its codes into records
 * with `alternative`, the other joins them into a text.
 */
import { countryOf } from '#editions/editions';
import type { Area } from '../area';
import { type Fields, Refusal } from '../fields';
import { localPrice } from '../prices/local-price';
import { ownWording } from '../store/texts';
import { categories, type CategoryNode, categoryOf, conversions } from './categories';
import { productsBelow } from './category-files';
import { deliveryTimes, productZone, shippingTypes } from './postage';
import { priceRecord } from './prices';
import type { Product } from './products/product';
import { productNamed, products } from './products/products';
import { availableClients, availableEditors, dateBadges, editorDetails, productDetails, settingsOf } from './records';
import { say } from './words';

/** Finds a product by its code. Refuses unknown codes. */
export function productOf(code: string): Product {
  const product = productNamed(code);
  if (!product) throw new Refusal(`There is no product "${code}".`);
  return product;
}

/** The products that a request names. Unknown codes are left out. */
const productsIn = (data: Fields): [code: string, product: Product][] =>
  data.codes('productCode').flatMap((code) => {
    // The code stays beside the product, because the answers are keyed or labelled with it.
    const product = productNamed(code);
    return product ? [[code, product]] : [];
  });

/** "%d" stands for the last order date. */
const inTime = ['Bis %d bestellt, ist es zum Valentinstag da.', 'Order by %d to have it for Valentine’s Day.'] as const;

/** Products, prices, categories and promotions of the shop. */
export const catalogue: Area = {
  'product/productdetails': {
    token: 'default',
    handle: ({ data, language, oemCode }) => ({
      data: productsIn(data).map(([code, product]) => productDetails(code, product, language, oemCode)),
    }),
  },
  'product/geteditorproductdetail': {
    token: 'default',
    handle: ({ data, language, oemCode }) => ({
      data: productsIn(data).map(([code, product]) => editorDetails(code, product, language, oemCode)),
    }),
  },
  'product/productInformation': {
    token: 'default',
    handle: ({ data, language }) => ({
      data: productsIn(data).map(([productCode, product]) => ({
        productCode,
        isRenderable: product.plain ? 'No' : 'Yes',
        ProductCat: product.category,
        ProductCatSubLabelText: say(product.short, language),
        online_text: say(product.name, language),
        preview: product.kind,
        badgeName: '',
        ...dateBadges(product, language),
        badgeDescription: product.deadline ? say(inTime, language) : '',
        calculateFromDate: '',
      })),
    }),
  },
  'product/getsetting': {
    token: 'default',
    // The settings are JSON text inside the JSON answer, so the receiver has to parse them a
    // second time.
    handle: ({ data }) => ({ data: [{ settings: JSON.stringify(settingsOf(productOf(data.filled('productCode')))) }] }),
  },
  'product/attributes': {
    token: 'default',
    handle: ({ data, language }) => ({
      data: Object.fromEntries(
        Object.keys(data.raw).flatMap((code) => {
          // This request carries the product codes as the names of its fields, not as values of
          // `productCode`.
          const product = productNamed(code);
          return product ? [[code, { online_text: say(product.name, language) }]] : [];
        }),
      ),
    }),
  },
  'product/availableeditors': {
    token: 'default',
    handle({ data }, shop) {
      const product = productOf(data.filled('productCode'));
      const editors = availableEditors(product);
      return {
        data: {
          baseUrl: shop.url,
          availableEditors: editors,
          totalTrue: Object.values(editors).filter(Boolean).length,
          Preview: product.kind,
        },
      };
    },
  },
  'product/clientsavailability': {
    token: 'default',
    handle: ({ data }) => ({
      data: Object.fromEntries(productsIn(data).map(([code, product]) => [code, availableClients(product)])),
    }),
  },

  'product/pricelist': {
    token: 'default',
    handle({ list, language, oemCode }) {
      if (!list.length) throw new Refusal('The list of products is empty.');
      // The code becomes the key of the result, so a product listed twice, with 24 and then 32
      // pages, keeps only the price record for 32. One unknown code refuses the whole list.
      const entries = list.map((line) => {
        const code = line.filled('productCode');
        return [code, priceRecord(productOf(code), language, oemCode, { pages: line.count('pageCount', 0) })];
      });
      return { data: { productInfo: Object.fromEntries(entries) } };
    },
  },
  'cart/productinfomultiple': {
    token: 'default',
    handle({ data, language, oemCode }) {
      // Page counts belong to product codes by position: "24,32" gives 24 to the first code and 32
      // to the second. A missing text becomes a list with a single 0, and codes beyond the end of
      // the list get undefined.
      const counts = data.text('pageCount', '').split(',').map(Number);
      // A list with one entry per cart line, because a product can occur several times.
      const productInfo = data.codes('productCode').map((code, index) => ({
        [code]: priceRecord(productOf(code), language, oemCode, { forCart: true, pages: counts[index] }),
      }));
      return { data: { productInfo } };
    },
  },
  'product/shippinginfo': {
    token: 'default',
    handle({ data, oemCode }) {
      const product = productOf(data.filled('productCode'));
      const country = countryOf(oemCode);
      const types = shippingTypes(product.parcel);
      const times = deliveryTimes(product, country);
      // The answer looks up `firstPrice` in these zones without a check, so there must be a zone
      // in the edition's country for each of the `types`. `times` must cover the same types.
      const zones = productZone(product, oemCode).filter(({ countryCode }) => countryCode === country);
      return {
        data: types.map((shippingType) => ({
          shippingType,
          firstPrice: Number(zones.find((zone) => zone.shippingType === shippingType)!.firstPrice),
          deliveryDays: times[shippingType]![0]!.deliveryDays,
          shippingDaysOffset: product.days,
        })),
        shippingTypes: types,
        shippingType: 'MAIL',
      };
    },
  },

  'product/getaltproduct': {
    token: 'default',
    handle({ data, language }) {
      const isPrint = data.text('preview', '') === 'PRINT';
      return { data: convertibleProducts(data, isPrint).map((code) => alternative(code, language)) };
    },
  },
  'product/getproductsbyconversiongroup': {
    token: 'user',
    handle: ({ data }) => ({ data: convertibleProducts(data, false).join(',') }),
  },
  'admin/product/getsubcategories': {
    token: 'default',
    handle({ data }) {
      // A request without a category gets the subcategories of PRINT. Only top-level categories
      // are searched, so the code of a subcategory is refused.
      const category = categories.find(({ code }) => code === data.text('categoryCode', 'PRINT'));
      if (!category) throw new Refusal('There is no such category.');
      // Calls itself for the nodes below. `productsBelow` gets the code of the top category at
      // each depth, together with the node itself. A node without children gets an empty list.
      const node = (each: CategoryNode): Record<string, unknown> => ({
        code: each.code,
        categoryProduct: productsBelow(category.code, each).join(','),
        subcategories: each.nodes?.map(node) ?? [],
      });
      return { data: [{ subcategories: category.nodes?.map(node) ?? [] }] };
    },
  },
  'category/getContentCategories': {
    token: 'default',
    handle: ({ language }) => ({
      data: categories.map(({ code, name, url }) => ({ code, name: say(name, language), url: say(url, language) })),
    }),
  },

  'promotion/weblist': {
    token: 'default',
    // The filter runs before the numbering, so `sequence` counts 1, 2, 3 without gaps for the
    // products left out. A sale price of 0 counts as no promotion.
    handle: ({ oemCode, language }) => ({
      data: Object.entries(products)
        // The promotion on prints is a percentage, for which no single price can be shown.
        .filter(([, product]) => product.sale && !product.tiers)
        .map(([code, product], index) => ({
          displayInWeb: 'Yes',
          sequence: String(index + 1),
          oemCode,
          productPromoImage: `${code}-1.jpg`,
          promoBadgeImage: 'promo_badge.svg',
          Title: say(product.name, language),
          promoProductUrl: `${say(categoryOf(product.category).url, language)}?product=${code}`,
          promoProductTitle: say(product.name, language),
          featureShortText: say(['bis 31. Januar', 'until 31 January'], language),
          basePrice: localPrice(product.price ?? 0, oemCode),
          promoPrice: localPrice(product.sale ?? 0, oemCode),
          price_range: 'Yes',
        })),
    }),
  },
  'translation/values': {
    token: 'default',
    handle({ data, language }) {
      const { web } = ownWording(language);
      // A key is looked up without its leading "web." but returned as it was sent: "web.cart"
      // reads the entry "cart". If there is no entry, the key itself serves as the translation.
      return {
        data: data.texts('keys').map((key) => ({ key, translation: web?.[key.replace(/^web\./, '')] ?? key })),
      };
    },
  },
};

/** The products to which a project can be converted, including its own product. */
function convertibleProducts(data: Fields, isPrint: boolean): string[] {
  const code = data.text('productCode', '');
  const group = data.text('conversionGroup', '');
  // A request for prints without a product code gets the products of PRINTS that have the editor
  // I. Otherwise the named group wins, and if there is no such group, the first one that contains
  // the code is used.
  const codes =
    isPrint && !code
      ? conversions.PRINTS?.filter((each) => products[each]!.editors.includes('I'))
      : (conversions[group] ?? Object.values(conversions).find((each) => each.includes(code)));
  // A product that is no longer made stays only if it is the requested one: with A and B both
  // gone, a request for A keeps A and drops B. If no group was found, the list is empty. Each code
  // in `conversions` must exist in `products`, or this throws.
  return [...(codes ?? [])].filter((each) => !products[each]!.gone || each === code);
}

/**
 * Expects a code that `products` has, as those from `convertibleProducts` do. An unknown one would
 * throw when its category is read.
 */
function alternative(code: string, language: string) {
  const product = products[code]!;
  return {
    oemProductCode: code,
    onlineTitle: say(categoryOf(product.category).one, language),
    online_title: say(product.short, language),
    online_text: say(product.name, language),
    thumb_image: `${code}-1.jpg`,
  };
}
