import type { Product } from './products/product';

/** Bright enough for paper, and the customer's colours stay as they are. */
const light = {
  color: 'fbfaf6',
  baseColor: 'ffffff',
  roughness: 0.6,
  metallic: 0,
  clearCoat: false,
  refraction: 1.5,
  f0Factor: 0.84,
  env: 'env-default.env',
  envColor: '0.93,0.94,0.94,1',
  envIntensity: 0.9,
  lightIntensity: 0.4,
  lights: false,
  bgBlur: 0.6,
  backFaceBlank: true,
  unlit: false,
  isAutoRotate: false,
  speed: 1,
};

/** How far the model is turned and tilted at first, in radians, and the room it takes when it is open, in metres. */
interface Start {
  readonly turned: number;
  readonly tilted: number;
  readonly room: (width: number, height: number) => readonly [wide: number, high: number];
  readonly look?: Partial<typeof light>;
}

const book: Start = { turned: 0.35, tilted: 0.35, room: (width, height) => [1.8 * width, height] };
const calendar: Start = { turned: 0.3, tilted: 0.05, room: (width, height) => [width, 1.1 * height] };
const picture: Start = { turned: 0.5, tilted: 0.1, room: (width, height) => [width, height], look: { roughness: 0.8 } };

/** By the kind of product; those that have no model are missing. */
const starts: Readonly<Record<string, Start>> = {
  PHOTOBOOK: book,
  'SOFTBOOK-': book,
  RINGBOOK: book,
  WALLCALENDAR: calendar,
  YEARPLANNER: calendar,
  YEARCALENDAR: { turned: 0.45, tilted: 0.08, room: (width, height) => [width, 1.05 * height] },
  ADVENTSCAL: { turned: 0.3, tilted: 0.1, room: (width, height) => [1.2 * width, 1.1 * height] },
  BILET: { turned: 0.4, tilted: 0.2, room: (width, height) => [1.7 * width, 1.45 * height] },
  'CARD-SINGLE': { turned: 0.4, tilted: 0.2, room: (width, height) => [1.15 * width, 1.1 * height] },
  CANVAS: picture,
  ACRYLICBOARD: { ...picture, look: { roughness: 0.1, clearCoat: true } },
  MASKEDPAGE: {
    turned: 0.95,
    tilted: 0.3,
    room: () => [0.13, 0.11],
    look: { roughness: 0.15, clearCoat: true, isAutoRotate: true },
  },
};

/** Camera and light of a product's model, which fills about two thirds of the window. Nothing where there is none. */
export function modelLook({ kind, size, gone }: Product) {
  const start = gone ? undefined : starts[kind];
  if (!start) return undefined;
  const [width, height] = size;
  const radius = (Math.max(...start.room(width / 100, height / 100)) * 1.3) / 0.845;
  return {
    ...light,
    model_alpha: `Math.PI / 2 - ${start.turned}`,
    model_beta: `Math.PI / 2 - ${start.tilted}`,
    model_radius: Number(radius.toFixed(2)),
    vector3: '0,0,0',
    cameraAnimationVector3: `0,${(radius * 0.35).toFixed(2)},${(radius * 0.94).toFixed(2)}`,
    ...start.look,
  };
}
