import type { ProductInfo } from '#web/document/context';
import { pushNeighbours } from '#web/document/placement/push-neighbours';
import { productKind } from '#web/document/product-traits';
import { isHeldFast, isLocked, type Page, type PageObject, SPINE_TEXT } from '#web/document/project';
import { isNote } from '#web/document/texts/text-roles';

/** What the customer may do to an object by hand. */
export interface Handling {
  readonly select: boolean;
  /** `edge`: it follows the hand only when it is taken near its edge, because the inside moves its photo. */
  readonly move: boolean | 'edge';
  readonly resize: boolean;
  readonly turn: boolean;
}

/** What stage and history ask the editor that uses them. All else is the editor's own choice of tools. */
export interface EditorPolicy {
  handling(object: PageObject, product: Pick<ProductInfo, 'preview'>): Handling;
  readonly selectSeveral: boolean;
  /** Only what is selected already follows the hand: a press meant to choose something never moves it. */
  readonly firstPressOnlySelects?: boolean;
  /** A photo moves within its holder by a handle in its middle, or wherever it is taken. */
  readonly photoPan: 'handle' | 'inside';
  /** Texts are typed on the page, or in a field of the editor's own. */
  readonly typing: 'page' | 'elsewhere';
  /** Where the inside of a photo moves the picture, a handle on its upper edge moves the holder. */
  readonly moveHandle?: true;
  /** Type becomes smaller until it fits into the box that its text stands in. */
  readonly textsFitBox?: true;
  /** Photos that will print badly bear no mark. */
  readonly ignoresQuality?: true;
  /** What else follows when an object was given a new size, such as neighbours that give way. */
  readonly resized?: (page: Page, before: PageObject, after: PageObject) => Page;
  readonly undoSteps: number;
}

const untouchable: Handling = { select: false, move: false, resize: false, turn: false };
const onlySelected: Handling = { ...untouchable, select: true };

function isDesign(object: PageObject): boolean {
  return ['background', 'overlay', 'calendar-grid'].includes(object.elementType) || isHeldFast(object);
}

export const proPolicy: EditorPolicy = {
  handling(object) {
    // What a design holds fast may lie over a photo, which a click is meant for.
    if (isHeldFast(object)) return untouchable;
    // A plain page colour is no object to the customer: a click on it selects nothing.
    if (isDesign(object)) return 'currentImageName' in object && object.currentImageName ? onlySelected : untouchable;
    if (isLocked(object) || object.name === SPINE_TEXT) return onlySelected;
    return { select: true, move: true, resize: true, turn: true };
  },
  selectSeveral: true,
  firstPressOnlySelects: true,
  photoPan: 'handle',
  typing: 'page',
  undoSteps: 50,
};

/** Months are there to be clicked, and texts stand where their layout has them; only notes are put anywhere. */
export const simplePolicy: EditorPolicy = {
  handling(object, { preview }) {
    // Where photos are the whole page, they don't move on it.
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
  textsFitBox: true,
  ignoresQuality: true,
};

export const instantPolicy: EditorPolicy = {
  handling(object, { preview }) {
    // The days of a calendar are there to be clicked.
    if (object.elementType === 'calendar-grid') return onlySelected;
    if (isDesign(object)) return untouchable;
    const isPhoto = object.elementType === 'image';
    // A retro print is its photo: the white rim around it is part of the product.
    if (isLocked(object) || (isPhoto && productKind(preview) === 'RETRO')) return onlySelected;
    if (object.name === SPINE_TEXT) return onlySelected;
    return { select: true, move: isPhoto ? 'edge' : true, resize: true, turn: false };
  },
  selectSeveral: false,
  photoPan: 'inside',
  typing: 'elsewhere',
  resized: pushNeighbours,
  undoSteps: 15,
  textsFitBox: true,
};

export const easyPolicy: EditorPolicy = {
  handling: (object) => (isDesign(object) ? untouchable : onlySelected),
  selectSeveral: false,
  photoPan: 'inside',
  typing: 'elsewhere',
  undoSteps: 15,
};
