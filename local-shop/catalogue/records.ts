import { readdirSync } from 'node:fs';
import { fileURLToPath } from 'node:url';
import { yes } from '../fields';
import { categoryOf } from './categories';
import { features } from './features';
import { modelLook } from './model-looks';
import { money } from './postage';
import { priceRecord } from './prices';
import type { Area, Product } from './products/product';
import { products } from './products/products';
import { say } from './words';

const pictures = new Set(readdirSync(fileURLToPath(new URL('../store/pictures/products/', import.meta.url))));

/** Pictures of a product, the one for lists first. */
const picturesOf = (code: string): string[] =>
  [1, 2, 3].map((number) => `${code}-${number}.jpg`).filter((name) => pictures.has(name));

const hasThemes = ({ category, plain }: Product) => category !== 'PRINT' && !plain;

/** Badge with the date in the format of the language: 14.2. or 14/2. */
const dayBadge = (name: string, language: string) => `${name}${language === 'de' ? '' : '-abroad'}.svg`;

/** Badges and texts for a product that is a gift for a certain day. */
export const dateBadges = ({ deadline }: Product, language: string) => ({
  badgeNameActive: deadline ? dayBadge('in-time', language) : null,
  badgeNameInactive: deadline ? dayBadge('too-late', language) : null,
  badgeDescriptionInactive: deadline
    ? say(['Kommt erst nach dem Valentinstag an.', 'Arrives after Valentine’s Day.'], language)
    : '',
});

/** Data of a product for the shop's pages. */
export function productDetails(code: string, product: Product, language: string, oemCode: string) {
  const category = categoryOf(product.category);
  const prices = priceRecord(product, language, oemCode);
  const field = (fieldValue: string, featured = false) => ({ featured: yes(featured), fieldValue });
  const button = product.plain ? say(['In den Warenkorb', 'Add to basket'], language) : say(category.create, language);
  return {
    ...sharedFields(code, product),
    status: isOnSale(product) ? 'Yes' : 'Notavailable',
    isRenderable: yes(!product.plain),
    availableClients: availableClients(product),
    ProductCatLabelText: say(category.one, language),
    maxPage: product.pages.at(-1),
    thumb_image: picturesOf(code).map((thumbImage) => ({ thumbImage })),
    alt: say(product.name, language),
    badgeName: product.sale && !product.gone ? `sale-${language}.svg` : '',
    ...dateBadges(product, language),
    promoBadgeImageUrl: '',
    ispromofeatureAvailable: !!product.sale,
    promofeatureText: null,
    additionalField: {
      breadcrumb_txt: field(button),
      online_text: field(say(product.name, language)),
      online_title: field(say(product.short, language)),
      price_range: field(prices.price_range),
      short_desc: field(`<p>${say(product.about, language)}</p>`),
      short_more_info_link: field(say(['/app/preise', '/app/prices'], language)),
      ...Object.fromEntries(
        Object.entries(features(product, language)).map(([name, text]) => [name, field(text, true)]),
      ),
    },
    isPackage: prices.isPackage,
    showminPageLabelValue: product.category === 'PHOTOBOOK',
    isShowDesignPages: String(!!product.ownDesigns),
    isThemeAllowed: String(hasThemes(product) && !product.ownDesigns),
    printEndSheets: /^(SOFT|RING)BOOK/.test(product.kind),
    coverDetails: coverDetails(code, product, language, oemCode),
    priceDefault: prices,
  };
}

/** Data of a product with which the editors lay out its pages. */
export function editorDetails(code: string, product: Product, language: string, oemCode: string) {
  const name = say(product.name, language);
  const short = say(product.short, language);
  const [shortest, longest] = product.shapes ?? [[0, 0], product.size];
  return {
    id: String(1000 + Object.keys(products).indexOf(code)),
    ...sharedFields(code, product),
    productName: name,
    online_text: name,
    ProductCat: product.category,
    dropdown_menu_txt: short,
    unit: 'cm',
    MinWidth: String(shortest[0]),
    MinHeight: String(shortest[1]),
    MaxWidth: String(longest[0]),
    MaxHeight: String(longest[1]),
    MaxPage: product.most ?? product.pages.at(-1),
    OutputDPI: 300,
    layoutGroupCode: product.layouts,
    additionalField: { online_text: { fieldValue: name }, online_title: { fieldValue: short } },
    coverDetails: coverDetails(code, product, language, oemCode),
    priceDefault: priceRecord(product, language, oemCode),
    settings: JSON.stringify(settingsOf(product)),
  };
}

/** Letters of the editors that already support this kind of product, as in `Product.editors`. */
const supportedEditors = ({ category, kind }: Product): string => {
  if (category === 'PRINT') return kind === 'RETRO' ? 'PI' : 'LI';
  if (['PHOTOBOOK', 'WALLART', 'CALENDAR'].includes(category)) return 'PLI';
  return 'PL';
};

export const availableEditors = (product: Product) => {
  const isOffered = (letter: string) => supportedEditors(product).includes(letter) && product.editors.includes(letter);
  return { 'VIREO-PRO': isOffered('P'), 'VIREO-LITE': isOffered('L'), 'VIREO-INSTANT': isOffered('I') };
};

/** Whether the product can be ordered: it is still made, and has an editor if it needs one. */
export const isOnSale = (product: Product): boolean =>
  !product.gone && (!!product.plain || Object.values(availableEditors(product)).includes(true));

