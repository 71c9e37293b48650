import type { CartItem } from '#web/api/records/cart';
import type { ProductPriceInfo, ProductZone } from '#web/api/records/price';
import type { ProductInformation } from '#web/api/records/product';
import type { CartLine } from './cart-line';

const zone: ProductZone = {
  countryCode: 'DE',
  shippingType: 'MAIL',
  productVat: '19',
  shippingVat: '19',
  handlingVat: '19',
  firstPrice: '4.90',
  additionalPrice: '1.00',
  handlingFee: '0',
  additionalHandlingFee: '0',
};

/** Creates a line with a book of 24 pages for 29.90. Extra pages cost 0.60 each, and shipping costs 4.90. */
export function lineOf(
  item: Partial<CartItem> = {},
  prices: Partial<ProductPriceInfo> = {},
  zones: Partial<ProductZone>[] = [{}],
  preview = 'PHOTOBOOK',
): CartLine {
  return {
    item: {
      productCode: 'PB',
      quantity: 1,
      pageCount: 24,
      totalPrints: 1,
      envelopesPrice: 0,
      productStatus: 'Active',
      paperCode: '',
      coverCode: '',
      envelopesCode: '',
      ...item,
    } as CartItem,
    product: { preview } as ProductInformation,
    prices: {
      defaultProductQuantities: [{ quantity: 1, price: '29.90', pricePerPage: '0.60', isDefault: 'Yes' }],
      paper: [],
      cover: [],
      cases: [],
      envelope: [],
      promoInfo: [],
      zoneCountries: [],
      productDetail: { minPage: 24, swfFile: '3.0.0' },
      isPackage: 'No',
      shippingGroup: 'BOOK',
      handlingGroup: '',
      productZone: zones.map((each) => ({ ...zone, ...each })),
      ...prices,
    } as ProductPriceInfo,
  };
}

export const paperRow = (quantity: number, paperPrice: string, additionalPrice = '0', paperCode = 'SILK') => ({
  paperCode,
  paperName: paperCode,
  paperDiscription: '',
  paperType: '',
  colorCode: '',
  paperPrice,
  additionalPrice,
  quantity,
  minPage: quantity,
  isDefault: 'Yes' as const,
});
