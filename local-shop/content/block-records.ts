import { categoryOf } from '../catalogue/categories';
import { isOnSale } from '../catalogue/records';
import { products } from '../catalogue/products/products';
import type { Words } from '../catalogue/words';
import { leadsToOffer } from './addresses';
import type { Block, Button, Collage, Grid, Hero, Strip, Tile } from './blocks';
import { heading } from './rich-text';
import type { Wording } from './wording';

const altTexts: Readonly<Partial<Record<string, Words>>> = {
  'hero-home': ['Aufgeschlagenes Fotobuch mit einem Fjord', 'Open photo book showing a fjord'],
  'hero-books': ['Drei Fotobücher auf einem Tisch', 'Three photo books on a table'],
  'hero-prints': ['Fotoabzüge auf einem Tisch', 'Photo prints on a table'],
  'hero-walls': ['Wandbild über einem Regal', 'Picture on the wall above a shelf'],
  'hero-calendars': ['Wandkalender neben einer Tür', 'Wall calendar beside a door'],
  'hero-cards': ['Geburtstagskarte mit Umschlag', 'Birthday card with envelope'],
};

export const colour = (hexCode: string) => ({ hex_code: hexCode });

/** A picture of the content server; `link` makes it a way to a page. */
export function photo(name: string, wording: Wording, link?: string) {
  const isWide = name.startsWith('hero');
  const words = altTexts[name] ?? products[name.replace(/-\d$/, '')].name;
  return {
    ...(link && { link: wording.address(link) }),
    photo: {
      url: `/cms-resource/${name}.jpg`,
      mime: 'image/jpeg',
      alternativeText: wording.text(words),
      width: isWide ? 2000 : 960,
      height: isWide ? 900 : 640,
    },
  };
}

