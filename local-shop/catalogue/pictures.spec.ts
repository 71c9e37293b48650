import { readdirSync } from 'node:fs';
import { expect, it } from 'vitest';
import { products } from './products/products';

const root = new URL('../store/pictures/', import.meta.url);
const names = readdirSync(root).flatMap((folder) =>
  readdirSync(new URL(folder, root)).map((name) => [folder, name] as const),
);
/**
 * A product's pictures without its code, such as "preview/_bleedline.svg". Skips pictures of products whose code only
 * starts with this one.
 */
const picturesOf = (code: string): ReadonlySet<string> =>
  new Set(
    names.flatMap(([folder, name]) => {
      const rest = name.startsWith(code) ? name.slice(code.length) : '';
      // Only the first photograph is required. Pictures of papers, covers and models don't count, because products
      // differ in them.
      return /^_[a-z]/.test(rest) || (folder === 'products' && rest.startsWith('-1.')) ? `${folder}/${rest}` : [];
    }),
  );

it.each(Object.entries(products))(
  '%s has every picture that the other products of its kind share',
  (code, { kind }) => {
    const others = Object.keys(products).filter((other) => other !== code && products[other]!.kind === kind);
    const [first = new Set<string>(), ...rest] = others.map(picturesOf);
    const shared = [...first].filter((picture) => rest.every((pictures) => pictures.has(picture)));
    const own = picturesOf(code);
    expect(shared.filter((picture) => !own.has(picture)).map((picture) => picture.replace('/', `/${code}`))).toEqual(
      [],
    );
  },
);
