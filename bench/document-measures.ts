import type { Page, Project, Text } from '#web/document/project';
import { readProject } from '#web/document/read-project';
import { testContext, testHolder, testPage, testText } from '#web/document/testing';
import { writeProject } from '#web/document/write-project';
import { compare } from './time';

/**
 * Runs in the page. Measures reading and writing project documents, compared with the browser's own parser and
 * `JSON.stringify`.
 */

const context = testContext('SOFTBOOK');
const words = 'Ein langer Tag am Meer, und am Abend Fisch & Wein auf der Mauer über dem Hafen. ';

/** 160 pages with 6 photos and 2 texts each. */
const book: Project = {
  pages: Array.from({ length: 81 }, (_, index): Page => {
    const places = Array.from({ length: index ? 12 : 6 }, (_place, place) => place);
    const photos = places.map((place) =>
      testHolder({
        left: 1 + 3.4 * place,
        top: 2 + (place % 3) * 6.1234,
        width: 3.2,
        height: 5.4,
        angle: place % 2 ? 0 : 4,
        currentImageName: `PHOTO_${index}-${place}.jpg`,
        imageWidth: 8.1,
        imageHeight: 5.4,
        cropX: 2.45,
        cropY: 0,
        imageAlbumCode: 'ALBUM',
        OriginalImageName: 'Strand.jpg',
        owner: 'user',
        stroke: '#ffffff',
        borderWidth: 2,
      }),
    );
    const texts = places
      .slice(0, index ? 4 : 2)
      .map((place) => testText(words.repeat(1 + (place % 2)), { left: place * 9 }));
    return testPage(context.product, index, [...photos, ...texts]);
  }),
  photos: [],
  orientation: 'square',
};

/** A drawing like the ones that text layout produces, prepared in advance. */
const span = `<tspan x="-120.5" y="-14.6" style="font-family: Roboto; fill: rgb(0,0,0)">${words.replace('&', '&amp;')}</tspan>`;
const svg = `<svg xmlns="http://www.w3.org/2000/svg" width="241" height="80"><g><text>${span.repeat(3)}</text></g></svg>`;
const layOut = ({ text }: Text) => ({ lines: text.split(', '), lineMap: { 0: { line: 0, offset: 0 } }, svg });

/** The browser's clock is too coarse for a single book. */
const atOnce = 10;
const several = (work: () => unknown) => (): void => {
  for (let count = 0; count < atOnce; count++) work();
};

export function measureDocument() {
  const xml = writeProject(book, context, layOut);
  if (readProject(xml, context).kind !== 'ok') throw new Error('The measured document can not be read.');
  return {
    read: compare(
      30,
      () => readProject(xml, context),
      () => new DOMParser().parseFromString(xml, 'application/xml'),
    ),
    write: compare(
      30,
      // Reading a character makes the browser join the parts of the string, as sending the document would.
      several(() => writeProject(book, context, layOut).charCodeAt(0)),
      several(() => JSON.stringify(book)),
    ),
  };
}
