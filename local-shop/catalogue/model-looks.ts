import type { Product } from './products/product';

/** What the surface of a product is like. From where it is seen and how it is lit is left to the program. */
const surface = {
  color: 'fbfaf6',
  baseColor: 'ffffff',
  roughness: 0.6,
  metallic: 0,
  clearCoat: false,
  envColor: '0.93,0.94,0.94,1',
  backFaceBlank: true,
  vector3: '0,0,0',
  speed: 1,
};

/** By the kind of product; those that have no model are missing. */
const surfaces: Readonly<Record<string, Partial<typeof surface> & { readonly isAutoRotate?: boolean }>> = {
  PHOTOBOOK: {},
  'SOFTBOOK-': {},
  RINGBOOK: {},
  WALLCALENDAR: {},
  YEARPLANNER: {},
  YEARCALENDAR: {},
  ADVENTSCAL: {},
  BILET: {},
  'CARD-SINGLE': {},
  CANVAS: { roughness: 0.8 },
  ACRYLICBOARD: { roughness: 0.1, clearCoat: true },
  MASKEDPAGE: { roughness: 0.15, clearCoat: true, isAutoRotate: true },
};

/** How a product's model looks; nothing where there is none. */
export function modelLook({ kind, gone }: Product) {
  const own = gone ? undefined : surfaces[kind];
  return own && { ...surface, ...own };
}
