import type { Words } from '../catalogue/words';
import type { Button } from './button';

/** Blocks whose records still have the format of the previous content server. */
export type OlderBlock = Cover | Side | Bar | Feature | Phone | Letter | Delivery;

/** A large picture with its text beside or over it. Several pictures are shown one after another. */
export interface Cover {
  readonly kind: 'cover';
  readonly design: string;
  readonly picture: string | readonly string[];
  readonly head: Words;
  readonly words: Words;
  readonly buttons: readonly Button[];
  readonly ground?: string;
  readonly ink?: string;
  readonly small?: Words;
  readonly tagline?: Words;
}

/** A picture on one side and text on the other. */
export interface Side {
  readonly kind: 'side';
  readonly design: string;
  readonly picture: string;
  /** Video that plays when the customer clicks the picture. */
  readonly film?: string;
  readonly tag: Words;
  readonly head: Words;
  readonly words: Words;
  readonly list?: readonly (readonly [title: Words, text: Words])[];
  readonly buttons?: readonly Button[];
}

/** A narrow banner that can be closed. */
export interface Bar {
  readonly kind: 'bar';
  readonly head: Words;
  readonly words: Words;
  readonly buttons: readonly Button[];
  readonly ground: string;
  readonly ink: string;
}

/** A short text in the middle of a picture. */
export interface Feature {
  readonly kind: 'feature';
  readonly design: string;
  readonly picture: string;
  readonly head: Words;
  readonly words: Words;
  readonly buttons: readonly Button[];
  readonly ground?: string;
}

/** Pictures and videos that show how photos are uploaded from a phone. */
export interface Phone {
  readonly kind: 'phone';
  readonly pictures: readonly string[];
  readonly head: Words;
  readonly words: Words;
}

/** Sign-up for the newsletter. */
export interface Letter {
  readonly kind: 'letter';
  readonly picture: string;
  readonly head: Words;
  readonly words: Words;
  readonly button: Words;
}

/** Delivery times and postage of every product. */
export interface Delivery {
  readonly kind: 'delivery';
  readonly head: Words;
  readonly words: Words;
}

export const cover = (
  design: string,
  picture: Cover['picture'],
  head: Words,
  words: Words,
  buttons: readonly Button[],
  more: Partial<Cover> = {},
): Cover => ({ kind: 'cover', design, picture, head, words, buttons, ...more });

export const side = (design: string, picture: string, more: Omit<Side, 'kind' | 'design' | 'picture'>): Side => ({
  kind: 'side',
  design,
  picture,
  ...more,
});

export const bar = (
  head: Words,
  words: Words,
  buttons: readonly Button[],
  colours: Pick<Bar, 'ground' | 'ink'>,
): Bar => ({ kind: 'bar', head, words, buttons, ...colours });

export const feature = (
  design: string,
  picture: string,
  head: Words,
  words: Words,
  buttons: readonly Button[] = [],
  ground?: string,
): Feature => ({ kind: 'feature', design, picture, head, words, buttons, ground });

export const phone = (pictures: readonly string[], head: Words, words: Words): Phone => ({
  kind: 'phone',
  pictures,
  head,
  words,
});

export const letter = (picture: string, head: Words, words: Words, button: Words): Letter => ({
  kind: 'letter',
  picture,
  head,
  words,
  button,
});

export const delivery = (head: Words, words: Words): Delivery => ({ kind: 'delivery', head, words });
