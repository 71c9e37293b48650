/*
 * Supplies the buttons, idea tiles and reader quotes that the idea pages draw on. The tiles are
 * built once at load and keyed by name; next looks them up by those keys, so its callers can pass
 * only names that exist, and the tiles come out in the order the names were given. Both next and
 * the ideas page use the same tile objects, so changing one in place would show in both.
 */
import type { Words } from '../../../catalogue/words';
import { grid, type Tile, type Voice } from '../../blocks';
import type { Button } from '../../button';

/**
 * The default label applies only when text is omitted or undefined. For example,
 * start('PB-A4L-HC') returns that code under open with the label pair 'Gleich anfangen' and 'Start
 * now'. The code is a plain string, so a mistyped one still compiles.
 */
export const start = (open: string, text: Words = ['Gleich anfangen', 'Start now']): Button => ({ text, open });
/**
 * Differs from start in filling link instead of open and in setting quiet to true: more('ideas')
 * gives link 'ideas', quiet true and the default 'Mehr dazu' and 'Read more' pair.
 */
export const more = (link: string, text: Words = ['Mehr dazu', 'Read more']): Button => ({ text, link, quiet: true });
/**
 * Photo and link are both strings, so swapping them compiles without complaint; keep the photo
 * first.
 */
const idea = (photo: string, link: string, title: Words): Tile => ({ photo, link, title });

/**
 * Left without a type annotation so that keyof typeof ideas yields the exact names next accepts.
 * Declaration order matters, because the ideas page lists the values in this order. Key and link
 * agree by hand only, and the photo name cannot be derived from the key: grandparents uses
 * 'book-family'.
 */
export const ideas = {
  travelBook: idea('book-travel', 'travelBook', ['Reisebuch', 'Travel book']),
  weddingBook: idea('book-wedding', 'weddingBook', ['Hochzeitsbuch', 'Wedding book']),
  babyBook: idea('book-baby', 'babyBook', ['Das erste Jahr', 'The first year']),
  recipeBook: idea('book-recipes', 'recipeBook', ['Rezeptbuch', 'Recipe book']),
  yearBook: idea('book-year', 'yearBook', ['Jahrbuch', 'Yearbook']),
  petBook: idea('book-pets', 'petBook', ['Tierbuch', 'Pet book']),
  grandparents: idea('book-family', 'grandparents', ['Für Oma und Opa', 'For the grandparents']),
};
/** Three other ideas, for the end of an idea's page. */
export const next = (...names: (keyof typeof ideas)[]) =>
  grid(
    3,
    ['Noch eine Idee?', 'Another idea?'],
    names.map((name) => ideas[name]),
  );

/**
 * The name is a single string and has no second language, unlike about and words, which are pairs.
 * The readonly type stops callers from adding or reordering quotes at compile time, but does not
 * freeze the array at run time.
 */
export const heard: readonly Voice[] = [
  {
    photo: 'book-travel',
    face: 'face-1',
    name: 'Merle H.',
    about: ['Reisebuch, 60 Seiten', 'Travel book, 60 pages'],
    words: [
      'Ich wollte es „irgendwann“ machen. Es wurde ein Sonntagnachmittag.',
      'I was going to do it “some day”. It took one Sunday afternoon.',
    ],
  },
  {
    photo: 'book-wedding',
    face: 'face-2',
    name: 'Jannis & Aylin',
    about: ['Hochzeitsbuch, dreimal', 'Wedding book, three copies'],
    words: [
      'Eins für uns, zwei für die Eltern. Beide haben geweint, auf die gute Art.',
      'One for us, two for our parents. Both cried, in the good way.',
    ],
  },
  {
    photo: 'book-recipes',
    face: 'face-3',
    name: 'Renate K.',
    about: ['Rezeptbuch mit Ringbindung', 'Recipe book, ring-bound'],
    words: [
      'Es liegt neben dem Herd, hat schon Flecken und bleibt trotzdem offen.',
      'It lives next to the stove, has its first stains and still stays open.',
    ],
  },
  {
    photo: 'book-pets',
    face: 'face-4',
    name: 'Tomasz W.',
    about: ['Tierbuch, A5', 'Pet book, A5'],
    words: [
      'Der Hund ist auf jeder Seite. Genau so sollte es sein.',
      'The dog is on every page. Just as it should be.',
    ],
  },
];
