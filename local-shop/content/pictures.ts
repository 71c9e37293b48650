/*
 * Turns the bare name of a picture into the record that the blocks show, with address, type,
 * alternative text and size. Everything is derived from the name and the tables here; the file
 * itself is never opened, so the naming scheme is binding. `photo` wraps the result of `file` and
 * adds a link if one is given.
 */
import { products } from '../catalogue/products/products';
import type { Words } from '../catalogue/words';
import type { Wording } from './wording';

/**
 * `file` looks here first, so an entry also overrides the texts it would derive for books and
 * products.
 */
const altTexts: Readonly<Partial<Record<string, Words>>> = {
  'hero-home': ['Aufgeschlagenes Fotobuch mit einem Fjord', 'Open photo book showing a fjord'],
  'hero-books': ['Drei Fotobücher auf einem Tisch', 'Three photo books on a table'],
  'hero-prints': ['Fotoabzüge auf einem Tisch', 'Photo prints on a table'],
  'hero-walls': ['Wandbild über einem Regal', 'Picture on the wall above a shelf'],
  'hero-calendars': ['Wandkalender neben einer Tür', 'Wall calendar beside a door'],
  'hero-cards': ['Geburtstagskarte mit Umschlag', 'Birthday card with envelope'],
  fjord: ['Fjord im Morgendunst', 'Fjord in the morning mist'],
  harbour: ['Bunte Häuser am Hafen', 'Coloured houses by the harbour'],
  camp: ['Leuchtendes Zelt am See', 'Glowing tent by the lake'],
  couple: ['Brautpaar in der Abendsonne', 'Bride and groom in the evening sun'],
  rings: ['Zwei Ringe', 'Two rings'],
  table: ['Gedeckter Tisch mit Kerzen', 'Laid table with candles'],
  bear: ['Teddybär vor Bauklötzen', 'Teddy bear behind wooden letters'],
  cake: ['Torte mit einer Kerze', 'Cake with one candle'],
  waffles: ['Waffeln mit Beeren', 'Waffles with berries'],
  cupcakes: ['Törtchen in einer Reihe', 'Cupcakes in a row'],
  spring: ['Apfelbaum im Frühling', 'Apple tree in spring'],
  summer: ['Apfelbaum im Sommer', 'Apple tree in summer'],
  autumn: ['Apfelbaum im Herbst', 'Apple tree in autumn'],
  winter: ['Apfelbaum im Winter', 'Apple tree in winter'],
  dog: ['Hund auf einer Wiese', 'Dog on a lawn'],
  cat: ['Katze am Fenster', 'Cat at the window'],
  rabbits: ['Zwei Kaninchen im Gras', 'Two rabbits in the grass'],
  family: ['Familie am Strand bei Sonnenuntergang', 'Family on the beach at sunset'],
  beach: ['Leerer Strand am Mittag', 'Empty beach at noon'],
  snow: ['Pause auf der Skipiste', 'A break on the ski slope'],
  'pages-turn': ['Ein Fotobuch wird durchgeblättert', 'The pages of a photo book are turned'],
};

const openBook: Words = ['Aufgeschlagenes Fotobuch', 'Open photo book'];

/**
 * The first matching pattern wins, so the catch-all for JPEG has to stay last. `pick`, `lay` and
 * `post` must match as whole names, while `face-` and `pages-` are prefixes.
 */
const kinds = [
  [/^pages-/, 'webm', 'video/webm'],
  [/^(face-|pick$|lay$|post$)/, 'svg', 'image/svg+xml'],
  [/^/, 'jpg', 'image/jpeg'],
] as const;

/** Record of a picture, drawing or video by its name. */
export function file(name: string, wording: Wording) {
  // The `!` holds because the last pattern matches any name.
  const [, extension, mime] = kinds.find(([pattern]) => pattern.test(name))!;
  // Only a hyphen with a single digit at the end is cut off: `GB-21-1` becomes `GB-21`, but
  // `MG-325` stays whole. A name that leads to no words gets an empty alternative text.
  const words = altTexts[name] ?? (name.startsWith('book-') ? openBook : products[name.replace(/-\d$/, '')]?.name);
  const [width, height] = extension === 'svg' ? [48, 48] : name.startsWith('hero') ? [2000, 900] : [960, 640];
  return {
    url: `/cms-resource/${name}.${extension}`,
    mime,
    alternativeText: words ? wording.text(words) : '',
    width,
    height,
  };
}

/** A picture in the format of the blocks. With `link`, it leads to a page. */
export const photo = (name: string, wording: Wording, link?: string) => ({
  ...(link && { link: wording.address(link) }),
  photo: file(name, wording),
});
