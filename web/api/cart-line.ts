import type { EditorCartItem } from './records/cart';

/** A line for `addToCart`. Defaults to one copy with the product's default options. The shop looks up the prices. */
export const cartLineOf = (
  line: Pick<EditorCartItem, 'productCode' | 'albumCode'> & Partial<EditorCartItem>,
): EditorCartItem => ({
  quantity: 1,
  projectPrice: 0,
  coverCode: '',
  coverPrice: 0,
  total: 0,
  paperCode: '',
  paperPrice: 0,
  caseCode: '',
  casePrice: 0,
  envelopesCode: '',
  envelopesPrice: 0,
  totalImages: 0,
  totalPrints: 0,
  ...line,
});
