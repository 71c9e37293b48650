/*
 * Assembles products, photo records, page objects and projects from fixed values, so that a spec
 * states only what matters to it. Raw product fields run through `readProduct`, and the resulting
 * product then decides the kind and size of each page. Pages and their objects get random ids, and
 * the `changes` of a builder are spread last, so they win over its defaults.
 */
import type { ProductInfo, ProjectContext } from './context';
import type { PhotoRecord } from './photo-record';
import { coverSize, hasCover, pageSize, spreadSize } from './product-rules';
import { productKind } from './product-traits';
import type { Background, Page, PageObject, Photo, Project, Text } from './project';
import { readProduct } from './read-product';

/** Small projects for tests that work on documents. */

const cover = {
  coverCode: 'HARD',
  coverType: 'hardcover',
  isDefault: 'Yes',
  coverwidth: '21.5',
  coverheight: '22',
  coverbleed: '1.5',
  jointSetArea: '0.8',
  spineThickness: [
    { minPage: 24, maxPage: 60, spineWidth: 0.9 },
    { minPage: 61, maxPage: 160, spineWidth: 1.6 },
  ],
};

/**
 * The raw sizes are strings such as '21', but `changes` are applied after reading and need the
 * form of a finished ProductInfo. Nothing is derived again from a value replaced there.
 */
export const testProduct = (preview: string, changes: Partial<ProductInfo> = {}): ProductInfo => ({
  ...readProduct({
    id: '7',
    productCode: 'TEST',
    preview,
    Width: '21',
    Height: '21',
    Bleed: '0.3',
    MinPage: 24,
    MaxPage: 160,
    PageRange: '24,26,28,36',
    DPI: '150',
    LDPI: '100',
    HDPI: '300',
    coverDetails: [cover],
  }),
  ...changes,
});

export const testPhoto = (Image: string, changes: Partial<PhotoRecord> = {}): PhotoRecord => ({
  Image,
  ID: '1',
  albumCode: 'ALBUM',
  imageName: 'Strand & Meer.jpg',
  width: 3000,
  height: 2000,
  rotation: 0,
  imageDate: '2026-07-01 12:00:00',
  upload: 'done',
  ...changes,
});

/** A context that has every photo whose name begins with "PHOTO". */
export const testContext = (preview: string, changes: Partial<ProjectContext> = {}): ProjectContext => ({
  product: testProduct(preview),
  albumCode: 'PROJECT',
  // Each match has the same ID and size, so two photos from here differ only in `Image`.
  photo: (image) => (image.startsWith('PHOTO') ? testPhoto(image) : undefined),
  newText: 'Text',
  ...changes,
});

const placed = { left: 2, top: 3, width: 6, height: 4, angle: 0 };

export const testHolder = (changes: Partial<Photo> = {}): Photo => {
  const elementId = crypto.randomUUID();
  // The name is built before `changes` apply: overriding `elementId` alone leaves the generated id
  // in the name.
  return { ...placed, elementType: 'image', elementId, name: `image${elementId}`, ...changes };
};

export const testText = (text: string, changes: Partial<Text> = {}): Text => {
  const elementId = crypto.randomUUID();
  const look = { fontFamily: 'Roboto', fontSize: 14, fill: '#000000' };
  return { ...placed, ...look, elementType: 'text', elementId, name: `text-${elementId}`, text, ...changes };
};

/**
 * Covers the whole page by default. For one half, `changes` must replace the box, `isSpread` and
 * the name together, since none follows from the others here.
 */
export const testBackground = (page: Page, changes: Partial<Background> = {}): Background => ({
  elementType: 'background',
  elementId: crypto.randomUUID(),
  name: 'spread-background',
  isSpread: true,
  left: 0,
  top: 0,
  width: page.width,
  height: page.height,
  angle: 0,
  owner: 'admin',
  ...changes,
});

/** A page of the product with the given objects. Index 0 is the cover if the product has one. */
export function testPage(product: ProductInfo, index: number, objects: readonly PageObject[] = []): Page {
  const isCover = index === 0 && hasCover(product.preview);
  const isBook = productKind(product.preview) === 'BOOK';
  // A product that isn't a book uses `pageSize` even at index 0. A book's cover is measured for
  // 24, the MinPage above, which lies in the first spine range.
  const size = !isBook ? pageSize(product) : isCover ? coverSize(product.covers[0]!, 24) : spreadSize(product);
  return { id: crypto.randomUUID(), kind: isCover ? 'cover' : isBook ? 'spread' : 'page', ...size, objects };
}

/** A project with the given objects on each of its pages, starting with the cover. */
export const testProject = (product: ProductInfo, ...pages: readonly (readonly PageObject[])[]): Project => ({
  pages: pages.map((objects, index) => testPage(product, index, objects)),
  photos: [],
  orientation: 'square',
});
