import { fileURLToPath } from 'node:url';
import type { DataFiles } from '../storage/files';

const here = fileURLToPath(new URL('.', import.meta.url));

/** What customers have stored lies under the same names as its addresses. Small copies are made from the photo. */
const customers: readonly [RegExp, string][] = [
  [/^el-(?:normal|medium)\/([^/]+\/[^/]+)$/, 'el-normal/$1'],
  [/^(el-thumbs\/[^/]+\/Thumb\/[^/]+)$/, '$1'],
  [/^el-thumbs\/([^/]+\/[^/]+)$/, 'el-normal/$1'],
  [/^idpages\/(?:[^/]+\/)?(own-[\w-]+?)(?:-content)?\.jpg$/, 'idpages/$1.jpg'],
  [/^(data\/projects\/[^/]+\/projectimages\.json|invoices\/[^/]+)$/, '$1'],
];

/** Where the shop's own pictures lie, below this folder. */
const pictures: readonly [RegExp, string][] = [
  [/^[A-Z]+-[A-Z]{2}\/(preview|icons|web-assets|editor-icons)\/([^/]+)$/, 'pictures/$1/$2'],
  [/^products\/[^/]+\/([^/]+product_preview\.png)$/, 'pictures/images/$1'],
  // What a project can be taken over into is known by its photograph.
  [/^productCategories\/[^/]+\/([^/]+-1\.jpg)$/, 'pictures/products/$1'],
  [/^productCategories\/[^/]+\/([^/]+)$/, 'pictures/category/$1'],
  [/^(products|productbadge|promotion)\/[^/]+\/([^/]+)$/, 'pictures/$1/$2'],
  [/^(cms-resource|customers)\/([^/]+)$/, 'pictures/$1/$2'],
  [/^(backgrounds|ornaments|fonts)\/([^/]+)$/, 'art/$1/$2'],
  // A design has one picture, whichever of its names is asked for.
  [/^idpages\/(?:[^/]+\/)?([^/]+?)(?:-content)?\.jpg$/, 'art/idpages/$1.jpg'],
];

/** The file on disk behind a path of the store; nothing when the store has no such folder. */
export function fileOf(path: string, files: DataFiles): string | undefined {
  const find = (places: readonly [RegExp, string][]) => {
    const place = places.find(([pattern]) => pattern.test(path));
    return place && path.replace(...place);
  };
  // Some systems part folders by the other slash.
  if (path.split(/[\\/]/).includes('..')) return undefined;
  const stored = find(customers);
  if (stored) return files.path(stored);
  const picture = find(pictures);
  return picture && here + picture;
}

/** Nothing at all, as a picture. */
export const emptyPicture = `${here}pictures/preview/transparent.png`;
