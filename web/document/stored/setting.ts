import { ProductInfo, ProjectContext } from '../context';
import { getEditorType } from '../product-rules';
import { CalendarRange, DayEntry, DesignPack, Month, Project } from '../project';
import { escapeXml, plainNumber } from './xml';
import { Reading, toNumber } from './node';

export const attributes = (values: Readonly<Record<string, string | number | undefined>>): string =>
  Object.entries(values)
    .map(([name, value]) => (value === undefined ? '' : ` ${name}="${attribute(value)}"`))
    .join('');
const attribute = (value: string | number): string =>
  typeof value === 'number' ? plainNumber(value) : escapeXml(value);

export const childrenOf = (parent: Element | undefined, tag: string): readonly Element[] =>
  [...(parent?.children ?? [])].filter(({ tagName }) => tagName === tag);
/** An attribute's text; nothing where it is missing or empty. */
export const textOf = (element: Element | undefined, name: string): string | undefined =>
  element?.getAttribute(name) || undefined;
export const numberOf = (element: Element | undefined, name: string): number => toNumber(textOf(element, name)) ?? 0;

export function writeSetting(project: Project, { product }: ProjectContext, isPrint: boolean): string {
  const { packCode, colours } = project.design ?? {};
  const events = project.calendar?.entries ?? [];
  return (
    '<setting><barcode XPOS="0" YPOS="0" WIDTH="0" HEIGHT="0" source="data/resource/"/>' +
    '<bindingType XPOS="0" YPOS="0" WIDTH="0" HEIGHT="0" spiralClose="data/resource/spiral-close.png"' +
    ' spiralOpen="data/resource/spiral-open.png"/>' +
    `<productDetails${attributes(isPrint ? printDetails(product) : productDetails(product))}/>` +
    (packCode ? `<packData${attributes({ packCode })}/>` : '') +
    (colours ? writeColours(colours) : '') +
    (events.length ? `<calendarEvents>${events.map(writeEvent).join('')}</calendarEvents>` : '') +
    (isPrint ? `<packageIds>${(project.packageIds ?? []).map(writeRelated).join('')}</packageIds>` : '') +
    '</setting>'
  );
}

const productDetails = (product: ProductInfo) => ({
  id: product.id || product.productCode,
  style: '',
  addMultiplePage: '0',
  albumName: product.preview,
  name: product.preview,
  templateWidth: product.width,
  templateHeight: product.height,
  total: '1',
  bleed: product.bleed,
  price: '0.00',
  dpi: product.dpi,
  preview: product.preview,
  editPage: '',
  maxCard: '1',
  minCard: '1',
  maxPage: product.maxPage,
  minPage: product.minPage,
});

const printDetails = (product: ProductInfo) => ({
  id: product.productCode,
  albumName: '',
  name: '',
  templateWidth: product.width,
  templateHeight: product.height,
  bleed: product.bleed,
});

const writeColours = ({ setId, colors }: NonNullable<DesignPack['colours']>): string =>
  `<globalStyle${attributes({ setId })}>` +
  colors.map(({ hexCode, isDefault }) => `<color${attributes({ hexCode, isDefault: `${isDefault}` })}/>`).join('') +
  '</globalStyle>';

const twoDigits = (value: number): string => String(value).padStart(2, '0');

/** Days are written as in the shop's own lists of events, so that they are found again by their text. */
const writeEvent = ({ year, month, date, member, text, color }: DayEntry): string =>
  `<event${attributes({ year, month: twoDigits(month + 1), date: twoDigits(date), member, text, color })}/>`;

type Related = NonNullable<Project['packageIds']>[number];
const writeRelated = ({ projectId, productCode }: Related): string =>
  `<projectInfo${attributes({ projectId, productCode })}/>`;

/** What the document says of all inner pages: the paper and, for a calendar, its months. */
export function layoutAttributes({ calendar, paper }: Project, { product }: ProjectContext, isPrint: boolean): string {
  const isCalendar = getEditorType(product.preview) === 'CALENDAR';
  const hasResolution = !isCalendar && (!!paper || isPrint);
  return attributes({
    textVersion: '2',
    paperCode: paper || undefined,
    pixelPerUint: hasResolution ? '72' : undefined,
    textPerReduced: '1',
    screenDPI: hasResolution ? '200' : undefined,
    ...(isCalendar && calendar
      ? {
          startMonth: calendar.first.month,
          startYear: calendar.first.year,
          endMonth: calendar.last.month,
          endYear: calendar.last.year,
          selectedCalendarLang: calendar.language,
          selectedCalendarHoliday: calendar.holidays,
        }
      : {}),
  });
}

export function readDesign(template: Element, setting: Element | undefined): DesignPack | undefined {
  const packCode = textOf(childrenOf(setting, 'packData')[0], 'packCode') ?? textOf(template, 'selectedPackCode');
  const [style] = childrenOf(setting, 'globalStyle');
  const colors = childrenOf(style, 'color').map((color) => ({
    hexCode: textOf(color, 'hexCode') ?? '',
    isDefault: /^(true|yes)$/i.test(textOf(color, 'isDefault') ?? ''),
  }));
  const colours = style && { setId: textOf(style, 'setId') ?? '', colors };
  return packCode || colours ? { packCode, colours } : undefined;
}

export function readRelated(setting: Element | undefined): Project['packageIds'] {
  const [list] = childrenOf(setting, 'packageIds');
  return (
    list &&
    childrenOf(list, 'projectInfo').map((project) => ({
      projectId: textOf(project, 'projectId') ?? '',
      productCode: textOf(project, 'productCode') ?? '',
    }))
  );
}

/** The simple editor counts months from 1, all others from 0. */
export function readCalendar(
  layout: Element | undefined,
  setting: Element | undefined,
  { isSimple }: Reading,
): CalendarRange | undefined {
  const entries = childrenOf(childrenOf(setting, 'calendarEvents')[0], 'event').map(readEvent);
  const readMonth = (which: 'start' | 'end'): Month | undefined => {
    const month = toNumber(textOf(layout, `${which}Month`));
    const year = toNumber(textOf(layout, `${which}Year`));
    if (month === undefined || year === undefined) return undefined;
    return { year, month: isSimple ? Math.max(0, month - 1) : month };
  };
  // Family calendars were stored with events but without their months.
  const first = readMonth('start') ?? (entries[0] && { year: entries[0].year, month: 0 });
  if (!first) return undefined;
  return {
    first,
    last: readMonth('end') ?? { year: first.year, month: 11 },
    language: textOf(layout, 'selectedCalendarLang') ?? '',
    holidays: textOf(layout, 'selectedCalendarHoliday') ?? '',
    entries,
  };
}

const readEvent = (event: Element): DayEntry => ({
  year: numberOf(event, 'year'),
  month: numberOf(event, 'month') - 1,
  date: numberOf(event, 'date'),
  text: textOf(event, 'text') ?? '',
  color: textOf(event, 'color') ?? '',
  member: textOf(event, 'member'),
});
