import type { ThemeResource } from '#web/api/records/themes';
import type { Frame } from '../../placement/looks';
import type { Align } from '../../placement/placement';
import type { Size } from '../../project';
import { withSign } from '../packs/palette';
import { alignOf } from '../packs/read-pack';

/** What the shop offers to put on pages and photos. */
export type ResourceKind = 'background' | 'overlay' | 'clipart' | 'mask' | 'frame';

export interface Resource {
  readonly kind: ResourceKind;
  /** Its group's name with its number there, or a customer's own file; empty where the shop has only a number. */
  readonly name: string;
  readonly file: string;
  /** The picture's own size, in pixels. */
  readonly size: Size;
  /** Colour variants of one design share it. */
  readonly styleId: string;
  /** Files of all colour variants, its own among them. */
  readonly variants?: readonly string[];
  /** The colour that the picture has most of. */
  readonly colour: string;
  /** White on a white panel couldn't be seen. */
  readonly isLight: boolean;
  readonly opacity: number;
  readonly rotation: number;
  /** The part of the picture that stays on a page of another shape; its middle where they are missing. */
  readonly across?: Align;
  readonly down?: Align;
  /** Of frames. */
  readonly frame?: Frame;
  /** A picture of the customer's own lies in this album. */
  readonly albumCode?: string;
  /** Pixels of a customer's own picture; missing where only its shape is known. */
  readonly pixels?: Size;
}

/** Variants of one design, or a single thing without a name. */
export interface ResourceGroup {
  readonly id: string;
  readonly name: string;
  readonly members: readonly Resource[];
}

export type ResourceSet = Readonly<Record<ResourceKind, readonly ResourceGroup[]>>;

type StoredKind = 'BACKGROUNDS' | 'OVERLAY' | 'CLIPARTS' | 'MASKS' | 'FRAMES';
type GroupName = 'groupedBGName' | 'groupedCAName' | 'groupedMAName' | 'groupedFRName';

/** As the shop answers it; a theme that lacks a kind of things may lack its list. */
export type StoredResources = Partial<Record<StoredKind, readonly ThemeResource[]>> & {
  readonly groupedStyles?: readonly ({ readonly styleId: string } & Partial<Record<GroupName, string>>)[];
};

const kinds: Readonly<Record<ResourceKind, readonly [StoredKind, GroupName]>> = {
  background: ['BACKGROUNDS', 'groupedBGName'],
  overlay: ['OVERLAY', 'groupedBGName'],
  clipart: ['CLIPARTS', 'groupedCAName'],
  mask: ['MASKS', 'groupedMAName'],
  frame: ['FRAMES', 'groupedFRName'],
};

/** The resources of a theme by kind and group, in the shop's order. */
export function readResources(stored: StoredResources): ResourceSet {
  const styles = new Map((stored.groupedStyles ?? []).map((style) => [style.styleId, style]));
  const groupsOf = (kind: ResourceKind): readonly ResourceGroup[] => {
    const [list, groupName] = kinds[kind];
    const groups = new Map<string, { id: string; name: string; members: Resource[] }>();
    for (const record of stored[list] ?? []) {
      if (!record.thumbImage) continue;
      const style = styles.get(record.styleId);
      const id = style ? record.styleId : record.thumbImage;
      const group = groups.get(id) ?? { id, name: style?.[groupName] ?? '', members: [] };
      group.members.push(readResource(kind, record));
      groups.set(id, group);
    }
    return [...groups.values()].map(({ members, ...group }) => ({
      ...group,
      members: members.map((member, index) => ({
        ...member,
        variants: members.map(({ file }) => file),
        name: group.name && members.length > 1 ? `${group.name} ${index + 1}` : group.name,
      })),
    }));
  };
  return Object.fromEntries(
    (Object.keys(kinds) as ResourceKind[]).map((kind) => [kind, groupsOf(kind)]),
  ) as ResourceSet;
}

function readResource(kind: ResourceKind, record: ThemeResource): Resource {
  const { thumbImage: file, styleId, transparency, rotation } = record;
  const percent = Number.parseFloat(transparency);
  return {
    kind,
    name: '',
    file,
    size: { width: Number(record.resourceWidth) || 0, height: Number(record.resourceHeight) || 0 },
    styleId,
    colour: record.hexCode ? withSign(record.hexCode) : '',
    isLight: isLight(record.hexCode),
    opacity: percent >= 0 ? Math.min(percent / 100, 1) : 1,
    rotation: Number(rotation) || 0,
    across: alignOf(record.horigentalAlignment),
    down: alignOf(record.verticalAlignment),
    ...(kind === 'frame' && {
      frame: {
        maskFile: record.maskResourceFile || file,
        overlayFile: record.overlayResourceFile || file,
        orientations: record.orientations,
      },
    }),
  };
}

/** A colour whose red is at least DD; one that can't be read is not. */
export const isLight = (hexCode?: string): boolean => /^#?(d[d-f]|[ef][\da-f])/i.test(hexCode ?? '');

/** A picture of the customer's own as a background. For its `size` only the shape counts. */
export const ownBackground = (file: string, albumCode: string, size: Size, pixels?: Size, name = ''): Resource => ({
  kind: 'background',
  name,
  file,
  albumCode,
  size,
  pixels,
  styleId: '',
  colour: '',
  isLight: false,
  opacity: 1,
  rotation: 0,
});