export const availableClients = (product: Product) => ({
  Online: isOnSale(product),
  Offline: isOnSale(product),
  iOS: false,
  Android: false,
});

/** Products that are seen from a distance need a lower resolution than products held in the hand. */
const resolution = {
  far: { DPI: '72', LDPI: '50', HDPI: '100' },
  near: { DPI: '120', LDPI: '80', HDPI: '180' },
};

function sharedFields(productCode: string, product: Product) {
  return {
    productCode,
    preview: product.kind,
    preview_type: product.type ?? 'FIX',
    Width: String(product.size[0]),
    Height: String(product.size[1]),
    Bleed: String(product.bleed ?? 0.3),
    MinPage: product.pages[0],
    PageRange: product.pages.join(','),
    minPhotoCount: String(product.photos[0]),
    maxPhotoCount: String(product.photos[1]),
    ...resolution[product.category === 'WALLART' ? 'far' : 'near'],
    idpageGroupCode: product.layouts,
    defaultTheme: product.theme ?? '',
    showDesignPopup: product.kind === 'YEARCALENDAR',
  };
}

function coverDetails(code: string, product: Product, language: string, oemCode: string) {
  return (product.covers ?? []).map((cover) => ({
    coverCode: cover.code,
    coverType: cover.type,
    isDefault: yes(!cover.price),
    title: say(cover.name, language),
    description: say(cover.about, language),
    thumb: `${code}_${cover.code}.png`,
    coverwidth: String(cover.width),
    coverheight: String(cover.height),
    coverbleed: String(cover.bleed),
    jointSetArea: String(cover.joint),
    coverEditAreaX: String(cover.bleed),
    coverEditAreaY: String(cover.bleed),
    coverEditAreaW: String(cover.width),
    coverEditAreaH: String(cover.height),
    price: money(cover.price, oemCode),
    spineThickness: cover.spine.map(([maxPage, spineWidth], step) => ({
      minPage: step ? cover.spine[step - 1]![0] + 1 : 1,
      maxPage,
      spineWidth,
    })),
  }));
}

/** Default for months: a photo with the month below it. */
const wallMonths: NonNullable<Product['months']> = {
  photos: [0, 0, 100, 62],
  look: 'classic-box',
  area: [4, 65, 92, 32],
};

const areaRecord = ([x, y, w, h]: Area) => ({ x, y, w, h });

/** Layout group for the photos beside a month, chosen by the shape of their area. */
function besideMonth([, , width, height]: Area): string {
  if (width < 100) return 'CAL_BESIDE';
  return height > 50 ? 'CAL_PHOTO' : 'CAL_STRIP';
}

/** Default font size in points. Texts on a wall or table are read from further away and need a larger font. */
function defaultFontSize({ category, size: [, height] }: Product): number {
  if (category === 'GIFT') return 28;
  return height < 16 ? 12 : height < 35 ? 16 : Math.round(height * 0.8);
}

export function settingsOf(product: Product) {
  const { category, layouts, photographed, pageNames } = product;
  const hasMonths = category === 'CALENDAR' && product.pages[0]! > 3;
  const { photos, front = [0, 0, 100, 100], look, area, members, type } = product.months ?? wallMonths;
  const padding = { top: 0.3, right: 0.3, bottom: 0.3, left: 0.3 };
  const model = modelLook(product);
  return {
    preview: [{ ...model, ...(photographed && flatPreview(photographed)) }],
    previewType: [photographed && '2d', model && '3d'].filter(Boolean).join() || '2d',
    isTransparentPreview: !!product.clear,
    isBigPreviewAllowed: true,
    includeBleed: false,
    showMask: !!product.mask,
    isOrientationAllowed: !!product.turns,
    showLayer: true,
    showUserSettings: true,
    isUploadOriginal: category === 'WALLART',
    isShowDesignPages: hasThemes(product),
    isThemeAllowed: hasThemes(product),
    defaultTheme: product.theme ?? '',
    TB_isPageAutoLayout: true,
    addLayoutGroupCode: product.turns ? layouts.replace('_LS', '_PT') : '',
    ...(pageNames && { pageKeys: pageNames }),
    defaultFontSize: defaultFontSize(product),
    fontSizeValues: '6,7,8,9,10,11,12,14,16,18,20,24,28,32,36,40,48,56,64,72,96',
    ...(hasMonths && {
      layoutInfo: [
        {
          layout_area: [
            {
              page: { ...areaRecord(photos), layoutGroupCode: besideMonth(photos) },
              cover: { ...areaRecord(front), layoutGroupCode: layouts },
            },
          ],
          grid_area: { ...areaRecord(area), gridGroupCode: look, padding, ...(type && { fontScale: type }) },
          ...(members && { family_grid_area: { ...areaRecord(members), padding } }),
        },
      ],
    }),
    openEditor: 'same',
  };
}

/** Position of the page in the product's photograph, both upright and turned. */
function flatPreview({ place: [left, top, owidth, oheight], turned }: NonNullable<Product['photographed']>) {
  const [rotatedLeft, rotatedTop] = turned ?? [left, top];
  const middle = { alignH: 'center', alignV: 'center', rotatedAlignH: 'center', rotatedAlignV: 'center' };
  return { owidth, oheight, areaWidth: 1600, areaHeight: 1200, left, top, rotatedLeft, rotatedTop, ...middle };
}
