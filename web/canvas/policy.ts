import type { ProductInfo } from '#web/document/context';
import { pushNeighbours } from '#web/document/placement/push-neighbours';
import { productKind } from '#web/document/product-traits';
import { isFixedByDesign, isLocked, type Page, type PageObject, SPINE_TEXT } from '#web/document/project';
import { isNote } from '#web/document/texts/text-roles';

/** What the customer may do to an object by hand. */
export interface Handling {
  readonly select: boolean;
  /** `edge`: the object moves only if it is dragged near its edge, because dragging its inside moves the photo. */
  readonly move: boolean | 'edge';
  readonly resize: boolean;
  readonly turn: boolean;
}

/** What the stage and the history need to know about the editor that uses them. */
export interface EditorPolicy {
  handling(object: PageObject, product: Pick<ProductInfo, 'preview'>): Handling;
  readonly selectSeveral: boolean;
  /** Only a selected object can be dragged, so that a press that is meant to select an object never moves it. */
  readonly firstPressOnlySelects?: boolean;
  /** Whether a photo is moved within its holder by a handle in its middle, or by dragging it anywhere inside. */
  readonly photoPan: 'handle' | 'inside';
  /** Whether texts are typed on the page, or in a field of the editor. In the second case, long texts shrink to fit. */
  readonly typing: 'page' | 'elsewhere';
  /** Shows a handle that moves the holder of a photo, for editors where dragging the inside moves the picture. */
  readonly moveHandle?: true;
  /**
   * A photo that is dragged onto another one or to the facing page isn't left there. The photos change places, or both
   * pages get new layouts.
   */
  readonly laysOutDropped?: true;
  /** Shows no mark on photos that will print badly. */
  readonly ignoresQuality?: true;
  /** Applies what else follows from resizing an object, such as neighbours that make room. */
  readonly resized?: (page: Page, before: PageObject, after: PageObject) => Page;
  readonly undoSteps: number;
}

const untouchable: Handling = { select: false, move: false, resize: false, turn: false };
const onlySelected: Handling = { ...untouchable, select: true };

function isDesign(object: PageObject): boolean {
  return ['background', 'overlay', 'calendar-grid'].includes(object.elementType) || isFixedByDesign(object);
}

const isWhite = (object: PageObject): boolean =>
  !('currentImageName' in object && object.currentImageName) &&
  !(object.elementType === 'background' && object.fill && object.fill.toLowerCase() !== '#ffffff');

export const proPolicy: EditorPolicy = {
  handling(object) {
    // An object that a design holds fast may lie over a photo, and a click is meant for the photo.
    if (isFixedByDesign(object)) return untouchable;
    // To the customer, white paper isn't an object, so a click on it selects nothing.
    if (isDesign(object)) return isWhite(object) ? untouchable : onlySelected;
    if (isLocked(object) || object.name === SPINE_TEXT) return onlySelected;
    return { select: true, move: true, resize: true, turn: true };
  },
  selectSeveral: true,
  firstPressOnlySelects: true,
  photoPan: 'handle',
  typing: 'page',
  undoSteps: 50,
};

/** Months can be clicked, texts stand where their layout has them, and only notes can be moved. */
export const simplePolicy: EditorPolicy = {
  handling(object, { preview }) {
    // On products where the photo is the whole page, it can't be moved.
    if (object.elementType === 'image' && productKind(preview) === 'PRINT') return onlySelected;
    if (object.elementType === 'calendar-grid') return onlySelected;
    if (isDesign(object)) return untouchable;
    if (isLocked(object)) return onlySelected;
    if (object.elementType === 'text') return { ...onlySelected, move: isNote(object) };
    return { select: true, move: object.elementType === 'image' ? 'edge' : true, resize: true, turn: true };
  },
  selectSeveral: false,
  photoPan: 'inside',
  typing: 'elsewhere',
  undoSteps: 50,
  moveHandle: true,
  ignoresQuality: true,
};

export const instantPolicy: EditorPolicy = {
  handling(object, { preview }) {
    // The days of a calendar can be clicked.
    if (object.elementType === 'calendar-grid') return onlySelected;
    if (isDesign(object)) return untouchable;
    const isPhoto = object.elementType === 'image';
    // The photo of a retro print can't be moved, because the white rim around it is part of the product.
    if (isLocked(object) || (isPhoto && productKind(preview) === 'RETRO')) return onlySelected;
    if (object.name === SPINE_TEXT) return onlySelected;
    return { select: true, move: isPhoto ? 'edge' : true, resize: true, turn: false };
  },
  selectSeveral: false,
  photoPan: 'inside',
  typing: 'elsewhere',
  laysOutDropped: true,
  resized: pushNeighbours,
  undoSteps: 15,
};

export const easyPolicy: EditorPolicy = {
  handling: (object) => (isDesign(object) ? untouchable : onlySelected),
  selectSeveral: false,
  photoPan: 'inside',
  typing: 'elsewhere',
  undoSteps: 15,
};
