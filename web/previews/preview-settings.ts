import type { ProductInfo, ProductOption } from '#web/document/context';
import { hasCover } from '#web/document/product-rules';
import { productKind } from '#web/document/product-traits';
import { valueOf } from './model/arithmetic';

type Raw = Readonly<Record<string, unknown>>;
const record = (value: unknown): Raw => (value !== null && typeof value === 'object' ? (value as Raw) : {});
const number = (value: unknown, otherwise: number): number => {
  const read = typeof value === 'string' && value.trim() ? Number(value) : value;
  return typeof read === 'number' && Number.isFinite(read) ? read : otherwise;
};
const text = (value: unknown): string => (typeof value === 'string' ? value.trim() : '');
const is = (value: unknown): boolean => value === true || text(value).toLowerCase() === 'true';

/** What a paper or a surface looks like. Colours are six digits behind "#". */
export interface Surface {
  readonly color: string;
  readonly baseColor: string;
  readonly roughness: number;
  readonly metallic: number;
  readonly clearCoat: boolean;
}

export type Vector = readonly [x: number, y: number, z: number];

/** How a product stands in its 3D preview, in metres and radians. */
export interface ModelLook extends Surface {
  readonly alpha?: number;
  readonly beta?: number;
  readonly radius?: number;
  /** Where the model stands. */
  readonly position: Vector;
  /** Where the camera goes to watch pages turn. */
  readonly turningFrom?: Vector;
  readonly isAutoRotate: boolean;
  readonly speed: number;
  /** File of a normal map. */
  readonly texture: string;
  readonly env: string;
  /** The shop has chosen the surroundings: even dull paper is lit by them. */
  readonly hasOwnEnv: boolean;
  /** A plain ground instead of the surroundings. */
  readonly envColor?: readonly number[];
  readonly envIntensity: number;
  readonly lightIntensity: number;
  readonly lights: boolean;
  readonly bgBlur: number;
  readonly backFaceBlank: boolean;
  readonly unlit: boolean;
  readonly refraction: number;
  readonly f0Factor: number;
  /** Page index of a mesh, where its name doesn't say it. */
  readonly meshMap: Readonly<Record<string, number>>;
}

export type PreviewKind = '2d' | '3d';

/** What the product's settings say of its previews. */
export const previewOf = ({ settings }: Pick<ProductInfo, 'settings'>): Raw =>
  record(Array.isArray(settings['preview']) ? settings['preview'][0] : undefined);

/** The previews that the shop has of a product, the one that opens first in front. */
export function previewKinds({ settings }: Pick<ProductInfo, 'settings'>): readonly PreviewKind[] {
  const kinds = text(settings['previewType']).split(',');
  return (['3d', '2d'] as const).filter((kind) => kinds.includes(kind));
}

/** Books and calendars with months are leafed through; everything else is seen as one thing. */
export const isLeafedThrough = ({ preview }: Pick<ProductInfo, 'preview'>): boolean => hasCover(preview);

export function modelLook({ settings }: Pick<ProductInfo, 'settings'>): ModelLook {
  const raw = previewOf({ settings });
  const colours = numbers(raw['envColor']);
  return {
    ...surface(raw, { color: '#ffffff', baseColor: '#ffffff', roughness: 0.6, metallic: 0, clearCoat: false }),
    alpha: angle(raw['model_alpha']),
    beta: angle(raw['model_beta']),
    radius: number(raw['model_radius'], 0) || undefined,
    position: vector(raw['vector3']) ?? [0, 0, 0],
    turningFrom: vector(raw['cameraAnimationVector3']),
    isAutoRotate: is(raw['isAutoRotate']),
    // At no speed its pages would never turn.
    speed: number(raw['speed'], 0) || 1,
    texture: text(raw['texture']),
    env: text(raw['env']) || 'env-default.env',
    hasOwnEnv: !!text(raw['env']),
    envColor: colours.length === 4 ? colours : hexColour(raw['envColor']),
    envIntensity: number(raw['envIntensity'], 0.7),
    lightIntensity: number(raw['lightIntensity'], 0.7),
    lights: is(raw['lights']),
    bgBlur: number(raw['bgBlur'], 0.6),
    backFaceBlank: is(raw['backFaceBlank']),
    unlit: is(raw['unlit']),
    refraction: number(raw['refraction'], 1.5),
    f0Factor: number(raw['f0Factor'], 0.84),
    meshMap: Object.fromEntries(Object.entries(record(raw['meshMap'])).map(([name, page]) => [name, number(page, 0)])),
  };
}

/** The look of a paper; what it leaves open is as the product's settings say. */
export function paperSurface(paper: Pick<ProductOption, 'colorCode'> | undefined, look: Surface): Surface {
  try {
    return surface(record(JSON.parse(paper?.colorCode || '{}')), look);
  } catch {
    return look;
  }
}

const surface = (raw: Raw, otherwise: Surface): Surface => ({
  color: colour(raw['color']) ?? otherwise.color,
  baseColor: colour(raw['baseColor']) ?? otherwise.baseColor,
  roughness: number(raw['roughness'], otherwise.roughness),
  metallic: number(raw['metallic'], otherwise.metallic),
  clearCoat: 'clearCoat' in raw ? is(raw['clearCoat']) : otherwise.clearCoat,
});

const colour = (value: unknown): string | undefined => {
  const digits = /^#?([\da-f]{6})$/i.exec(text(value))?.[1];
  return digits && `#${digits}`;
};
const hexColour = (value: unknown): readonly number[] | undefined => {
  const hex = colour(value);
  if (!hex) return undefined;
  return [...[1, 3, 5].map((at) => Number.parseInt(hex.slice(at, at + 2), 16) / 255), 1];
};
const angle = (value: unknown) => (typeof value === 'number' ? value : valueOf(text(value)));
const numbers = (value: unknown): readonly number[] => {
  const parts = text(value).split(',').map(Number);
  return parts.every(Number.isFinite) ? parts : [];
};
const vector = (value: unknown): Vector | undefined => {
  const parts = numbers(value);
  return parts.length === 3 ? [parts[0]!, parts[1]!, parts[2]!] : undefined;
};

/** Things that aren't paper show their own surface where the page is blank. */
export const isTransparent = ({ preview, settings }: ProductInfo): boolean =>
  preview === 'MASKEDPAGE' && is(settings['isTransparentPreview']);

export const includesBleed = ({ settings }: ProductInfo): boolean => is(settings['includeBleed']);

export const isInPage = ({ preview }: Pick<ProductInfo, 'preview'>): boolean => productKind(preview) === 'INPAGE';
