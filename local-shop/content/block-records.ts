/*
 * Converts the blocks that authors write into the records of the content server. Each block gets a
 * number and a frame, and a component whose form depends on its kind; kinds without a case of
 * their own go through the older records. Buttons and grid tiles that lead to nothing on offer are
 * left out on the way. The helpers are closures that share the wording and one running number, so
 * the order in which they run decides the ids.
 */
import { categoryOf } from '../catalogue/categories';
import { products } from '../catalogue/products/products';
import { isOnSale } from '../catalogue/records';
import { leadsToOffer } from './addresses';
import type { Block, Carousel, Collage, Grid, Hero, Strip, Tile, Voices } from './blocks';
import type { Button } from './button';
import type { OlderBlock } from './older-blocks';
import { olderDesign, olderRecord } from './older-records';
import { file, photo } from './pictures';
import { heading } from './rich-text';
import type { Wording } from './wording';

export const colour = (hexCode: string) => ({ hex_code: hexCode });

/** Blocks whose head is a heading above them. */
const headed: ReadonlySet<Block['kind']> = new Set(['grid', 'questions', 'voices', 'live']);

/** The blocks of one page as the content server sends them. `id` is the first free number. */
export function blockRecords(page: string, blocks: readonly Block[], wording: Wording, id: number) {
  // Counts up the parameter itself, which the closures share. With a start of 200, a hero gets
  // 200, its two buttons 201 and 202, and the next block 203.
  const next = () => id++;

  // Builds one button without checking whether it is offered; callers filter first. If both `open`
  // and `cart` are set, `open` wins. The product's fields are spread after `action`, so for a
  // known product CREATE_NOW or ADD_TO_CART replaces an action given by the author.
  const button = (asked: Button) => {
    const { link, open, editor, theme, cart, quiet, action, hint } = asked;
    const code = open ?? cart;
    const product = code ? products[code] : undefined;
    // A button without a text takes that of its product's category, so it must name a known
    // product in `open` or `cart`; otherwise this line throws.
    const text = asked.text ?? categoryOf(product!.category).create;
    return {
      id: next(),
      text: wording.text(text),
      target: '_self',
      ...(link && { link: wording.address(link) }),
      ...(action && { action }),
      ...(hint && { tagline_text: wording.text(hint) }),
      ...(product && {
        action: open ? 'CREATE_NOW' : 'ADD_TO_CART',
        ...(editor && { type: editor }),
        productCode: code,
        preview: product.kind,
        ...(theme && { categoryCode: theme }),
        product: { product_category: product.category, product_code: code },
      }),
      ...(quiet && {
        background_color: colour('#ffffff'),
        text_color: colour('#1c1f22'),
        border_color: colour('#8b9094'),
      }),
    };
  };

  /** Whether a button is shown: nothing invites to design what can't be designed. */
  const offered = ({ open, link }: Button) => (!open || isOnSale(products[open]!)) && leadsToOffer(link);
  // Filtering comes before mapping, so a button that is left out uses up no number.
  const buttonsOf = ({ buttons }: Hero | Strip) => buttons.filter(offered).map(button);

  // Older records are built elsewhere and receive the plain `button` function, so their buttons
  // are filtered here first. The block is copied because the content is shared between requests
  // and must stay unchanged.
  const shown = (block: OlderBlock): OlderBlock =>
    'buttons' in block ? { ...block, buttons: block.buttons?.filter(offered) ?? [] } : block;

  const [first] = blocks;
  /** What names the page. */
  const titled = first?.kind === 'carousel' ? first.slides[0] : first;
  // Serves single heroes as well as slides. The main heading is found by comparing objects, so the
  // block must be passed on as it is: a copy would get level 2 even at the top of the page.
  const heroRecord = (block: Hero) => ({
    full_width: block.design.startsWith('Hero-Full'),
    text_position: block.side ?? 'left',
    text_alignment: block.side === 'center' ? 'center' : 'left',
    fit_fill: 'object-fit-cover w-100 h-100',
    height: block.picture ? 'large' : 'small',
    header_text: heading(wording.text(block.head), block === titled ? 1 : 2),
    ...(block.sub && { sub_header_text: wording.rich(block.sub) }),
    ...(block.ground && { background_color: colour(block.ground) }),
    ...(block.tagline && { tagline_text: wording.rich(block.tagline) }),
    paragraph_text: wording.rich(block.words),
    photos: block.picture ? [photo(block.picture, wording, block.buttons[0]?.link)] : [],
    ctas: buttonsOf(block),
  });

  // Such a tile must have a `product`, because its code is then looked up without a check.
  const isProduct = ({ title, words }: Tile) => !title && !words;

  /** The grid without what can't be ordered yet; its other products take the place. */
  const offeredOf = (block: Grid) => {
    // A tile with its own title or words is judged by its link alone, even if it also names a
    // product for the price.
    const tiles = block.tiles.filter((tile) =>
      isProduct(tile) ? isOnSale(products[tile.product!]!) : leadsToOffer(tile.link),
    );
    // The design follows the number of tiles only if some were dropped: `Grid-4-v1` with one of
    // four products not on sale becomes `Grid-3-v1`. A complete grid keeps the design its author
    // chose.
    return { tiles, design: tiles.length < block.tiles.length ? `Grid-${tiles.length}-v1` : block.design };
  };

  const gridRecord = ({ tiles }: Pick<Grid, 'tiles'>) => ({
    height: 'small',
    boxes: tiles.map((tile) => (isProduct(tile) ? productRecord(tile.product!) : tileRecord(tile))),
  });

  // A photo takes precedence over an icon. The icon's file is wrapped in `photo` because `photo()`
  // returns an object with that field as well.
  const tileRecord = ({ photo: picture, icon, link, title, words, product }: Tile) => ({
    box_type: picture || icon ? 'Image' : 'Text',
    ...(title && { header: wording.text(title), title_text: wording.rich(title) }),
    ...(picture ? { photos: photo(picture, wording, link) } : icon && { photos: { photo: file(icon, wording) } }),
    ...(words && { paragraph_text: wording.rich(words) }),
    ...(product && { product_code: product }),
    ctas: [],
  });

  const productRecord = (code: string) => {
    const { name, about, category } = products[code]!;
    // The product has its category's code at hand, so the link is made from the category's address
    // and needs no page name. The same link serves the picture and the button.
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

  // A slide takes its number before its buttons do: in a carousel numbered 200, the first slide is
  // 201 and its only button 202.
  const carouselRecord = ({ effect, slides }: Carousel) => ({
    auto_play: true,
    play_duration: 6,
    transition_effect: effect,
    showLoadingSpinner: false,
    banner_assies: slides.map((slide) => ({
      id: next(),
      design: slide.design,
      ...heroRecord(slide),
      full_width: slide.design.startsWith('Hero-Full'),
    })),
  });

  const voicesRecord = ({ list }: Voices) => ({
    background_color: colour('#f7f8f8'),
    title_color: colour('#1c1f22'),
    boxes: list.map((voice) => ({
      message: wording.rich(voice.words),
      photos: [photo(voice.photo, wording), { photo: file(voice.face, wording) }],
      user_name: voice.name,
      user_subtitle: wording.text(voice.about),
      background_color: colour('#ffffff'),
    })),
  });

  /** A collage is older than the other blocks: its fields have their own names and another form of text. */
  const collageRecord = (block: Collage) => ({
    blockBg: 'ffffff_White',
    imageBoxSectionTitleRich: {
      nodeType: 'document',
      content: [{ nodeType: 'heading-2', content: [{ nodeType: 'text', value: wording.text(block.head), marks: [] }] }],
    },
    imageBoxes: block.pictures.map(([name, link]) => {
      // Only the address and the alternative text are needed here; the text goes into
      // `description`, since this format has no field of that name.
      const { url, alternativeText } = photo(name, wording).photo;
      const image = { sys: { id: name }, fields: { title: '', description: alternativeText, file: { url } } };
      // The running number keeps the entries apart when a collage shows the same picture twice.
      return { sys: { id: `${name}-${next()}` }, fields: { image, imageLinkUrl: wording.address(link) } };
    }),
  });

  return blocks.map((block) => {
    // Only the first block's heading gets level 1. Heroes and slides don't use this value but
    // compare with `titled`, which looks inside a carousel.
    const level = block === blocks[0] ? 1 : 2;
    // Taken before the component is built, so a block's number is lower than those of its buttons
    // and slides. Frame and component share it.
    const number = next();
    const frame = { id: number, desktop: true, mobile: true };
    // The cast only serves to read `head`, which the kinds in `headed` have in common. It may be
    // missing, and then the title is left out.
    const head = headed.has(block.kind) && (block as Grid).head;
    const own = {
      id: number,
      documentId: `${page}-${number}`,
      ...(head && { component_title_text: heading(wording.text(head), level) }),
    };
    // Leaves only older blocks for the default case. A new kind of block without a case here fails
    // to compile there, because `shown` accepts nothing but an `OlderBlock`.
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
      case 'carousel': {
        // Both names of these carousels are in use.
        const design = block.effect === 'fade' ? 'hero-carousel-v1' : 'Hero-Carousel-V1';
        return { ...frame, design, component_carousel: { ...own, design, ...carouselRecord(block) } };
      }
      case 'voices': {
        // Three voices still use `top-title`; the fourth switches to the design with sets of
        // quotes.
        const design = block.list.length > 3 ? 'testimon-1-quotes-2-set-v1' : 'top-title';
        return { ...frame, design, component_testimonials: { ...own, design, ...voicesRecord(block) } };
      }
      case 'grid': {
        // Tiles and design must come from the same call, or the design would name more tiles than
        // the record holds.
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
          design: block.design,
          component_strip: {
            ...own,
            design: block.design,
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
      default: {
        // The design is computed from the block with its buttons still unfiltered; only the record
        // gets the filtered copy.
        const design = olderDesign(block);
        return {
          ...frame,
          design,
          component_block: { ...own, design, ...olderRecord(shown(block), wording, level, button) },
        };
      }
    }
  });
}
