/*
 * Builds project data in centimetres: photos, texts and backgrounds are combined into spreads, and
 * spreads into a project. The elements take their numbers from one shared counter, so their
 * default ids stay unique for as long as the page is loaded, even between spreads. The context
 * goes with such a project and gives an editor the photo records and the product.
 */
import type { ProjectContext } from '#web/document/context';
import type { PhotoRecord } from '#web/document/photo-record';
import { coverHolder } from '#web/document/placement/placement';
import type { Background, Page, PageObject, Photo, Project, Text } from '#web/document/project';
import { readProduct } from '#web/document/read-product';

/** Creates typical pages with photos and texts, for testing and measuring the stage. */

const words =
  'Ein langer Sommer am Meer mit Wind und Salz auf der Haut und Sand in allen Taschen bis in den Herbst hinein'.split(
    ' ',
  );

export function sentence(count: number): string {
  return Array.from({ length: count }, (_, index) => words[index % words.length]).join(' ');
}

/**
 * Also decides the pictures, since photo 17 shows `17.jpg`. The first spread with default counts
 * takes 1 and 2 for its backgrounds, 3 to 8 for its photos, and 9 and 10 for its texts.
 */
let serial = 0;

/**
 * The crop is worked out for a 4:3 picture in the given box. Values in `more` come last and
 * replace the others as they are, so a width given there doesn't adapt the crop.
 */
export function photo(left: number, top: number, width: number, height: number, more: Partial<Photo> = {}): Photo {
  const elementId = `photo-${++serial}`;
  const box = { left, top, width, height, angle: 0 };
  const picture = coverHolder({ width: 4, height: 3 }, box);
  return {
    elementType: 'image',
    elementId,
    name: `image${elementId}`,
    owner: 'user',
    currentImageName: `${serial}.jpg`,
    ...box,
    ...picture,
    ...more,
  };
}

export function text(left: number, top: number, width: number, content: string, more: Partial<Text> = {}): Text {
  const elementId = `text-${++serial}`;
  return {
    elementType: 'text',
    elementId,
    name: elementId,
    left,
    top,
    width,
    height: 1,
    angle: 0,
    text: content,
    fontFamily: 'DejaVu Sans',
    fontSize: 12,
    fill: '#222222',
    ...more,
  };
}

export function background(left: number, width: number, fill: string): Background {
  const elementId = `background-${++serial}`;
  return { elementType: 'background', elementId, name: elementId, left, top: 0, width, height: 21.6, angle: 0, fill };
}

/** A spread of 60.6 by 21.6 cm with a grid of photos and some texts. */
export function spread(id: string, photos = 6, texts = 2): Page {
  // Six photos give the root of 14.4, rounded up to 4 columns, and 2 rows, so cells of 14 by 8 cm.
  // Photos are 0.4 cm smaller than their cell, which leaves a gap.
  const columns = Math.ceil(Math.sqrt(photos * 2.4));
  const rows = Math.ceil(photos / columns);
  const [width, height] = [56 / columns, 16 / rows];
  const objects: PageObject[] = [
    background(0, 30.3, '#f4efe6'),
    background(30.3, 30.3, '#e6eef4'),
    ...Array.from({ length: photos }, (_, index) =>
      photo(2 + (index % columns) * width, 1 + Math.floor(index / columns) * height, width - 0.4, height - 0.4),
    ),
    ...Array.from({ length: texts }, (_, index) => text(2 + (index * 56) / texts, 18, 50 / texts, sentence(12))),
  ];
  return { id, kind: 'spread', width: 60.6, height: 21.6, objects };
}

export const projectOf = (pages: readonly Page[]): Project => ({ pages, photos: [], orientation: 'landscape' });

/** Photos whose name starts with "gone" are missing, and those with "small" have too few pixels for printing. */
export const context: ProjectContext = {
  albumCode: 'bench',
  newText: 'Add Text',
  // Both sizes have the 4:3 shape that `photo` assumes for its crop.
  photo: (image): PhotoRecord | undefined => {
    if (image.startsWith('gone')) return undefined;
    const [width, height] = image.startsWith('small') ? [260, 195] : [4000, 3000];
    const rest = { ID: '1', albumCode: 'bench', imageName: image, imageDate: '', rotation: 0, upload: 'done' } as const;
    return { Image: image, width, height, ...rest };
  },
  product: readProduct({
    preview: 'PHOTOBOOK',
    Width: 30,
    Height: 21,
    Bleed: 0.3,
    MinPage: 24,
    MaxPage: 200,
    DPI: 100,
    LDPI: 72,
    HDPI: 150,
    OutputDPI: 300,
  }),
};
