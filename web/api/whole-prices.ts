import type { ProductPriceInfo } from './records/price';

export const noPrices: ProductPriceInfo = {
  defaultProductQuantities: [],
  paper: [],
  cover: [],
  cases: [],
  envelope: [],
  promoInfo: [],
  productDetail: { minPage: 0, swfFile: '3.0.0' },
  price_range: 'No',
  isPackage: 'No',
  firstPrice: '0',
  categoryCode: '',
  listPriceDate: '',
  material_title: '',
  shippingGroup: '',
  handlingGroup: '',
  zoneCountries: [],
  productZone: [],
};

/** The shop leaves out the lists of options that a product hasn't got, and the promotion where none is running. */
export const wholePrices = (prices: Partial<ProductPriceInfo>): ProductPriceInfo => ({ ...noPrices, ...prices });
