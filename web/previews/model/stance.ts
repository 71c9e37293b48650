import { productKind } from '#web/document/product-traits';
import type { ModelLook } from '../preview-settings';

/** How a product rests while it is looked at, and from where. */
export interface Stance {
  /** Flat things lie on a table or hang on a wall, which is behind them; others stand on it. */
  readonly ground: 'behind' | 'below';
  /** How far the eye is from straight in front: to the left, and up. A reader looks from the foot of the page. */
  readonly turned: number;
  readonly raised: number;
  /** How far the eye is from straight in front of the open product. */
  readonly open?: Readonly<Record<'turned' | 'raised', number>>;
  /** How far it can be turned either way, so that it isn't seen from its edge. A round thing has no edge. */
  readonly limit?: number;
  /** The product's back is printed as well, and is seen after the last page. */
  readonly hasBack?: boolean;
  /** Turned pages come to lie beside the product, and stay in view. Those of a calendar go over its top, and away. */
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
const isRound: Stance = { ground: 'below', turned: 0.95, raised: 0.22 };
const liesFlat: Stance = { ground: 'below', turned: 0, raised: 1 };

/** The room that a closed product takes. */
type Room = Readonly<Record<'x' | 'y' | 'z', number>>;

export function stanceOf(kind: string, room: Room, { alpha, beta, turningFrom }: ModelLook): Stance {
  const stance = restOf(kind, room);
  // A shop that says from where its product is seen may have built it otherwise.
  const isShops = alpha !== undefined || beta !== undefined || !!turningFrom;
  return isShops ? { ...stance, hasBack: false, isFree: true } : stance;
}

/** How a product rests: by its kind, and where that doesn't tell by its shape. */
function restOf(kind: string, { x: wide, y: high, z: deep }: Room): Stance {
  // A shop's model may lie already.
  if (high < Math.min(wide, deep)) return liesFlat;
  const type = productKind(kind);
  if (type === 'BOOK') return lies;
  if (kind === 'DESKCALENDAR') return stands;
  if (kind === 'BILET') return { ...stands, hasBack: true };
  if (deep > Math.min(wide, high) / 3) return isRound;
  return type === 'CALENDAR' || deep < 0.005 ? hangs : hangsDeep;
}