/** The blocks of one page as the content server sends them. `id` is the first free number. */
export function blockRecords(page: string, blocks: readonly Block[], wording: Wording, id: number) {
  const next = () => id++;

  const button = (asked: Button) => {
    const { link, open, cart, quiet, action } = asked;
    const code = open ?? cart;
    const product = code ? products[code] : undefined;
    const text = asked.text ?? categoryOf(product!.category).create;
    return {
      id: next(),
      text: wording.text(text),
      target: '_self',
      ...(link && { link: wording.address(link) }),
      ...(action && { action }),
      ...(product && {
        action: open ? 'CREATE_NOW' : 'ADD_TO_CART',
        ...(open && { type: product.editors === 'I' ? 'INSTANT' : 'PRO' }),
        productCode: code,
        preview: product.kind,
        categoryCode: product.category,
        product: { product_category: product.category, product_code: code },
      }),
      ...(quiet && {
        background_color: colour('#ffffff'),
        text_color: colour('#1c1f22'),
        border_color: colour('#8b9094'),
      }),
    };
  };

  /** Nothing invites to design what can't be designed. */
  const buttonsOf = ({ buttons }: Hero | Strip) =>
    buttons.filter(({ open, link }) => (!open || isOnSale(products[open])) && leadsToOffer(link)).map(button);

  const heroRecord = (block: Hero) => ({
    full_width: block.design.startsWith('Hero-Full'),
    text_position: block.side ?? 'left',
    text_alignment: block.side === 'center' ? 'center' : 'left',
    fit_fill: 'object-fit-cover w-100 h-100',
    height: block.picture ? 'large' : 'small',
    header_text: heading(wording.text(block.head), block === blocks[0] ? 1 : 2),
    ...(block.sub && { sub_header_text: wording.rich(block.sub) }),
    paragraph_text: wording.rich(block.words),
    photos: block.picture ? [photo(block.picture, wording, block.buttons[0]?.link)] : [],
    ctas: buttonsOf(block),
  });

  /** Without what can't be ordered yet; the others take its place. */
  const offeredOf = (block: Grid) => {
    const tiles = block.tiles.filter(({ link, words, product }) =>
      words ? leadsToOffer(link) : isOnSale(products[product!]!),
    );
    return { tiles, design: tiles.length < block.tiles.length ? `Grid-${tiles.length}-v1` : block.design };
  };

  const gridRecord = ({ tiles }: Pick<Grid, 'tiles'>) => ({
    height: 'small',
    boxes: tiles.map((tile) => (tile.words ? tileRecord(tile) : productRecord(tile.product!))),
  });

  const tileRecord = ({ photo: picture, icon, link, title, words, product }: Tile) => {
    const drawing = {
      url: `/cms-resource/${icon}.svg`,
      mime: 'image/svg+xml',
      alternativeText: '',
      width: 48,
      height: 48,
    };
    return {
      box_type: picture || icon ? 'Image' : 'Text',
      ...(title && { header: wording.text(title), title_text: wording.rich(title) }),
      ...(picture ? { photos: photo(picture, wording, link) } : icon && { photos: { photo: drawing } }),
      paragraph_text: wording.rich(words!),
      ...(product && { product_code: product }),
      ctas: [],
    };
  };

  const productRecord = (code: string) => {
    const { name, about, category } = products[code];
    const link = `${wording.text(categoryOf(category).url)}?product=${code}`;
    return {
      box_type: 'Image',
      header: wording.text(name),
      product_code: code,
      photos: { ...photo(`${code}-1`, wording), link },
      title_text: wording.rich(name),
      paragraph_text: wording.rich(about),
      ctas: [{ id: next(), text: wording.text(['Ansehen', 'View']), link, target: '_self' }],
    };
  };

  /** This block is older than the others: its fields have their own names and another form of text. */
  const collageRecord = (block: Collage) => ({
    blockBg: 'ffffff_White',
    imageBoxSectionTitleRich: {
      nodeType: 'document',
      content: [{ nodeType: 'heading-2', content: [{ nodeType: 'text', value: wording.text(block.head), marks: [] }] }],
    },
    imageBoxes: block.pictures.map(([name, link]) => {
      const { url, alternativeText } = photo(name, wording).photo;
      const image = { sys: { id: name }, fields: { title: '', description: alternativeText, file: { url } } };
      return { sys: { id: `${name}-${next()}` }, fields: { image, imageLinkUrl: wording.address(link) } };
    }),
  });

  return blocks.map((block) => {
    const level = block === blocks[0] ? 1 : 2;
    const number = next();
    const frame = { id: number, desktop: true, mobile: true };
    const own = {
      id: number,
      documentId: `${page}-${number}`,
      ...(block.kind !== 'hero' &&
        block.kind !== 'collage' &&
        block.kind !== 'strip' &&
        block.head && { component_title_text: heading(wording.text(block.head), level) }),
    };
    switch (block.kind) {
      case 'hero': {
        const { design } = block;
        return {
          __component: 'blocks.hero',
          ...frame,
          design,
          component_hero: { ...own, design, ...heroRecord(block) },
        };
      }
      case 'grid': {
        const { tiles, design } = offeredOf(block);
        return {
          __component: 'blocks.grid',
          ...frame,
          design,
          component_grid: { ...own, design, ...gridRecord({ tiles }) },
        };
      }
      case 'collage': {
        const design = 'Gallery-1-4-collage-v1';
        return { ...frame, design, component_gallery: { ...own, design, ...collageRecord(block) } };
      }
      case 'questions': {
        const design = block.open ? 'Text-10-v1' : 'Text-11-v1';
        const boxes = block.list.map(([question, answer]) => ({
          title_text: wording.rich(question),
          paragraph_text: wording.rich(answer),
        }));
        return { __component: 'blocks.faq', ...frame, design, component_faq: { ...own, design, boxes } };
      }
      case 'strip':
        return {
          __component: 'blocks.strip',
          ...frame,
          design: 'Strip-Wide',
          component_strip: {
            ...own,
            design: 'Strip-Wide',
            full_width: true,
            text_alignment: 'left',
            background_color: colour('#eef1ee'),
            title_color: colour('#1c1f22'),
            text_color: colour('#1c1f22'),
            paragraph_text: wording.rich(block.words),
            ctas: buttonsOf(block),
          },
        };
      case 'live':
        return {
          __component: 'blocks.dynamic',
          ...frame,
          type: block.type,
          dynamic_component: {
            ...own,
            type: block.type,
            ...(block.sub && { component_subtitle_text: wording.rich(block.sub) }),
            ...(block.category && {
              product: { product_category: block.category, product_code: block.product, theme_code: '' },
              value3: '',
            }),
            ...(block.type === 'theme_selector' && { code: '', displayOn: 'Desktop and Mobile' }),
            ...(block.type === 'promo_list' && { design: '', box_data: [{ text_alignment: 'left', column_count: 4 }] }),
          },
        };
    }
  });
}
