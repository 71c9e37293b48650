/*
 * Turns a loosely typed product reply into a `ProductInfo`. Small converters at the top replace
 * missing or mistyped values with an empty record, list or string, zero or `false`, so the readers
 * below can reach into nested data without checking it first. `readProduct` runs the readers for
 * settings, page range, covers and materials and merges their results into one object. No state is
 * kept between calls.
 */
import { type Material, materials, productOptions } from '#web/api/options';
import { pricedOption } from '#web/api/records/price';
import type { CoverInfo, ProductInfo, ProductOption } from './context';

type Raw = Readonly<Record<string, unknown>>;

const record = (value: unknown): Raw =>
  value !== null && typeof value === 'object' && !Array.isArray(value) ? (value as Raw) : {};
/**
 * Entries that aren't objects become empty records instead of being dropped, so the list keeps its
 * length.
 */
const records = (value: unknown): readonly Raw[] => (Array.isArray(value) ? value.map(record) : []);
/**
 * Booleans, null and objects give an empty string, which lets callers chain fallbacks with `||`.
 * The number 0 gives "0", which is truthy and so stops such a chain.
 */
const text = (value: unknown): string =>
  typeof value === 'string' || typeof value === 'number' ? String(value).trim() : '';
/** The shop sends most numbers as text. */
const number = (value: unknown): number => Number.parseFloat(text(value)) || 0;
/**
 * Only the word counts, in any case: a boolean `true` gives `false` here.
 */
const isYes = (value: unknown): boolean => text(value).toLowerCase() === 'yes';

/** Reads an `EditorProductDetail` of the shop. */
export function readProduct(reply: unknown): ProductInfo {
  const raw = record(reply);
  // Read before the result is built, because `defaultTheme` falls back on the settings.
  const settings = readSettings(raw['settings']);
  return {
    id: text(raw['id']) || text(raw['ID']),
    productCode: text(raw['productCode']),
    // The cart shows the same name.
    name: text(raw['online_text']) || text(raw['productName']),
    shortName: text(raw['dropdown_menu_txt']) || text(raw['productName']),
    preview: text(raw['preview']),
    previewType: text(raw['preview_type']) || text(raw['preview']),
    width: number(raw['Width']),
    height: number(raw['Height']),
    bleed: number(raw['Bleed']),
    minWidth: number(raw['MinWidth']),
    minHeight: number(raw['MinHeight']),
    maxWidth: number(raw['MaxWidth']),
    maxHeight: number(raw['MaxHeight']),
    minPage: number(raw['MinPage']) || 1,
    maxPage: number(raw['MaxPage']) || 1,
    minPhotoCount: number(raw['minPhotoCount']),
    maxPhotoCount: number(raw['maxPhotoCount']),
    pageRange: readPageRange(raw['PageRange']),
    dpi: number(raw['DPI']),
    ldpi: number(raw['LDPI']),
    hdpi: number(raw['HDPI']),
    outputDpi: number(raw['OutputDPI']),
    layoutGroupCode: text(raw['layoutGroupCode']),
    idpageGroupCode: text(raw['idpageGroupCode']),
    defaultTheme: text(raw['defaultTheme']) || text(settings['defaultTheme']),
    beginsWithDesigns: raw['showDesignPopup'] === true,
    covers: records(raw['coverDetails']).map(readCover),
    ...readMaterials(record(raw['priceDefault'])),
    settings,
  };
}

/** Reads the materials from the price list, which has one entry for each price tier of a material. */
function readMaterials(prices: Raw): Pick<ProductInfo, (typeof productOptions)[Material]['offered']> {
  const entries = materials.map((kind) => {
    const all = records(prices[kind]).map((raw): ProductOption => {
      const { code, name, description, colorCode, isDefault } = pricedOption(kind).read(raw);
      return { code, name, description, colorCode, isDefault: isYes(isDefault) };
    });
    // Keeps the first entry of each code, in the order of the list. Tiers with the codes A, A, B
    // give A, B, and A's name and `isDefault` come from its first tier.
    const unique = all.filter((each, index) => all.findIndex(({ code }) => code === each.code) === index);
    return [productOptions[kind].offered, unique];
  });
  // `Object.fromEntries` loses the names of the keys, so the cast restores the declared type.
  return Object.fromEntries(entries) as ReturnType<typeof readMaterials>;
}

/**
 * A cover without `spineThickness` gets an empty list, and missing measures become 0.
 */
const readCover = (raw: Raw): CoverInfo => ({
  code: text(raw['coverCode']),
  coverType: text(raw['coverType']),
  isDefault: isYes(raw['isDefault']),
  name: text(raw['title']),
  description: text(raw['description']),
  thumb: text(raw['thumb']),
  width: number(raw['coverwidth']),
  height: number(raw['coverheight']),
  bleed: number(raw['coverbleed']),
  jointSetArea: number(raw['jointSetArea']),
  editArea: {
    x: number(raw['coverEditAreaX']),
    y: number(raw['coverEditAreaY']),
    width: number(raw['coverEditAreaW']),
    height: number(raw['coverEditAreaH']),
  },
  spineThickness: records(raw['spineThickness']).map((row) => ({
    minPage: number(row['minPage']),
    maxPage: number(row['maxPage']),
    spineWidth: number(row['spineWidth']),
  })),
});

function readPageRange(value: unknown): readonly number[] {
  // Accepts a list or text separated by commas. "40, 20,,x" gives 20, 40, because blank and
  // unreadable parts become 0 and are filtered out. Duplicates stay.
  const entries = Array.isArray(value) ? value : text(value).split(',');
  return entries
    .map(number)
    .filter((count) => count > 0)
    .sort((a, b) => a - b);
}

/** Reads the settings from their JSON, which may contain arrows instead of line breaks, and booleans as strings. */
function readSettings(value: unknown): Raw {
  let settings = value;
  if (typeof value === 'string')
    try {
      // The arrows have to go before parsing, since JSON allows none between its tokens.
      settings = JSON.parse(value.replaceAll('↵', ''));
    } catch {
      // Unreadable JSON ends as empty settings, because `record` turns `undefined` into an empty
      // record.
      settings = undefined;
    }
  // Only the exact strings "true" and "false" at the top level are converted. Nested values stay
  // as they are.
  const asTruth = (entry: unknown): unknown => (entry === 'true' || entry === 'false' ? entry === 'true' : entry);
  return Object.fromEntries(Object.entries(record(settings)).map(([key, entry]) => [key, asTruth(entry)]));
}
