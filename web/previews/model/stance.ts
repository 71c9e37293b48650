import { traitsOf } from '#web/document/product-traits';
import type { ModelLook } from '../preview-settings';

/** How a product rests while it is looked at, and from where. */
export interface Stance {
  /** `behind`: flat products lie on a table or hang on a wall. `below`: other products stand on the ground. */
  readonly ground: 'behind' | 'below';
  /**
   * Angles between the camera and a position straight in front, to the left and upwards. Readers look from the bottom
   * of the page.
   */
  readonly turned: number;
  readonly raised: number;
  /** Replaces `turned` and `raised` while the product is open. */
  readonly open?: Readonly<Record<'turned' | 'raised', number>>;
  /**
   * How far the product can be turned in either direction, so that its edge never faces the camera. Round products have
   * no edge.
   */
  readonly limit?: number;
  /** The product's back is printed as well, and is seen after the last page. */
  readonly hasBack?: boolean;
  /**
   * Turned pages come to lie next to the product and stay in view. Those of a calendar go over its top and disappear.
   */
  readonly showsTurning?: boolean;
  /** The product is turned and tilted without limits. */
  readonly isFree?: boolean;
}

const limit = Math.PI / 3;
const lies: Stance = {
  ground: 'behind',
  turned: -0.22,
  raised: -0.42,
  open: { turned: 0, raised: -0.5 },
  limit,
  hasBack: true,
  showsTurning: true,
};
const hangs: Stance = { ground: 'behind', turned: 0.12, raised: 0, limit };
const hangsDeep: Stance = { ground: 'behind', turned: 0.4, raised: 0.06, limit };
const stands: Stance = { ground: 'below', turned: -0.3, raised: 0.16, open: { turned: 0, raised: 0.16 }, limit };
const standsRound: Stance = { ground: 'below', turned: 0.95, raised: 0.22 };
const liesFlat: Stance = { ground: 'below', turned: 0, raised: 1 };

/** Space that a closed product takes up. */
type Room = Readonly<Record<'x' | 'y' | 'z', number>>;

export function stanceOf(kind: string, room: Room, { alpha, beta, turningFrom }: ModelLook): Stance {
  const stance = restOf(kind, room);
  // If the shop specifies the view, its model may be built differently.
  const hasShopView = alpha !== undefined || beta !== undefined || !!turningFrom;
  return hasShopView ? { ...stance, hasBack: false, isFree: true } : stance;
}

/** Returns how a product rests, according to its kind or else to its shape. */
function restOf(kind: string, { x: wide, y: high, z: deep }: Room): Stance {
  // The shop's model may already be lying.
  if (high < Math.min(wide, deep)) return liesFlat;
  const traits = traitsOf(kind);
  if (traits.kind === 'BOOK') return lies;
  if (traits.stands) return { ...stands, hasBack: traits.isFoldedCard };
  if (deep > Math.min(wide, high) / 3) return standsRound;
  return traits.kind === 'CALENDAR' || deep < 0.005 ? hangs : hangsDeep;
}
