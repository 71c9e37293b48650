import type { LayoutBody, LayoutElement, PageLayout } from '#web/api/records/layout';
import type { Page } from '../project';
import { withPhotosInOrder } from './reading-order';

/** An arrangement of photos, texts and months for one side of a page. */
export interface Layout {
  readonly ID: string;
  /** "page", or the kind of cover with "-front" or "-back". */
  readonly layoutType: string;
  /** Number of slots for landscape and for portrait photos. */
  readonly lCounter: number;
  readonly pCounter: number;
  readonly photoCount: number;
  readonly textCount: number;
  /** May be chosen without asking the customer. */
  readonly isDefault: boolean;
  /** Suits any mix of landscape and portrait photos. */
  readonly isUniversal: boolean;
  /** Reaches over both pages of a spread. */
  readonly isAcross?: boolean;
  readonly page: LayoutBody['page'];
  readonly elements: readonly LayoutElement[];
}

/** The design in which a layout shows its month. */
export const monthLook = ({ elements }: Layout): string | undefined =>
  elements.find(({ type }) => type === 'Grid')?.calendarType;

/** The layouts of a product in the order in which they are offered, indexed by id, type and number of photos. */
export class LayoutIndex {
  private readonly ids: ReadonlyMap<string, Layout>;
  private readonly types = new Map<string, Map<number, Layout[]>>();
  /** Layouts for whole spreads. A search for one side's layout never finds them. */
  readonly across: readonly Layout[];

  constructor(readonly all: readonly Layout[]) {
    this.ids = new Map(all.map((layout) => [layout.ID, layout]));
    this.across = all.filter(({ isAcross }) => isAcross);
    for (const layout of all.filter(({ isAcross }) => !isAcross)) {
      const counts = this.types.get(layout.layoutType) ?? new Map<number, Layout[]>();
      counts.set(layout.photoCount, [...(counts.get(layout.photoCount) ?? []), layout]);
      this.types.set(layout.layoutType, counts);
    }
  }

  byId(id: string | undefined): Layout | undefined {
    return id === undefined ? undefined : this.ids.get(id);
  }

  withPhotos(type: string, count: number): readonly Layout[] {
    return this.types.get(type)?.get(count) ?? [];
  }

  /** The numbers of photos for which there are layouts of this type, in ascending order. */
  photoCounts(type: string): readonly number[] {
    return [...(this.types.get(type)?.keys() ?? [])].toSorted((a, b) => a - b);
  }
}

/** Keeps the layouts with the page's design for months, because all months of a calendar look alike. */
export function inLookOf({ objects }: Pick<Page, 'objects'>, layouts: LayoutIndex): LayoutIndex {
  const month = objects.find((object) => object.elementType === 'calendar-grid');
  return month?.calendarType
    ? new LayoutIndex(layouts.all.filter((layout) => monthLook(layout) === month.calendarType))
    : layouts;
}

/** Reads the shop's list of layouts and their bodies. Leaves out layouts that are unreadable or no longer offered. */
export function readLayouts(
  list: readonly PageLayout[],
  bodies: readonly { readonly ID: string; readonly json: string }[],
): LayoutIndex {
  const texts = new Map(bodies.map(({ ID, json }) => [ID, json]));
  const layouts = list
    .filter(({ status }) => status === 'Active')
    .toSorted((a, b) => Number(a.sequence) - Number(b.sequence))
    .flatMap((entry): Layout | [] => {
      const body = readBody(texts.get(entry.ID));
      if (!body) return [];
      const lCounter = entry.layoutCode.split('L').length - 1;
      const countOf = (type: string) => body.elements.filter((element) => element.type === type).length;
      return {
        ID: entry.ID,
        layoutType: entry.layoutType,
        lCounter,
        pCounter: entry.layoutCode.length - lCounter,
        photoCount: countOf('image'),
        textCount: countOf('text'),
        isDefault: entry.isDefault === 'Yes',
        isUniversal: entry.isUniversal === 'Yes',
        isAcross: entry.pagePosition === 'L' && body.elements.some(({ x, w }) => x + w > body.page.w * 1.1),
        ...body,
        elements: withPhotosInOrder(body.elements),
      };
    });
  return new LayoutIndex(layouts);
}

function readBody(json: string | undefined): LayoutBody | undefined {
  try {
    const body = JSON.parse(json ?? '') as Partial<LayoutBody> | null;
    return body?.page && Array.isArray(body.elements) ? (body as LayoutBody) : undefined;
  } catch {
    return undefined;
  }
}
