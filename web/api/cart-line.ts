import type { EditorCartItem } from './records/cart';

/** A line for `addToCart`: one copy with the product's own options, unless told otherwise. The shop finds the prices. */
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
