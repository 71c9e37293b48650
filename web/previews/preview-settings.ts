import type { ProductInfo, ProductOption } from '#web/document/context';
import { hasCover } from '#web/document/product-rules';
import { productKind, traitsOf } from '#web/document/product-traits';
import { valueOf } from './model/arithmetic';

type Raw = Readonly<Record<string, unknown>>;
const record = (value: unknown): Raw => (value !== null && typeof value === 'object' ? (value as Raw) : {});
const number = (value: unknown, otherwise: number): number => {
  const read = typeof value === 'string' && value.trim() ? Number(value) : value;
  return typeof read === 'number' && Number.isFinite(read) ? read : otherwise;
};
const text = (value: unknown): string => (typeof value === 'string' ? value.trim() : '');
const is = (value: unknown): boolean => value === true || text(value).toLowerCase() === 'true';

/** What a paper or another surface looks like. Colours are six hexadecimal digits after "#". */
export interface Surface {
  readonly color: string;
  readonly baseColor: string;
  readonly roughness: number;
  readonly metallic: number;
  readonly clearCoat: boolean;
}

export type Vector = readonly [x: number, y: number, z: number];

/** What a product looks like in its 3D preview and how it is placed, in metres and radians. */
export interface ModelLook extends Surface {
  readonly alpha?: number;
  readonly beta?: number;
  readonly radius?: number;
  /** Position of the model. */
  readonly position: Vector;
  /** Position of the camera while pages turn. */
  readonly turningFrom?: Vector;
  readonly isAutoRotate: boolean;
  readonly speed: number;
  /** File name of a normal map. */
  readonly texture: string;
  readonly env: string;
  /** Whether the shop has chosen the surroundings, which then also light dull paper. */
  readonly hasOwnEnv: boolean;
  /** Colour of a plain background that replaces the surroundings. */
  readonly envColor?: readonly number[];
  readonly envIntensity: number;
  readonly lightIntensity: number;
  readonly lights: boolean;
  readonly bgBlur: number;
  readonly backFaceBlank: boolean;
  readonly unlit: boolean;
  readonly refraction: number;
  readonly f0Factor: number;
  /** Page indexes of meshes whose names don't contain them. */
  readonly meshMap: Readonly<Record<string, number>>;
}

export type PreviewKind = '2d' | '3d';

/** Returns the product's settings for its previews. */
export const previewOf = ({ settings }: Pick<ProductInfo, 'settings'>): Raw =>
  record(Array.isArray(settings['preview']) ? settings['preview'][0] : undefined);

/** Returns the kinds of previews that the shop has for a product, with the initial one first. */
export function previewKinds({ settings }: Pick<ProductInfo, 'settings'>): readonly PreviewKind[] {
  const kinds = text(settings['previewType']).split(',');
  return (['3d', '2d'] as const).filter((kind) => kinds.includes(kind));
}

/**
 * Whether a product is leafed through, such as a book or a calendar with months. Everything else is shown as a whole.
 */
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
    // With a speed of 0, the pages would never turn.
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

/** Returns the look of a paper. Everything that the paper doesn't define comes from the product's settings. */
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

/**
 * Whether the product's own surface is visible where the page is blank. This applies to products that aren't made of
 * paper.
 */
export const isTransparent = ({ preview, settings }: ProductInfo): boolean =>
  traitsOf(preview).isShownAround && is(settings['isTransparentPreview']);

export const includesBleed = ({ settings }: ProductInfo): boolean => is(settings['includeBleed']);

export const isInPage = ({ preview }: Pick<ProductInfo, 'preview'>): boolean => productKind(preview) === 'INPAGE';
