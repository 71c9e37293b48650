/*
 * Translates each kind of block into the fields that the content server expects for it.
 * `blockRecords` chooses the function by the block's kind, passes a `Place` with the wording, the
 * heading level and the number source, and wraps the result in the outer record. Optional parts
 * are spread in conditionally, so an absent value leaves out its key altogether. Calls to `next`
 * advance one counter shared by the whole page, so the order in which records are built decides
 * their ids.
 */
import type { Words } from '../../catalogue/words';
import type { Carousel, Collage, Hero, Live, Questions, Strip, Voices } from '../blocks';
import type { Button } from '../button';
import type { OlderBlock } from '../older-blocks';
import { file, photo } from '../pictures';
import { heading } from '../rich-text';
import { buttonRecord, buttonRecords, colour, offered } from './button-records';
import { olderDesign, olderRecord } from './older-records';
import type { Place } from './place';

/** The fields that are specific to each kind of block. */

export const headOf = ({ head }: { readonly head?: Words }, { wording, level }: Place) =>
  head && { component_title_text: heading(wording.text(head), level) };

/**
 * Also builds the slides of a carousel, which put their own id in front of these fields. The
 * picture takes over the link of the first button; if that button opens a product instead, as with
 * `open: 'CF-A6P'`, the picture has no link. Only `center` changes the text alignment, any other
 * side keeps the text left-aligned.
 */
export function heroFields(block: Hero, place: Place) {
  const { wording, level } = place;
  return {
    design: block.design,
    full_width: block.design.startsWith('Hero-Full'),
    text_position: block.side ?? 'left',
    text_alignment: block.side === 'center' ? 'center' : 'left',
    fit_fill: 'object-fit-cover w-100 h-100',
    height: block.picture ? 'large' : 'small',
    header_text: heading(wording.text(block.head), level),
    ...(block.sub && { sub_header_text: wording.rich(block.sub) }),
    ...(block.ground && { background_color: colour(block.ground) }),
    ...(block.tagline && { tagline_text: wording.rich(block.tagline) }),
    paragraph_text: wording.rich(block.words),
    photos: block.picture ? [photo(block.picture, wording, block.buttons[0]?.link)] : [],
    ctas: buttonRecords(block.buttons, place),
  };
}

/** The first hero has the heading level of the block, the others have level 2. */
export const carouselFields = ({ effect, slides }: Carousel, place: Place) => ({
  // Both spellings of the design's name are in use.
  design: effect === 'fade' ? 'hero-carousel-v1' : 'Hero-Carousel-V1',
  auto_play: true,
  play_duration: 6,
  transition_effect: effect,
  showLoadingSpinner: false,
  banner_assies: slides.map((slide, index) => ({
    id: place.next(),
    ...heroFields(slide, index ? { ...place, level: 2 } : place),
  })),
});

/** Collages have an older format, with other field names and another form of rich text. */
export const collageFields = ({ head, pictures }: Collage, { wording, next }: Place) => ({
  design: 'Gallery-1-4-collage-v1',
  blockBg: 'ffffff_White',
  imageBoxSectionTitleRich: {
    nodeType: 'document',
    content: [{ nodeType: 'heading-2', content: [{ nodeType: 'text', value: wording.text(head), marks: [] }] }],
  },
  imageBoxes: pictures.map(([name, link]) => {
    // `photo` is called without the link, because this format keeps it apart in `imageLinkUrl`.
    const { url, alternativeText } = photo(name, wording).photo;
    const image = { sys: { id: name }, fields: { title: '', description: alternativeText, file: { url } } };
    // The added number keeps the entries distinct if a picture appears twice: `fjord` with number
    // 7 becomes `fjord-7`, while the image inside keeps the id `fjord`.
    return { sys: { id: `${name}-${next()}` }, fields: { image, imageLinkUrl: wording.address(link) } };
  }),
});

export const questionsFields = (block: Questions, place: Place) => ({
  design: block.open ? 'Text-10-v1' : 'Text-11-v1',
  ...headOf(block, place),
  boxes: block.list.map(([question, answer]) => ({
    title_text: place.wording.rich(question),
    paragraph_text: place.wording.rich(answer),
  })),
});

export const stripFields = ({ design, words, buttons }: Strip, place: Place) => ({
  design,
  full_width: true,
  text_alignment: 'left',
  background_color: colour('#eef1ee'),
  title_color: colour('#1c1f22'),
  text_color: colour('#1c1f22'),
  paragraph_text: place.wording.rich(words),
  ctas: buttonRecords(buttons, place),
});

/**
 * Four or more voices use the set design, up to three use `top-title`. In `photos` the customer's
 * picture comes first and the face second. The name is passed on as written, without translation.
 */
export function voicesFields(block: Voices, place: Place) {
  const { wording } = place;
  return {
    design: block.list.length > 3 ? 'testimon-1-quotes-2-set-v1' : 'top-title',
    ...headOf(block, place),
    background_color: colour('#f7f8f8'),
    title_color: colour('#1c1f22'),
    boxes: block.list.map((voice) => ({
      message: wording.rich(voice.words),
      photos: [photo(voice.photo, wording), { photo: file(voice.face, wording) }],
      user_name: voice.name,
      user_subtitle: wording.text(voice.about),
      background_color: colour('#ffffff'),
    })),
  };
}

/**
 * Returns a `type`, which `blockRecords` checks before `design`; the `design` of a `promo_list`
 * therefore stays inside the part and doesn't reach the outer record. A product code is only
 * written together with a category.
 */
export const liveFields = (block: Live, place: Place) => ({
  type: block.type,
  ...headOf(block, place),
  ...(block.sub && { component_subtitle_text: place.wording.rich(block.sub) }),
  ...(block.category && {
    product: { product_category: block.category, product_code: block.product, theme_code: '' },
    value3: '',
  }),
  ...(block.type === 'theme_selector' && { code: '', displayOn: 'Desktop and Mobile' }),
  ...(block.type === 'promo_list' && { design: '', box_data: [{ text_alignment: 'left', column_count: 4 }] }),
});

export function olderFields(block: OlderBlock, place: Place) {
  // Some older blocks have no `buttons` key, hence the test. The copy leaves the page content
  // untouched, and `olderDesign` below still receives the block with its full list of buttons.
  const shown = 'buttons' in block ? { ...block, buttons: offered(block.buttons) } : block;
  const button = (asked: Button) => buttonRecord(asked, place);
  return { design: olderDesign(block), ...olderRecord(shown, place.wording, place.level, button) };
}
