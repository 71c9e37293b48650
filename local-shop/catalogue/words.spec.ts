import { expect, it } from 'vitest';
import { languages } from '#editions/pages';
import { textsOf } from '../store/texts';
import { products } from './products/products';

it.each(languages.filter((language) => !['de', 'en'].includes(language)))(
  '%s has texts for every product',
  (language) => {
    const words = textsOf('words', language)!;
    const said = Object.values(products).flatMap(({ name, about }) => [name[1], about[1]]);
    expect(said.filter((english) => !(english in words))).toEqual([]);
  },
);
