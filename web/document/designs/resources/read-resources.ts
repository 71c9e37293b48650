import type { ThemeResource } from '#web/api/records/themes';
import type { Frame } from '../../placement/looks';
import type { Align } from '../../placement/placement';
import type { Size } from '../../project';
import { withSign } from '../packs/palette';
import { alignOf } from '../packs/read-pack';

/** The kinds of things that the shop offers for pages and photos. */
export type ResourceKind = 'background' | 'overlay' | 'clipart' | 'mask' | 'frame';

export interface Resource {
  readonly kind: ResourceKind;
  /** Group name with the number in the group, or a customer's file name. Empty if the group has no name. */
  readonly name: string;
  readonly file: string;
  /** Size of the picture in pixels. */
  readonly size: Size;
  /** Shared by all colour variants of a design. */
  readonly styleId: string;
  /** Files of all colour variants, including this one. */
  readonly variants?: readonly string[];
  /** The main colour of the picture. */
  readonly colour: string;
  /** The picture is so light that it would be invisible on a white panel. */
  readonly isLight: boolean;
  readonly opacity: number;
  readonly rotation: number;
  /** The part of the picture that stays visible on a page of another shape. The middle by default. */
  readonly across?: Align;
  readonly down?: Align;
  /** Only for frames. */
  readonly frame?: Frame;
  /** The album of a picture that the customer uploaded. */
  readonly albumCode?: string;
  /** Size in pixels of a picture that the customer uploaded. Missing if only its proportions are known. */
  readonly pixels?: Size;
}

/** The variants of a design, or a single resource without a name. */
export interface ResourceGroup {
  readonly id: string;
  readonly name: string;
  readonly members: readonly Resource[];
}

export type ResourceSet = Readonly<Record<ResourceKind, readonly ResourceGroup[]>>;

type StoredKind = 'BACKGROUNDS' | 'OVERLAY' | 'CLIPARTS' | 'MASKS' | 'FRAMES';
type GroupName = 'groupedBGName' | 'groupedCAName' | 'groupedMAName' | 'groupedFRName';

/** The resources in the shop's reply. The list of a kind that the theme doesn't have may be missing. */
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

/** Whether the red part of a colour is at least DD. `false` if the colour can't be read. */
export const isLight = (hexCode?: string): boolean => /^#?(d[d-f]|[ef][\da-f])/i.test(hexCode ?? '');

/** A customer's own picture as a background. Only the proportions of `size` matter. */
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
