import type { Words } from '../catalogue/words';
import type { Button } from './button';
import type { OlderBlock } from './older-blocks';

/**
 * A page of the content server as its author writes it. Texts can contain marks: "# " starts a heading, "- " a list
 * item and a blank line a paragraph; **bold** and [words](@page) work as in Markdown. "{PHOTOBOOK}" stands for the
 * lowest price of that category, "{postage}" for the lowest postage, "{0.55}" for an amount of money and "{brand}" for
 * the edition's name.
 */
export interface Page {
  readonly title: Words;
  /** Description for search engines. */
  readonly about?: Words;
  readonly blocks?: readonly Block[];
}

export type Block = Hero | Carousel | Grid | Collage | Questions | Strip | Voices | Live | OlderBlock;

export interface Hero {
  readonly kind: 'hero';
  readonly design: string;
  readonly picture?: string;
  readonly head: Words;
  readonly sub?: Words;
  readonly words: Words;
  readonly buttons: readonly Button[];
  readonly side?: 'left' | 'center' | 'right';
  readonly ground?: string;
  readonly tagline?: Words;
}

/** Several heroes, shown one after another. */
export interface Carousel {
  readonly kind: 'carousel';
  readonly effect: 'fade' | 'zoom' | 'slide-up';
  readonly slides: readonly Hero[];
}

export interface Grid {
  readonly kind: 'grid';
  readonly design: string;
  readonly head?: Words;
  readonly tiles: readonly Tile[];
}

export interface Tile {
  readonly photo?: string;
  readonly icon?: string;
  readonly link?: string;
  readonly title?: Words;
  readonly words?: Words;
  /** Code of a product whose price the tile shows. A tile without title and words shows the whole product. */
  readonly product?: string;
}

/** Pictures without text that each link to a page. */
export interface Collage {
  readonly kind: 'collage';
  readonly head: Words;
  readonly pictures: readonly (readonly [photo: string, link: string])[];
}

export interface Questions {
  readonly kind: 'questions';
  readonly head?: Words;
  readonly list: readonly (readonly [question: Words, answer: Words])[];
  /** Shows all answers expanded. */
  readonly open?: boolean;
}

export interface Strip {
  readonly kind: 'strip';
  readonly design: string;
  readonly words: Words;
  readonly buttons: readonly Button[];
}

/** Customer testimonials. */
export interface Voices {
  readonly kind: 'voices';
  readonly head: Words;
  readonly list: readonly Voice[];
}

export interface Voice {
  readonly photo: string;
  readonly face: string;
  readonly name: string;
  readonly about: Words;
  readonly words: Words;
}

/** A block that the program fills itself, such as the product configurator. */
export interface Live {
  readonly kind: 'live';
  readonly type: string;
  readonly head?: Words;
  readonly sub?: Words;
  readonly category?: string;
  readonly product?: string;
}

export const hero = (
  picture: string | undefined,
  head: Words,
  words: Words,
  buttons: readonly Button[] = [],
  more: Partial<Hero> = {},
): Hero => ({ kind: 'hero', design: 'Hero-Full-Floating', picture, head, words, buttons, ...more });

export const split = (
  picture: string,
  head: Words,
  words: Words,
  buttons: readonly Button[] = [],
  side: Hero['side'] = 'right',
): Hero => ({ kind: 'hero', design: 'Hero-Half-Split', picture, head, words, buttons, side });

export const banner = (
  design: string,
  picture: string,
  head: Words,
  words: Words,
  buttons: readonly Button[] = [],
  more: Partial<Hero> = {},
): Hero => hero(picture, head, words, buttons, { design, ...more });

export const carousel = (effect: Carousel['effect'], slides: readonly Hero[]): Carousel => ({
  kind: 'carousel',
  effect,
  slides,
});

export const grid = (columns: number | '4D', head: Words | undefined, tiles: readonly Tile[]): Grid => ({
  kind: 'grid',
  design: `Grid-${columns}-v1`,
  head,
  tiles,
});

export const text = (head: Words, words: Words): Grid => grid(1, head, [{ words }]);

export const product = (code: string): Tile => ({ product: code });

export const collage = (head: Words, pictures: Collage['pictures']): Collage => ({ kind: 'collage', head, pictures });

export const questions = (
  head: Words | undefined,
  list: Questions['list'],
  { open = false }: { open?: boolean } = {},
): Questions => ({ kind: 'questions', head, list, open });

export const strip = (words: Words, buttons: readonly Button[] = [], design = 'Strip-Wide'): Strip => ({
  kind: 'strip',
  design,
  words,
  buttons,
});

export const voices = (head: Words, list: readonly Voice[]): Voices => ({ kind: 'voices', head, list });

export const live = (type: string, category?: string, code?: string, head?: Words, sub?: Words): Live => ({
  kind: 'live',
  type,
  category,
  product: code,
  head,
  sub,
});
