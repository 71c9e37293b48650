import type { Right } from '#web/api/records/product-settings';
import { canBe } from '#web/document/texts/text-styles';
import type { Kind } from '#web/editors/shared/objects/rights';

/** What the toolbar can offer for the selected object, in its order. */
const rules = {
  font: { text: 'TX_font' },
  fontSize: { text: 'TX_size' },
  textColour: { text: 'TX_color' },
  capitals: { text: 'TX_capital' },
  bold: { text: 'TX_bold' },
  italic: { text: 'TX_italic' },
  textAlign: { text: 'TX_align' },
  border: { image: 'PH_brd_color' },
  rotate: { image: 'PH_rot_CCW', background: 'BG_rot_CCW', overlay: 'OL_rot_CCW' },
  zoom: { image: 'PH_zoom', background: 'BG_zoom', overlay: 'OL_zoom' },
  fit: { image: 'PH_fitfil' },
  opacity: { image: 'PH_alpha', background: 'BG_alpha', clipart: 'CA_alpha', overlay: 'OL_alpha' },
  edit: { image: 'PH_filter', background: 'BG_filter', overlay: 'OL_filter' },
  mirror: { image: 'PH_mirror', background: 'BG_flip', overlay: 'OL_flip', clipart: 'CA_flip' },
  align: { image: 'PH_align', placeholder: 'PH_align', text: 'TX_obj_align', clipart: 'CA_align', group: true },
  lock: { image: 'PH_lock', placeholder: 'PH_lock', text: 'TX_lock', clipart: 'CA_lock', group: true },
  delete: {
    image: 'PH_delete',
    placeholder: 'PH_delete',
    background: 'BG_delete',
    overlay: 'OL_delete',
    text: 'TX_delete',
    clipart: 'CA_delete',
    group: true,
  },
} as const satisfies Record<string, Partial<Record<Kind, Right | true>>>;

export type Tool = keyof typeof rules;

export interface ToolFacts {
  readonly kind: Kind;
  /** What the product's settings say to a tool of the customer's; designers have them all. */
  readonly isAllowed: (setting: Right) => boolean;
  readonly editorType: string;
  readonly isContentLocked?: boolean;
  /** The typeface of a text. */
  readonly font?: string;
  readonly isSpineText?: boolean;
  readonly hasMask?: boolean;
  /** The page is a ready-made design. */
  readonly isDesigned?: boolean;
  /** Overlays of the product can be zoomed. */
  readonly hasOverlayDepth?: boolean;
}

/** What speaks against a tool besides the settings. */
const hindrances: Partial<Record<Tool, (facts: ToolFacts) => boolean | undefined>> = {
  bold: ({ font }) => !!font && !canBe(font, 'bold'),
  italic: ({ font }) => !!font && !canBe(font, 'italic'),
  zoom: ({ kind, isContentLocked, hasOverlayDepth }) => kind === 'overlay' && (!!isContentLocked || !hasOverlayDepth),
  opacity: ({ isContentLocked }) => isContentLocked,
  edit: ({ isContentLocked }) => isContentLocked,
  mirror: ({ isContentLocked, editorType, isDesigned, hasMask }) =>
    isContentLocked || (editorType === 'INPAGE' && isDesigned && hasMask),
  align: ({ editorType, isSpineText }) => editorType === 'RETRO' || isSpineText,
  lock: ({ isSpineText }) => isSpineText,
  delete: ({ editorType, kind, isSpineText }) => (editorType === 'RETRO' && kind !== 'group') || isSpineText,
};

export function toolsFor(facts: ToolFacts): readonly Tool[] {
  return (Object.keys(rules) as Tool[]).filter((tool) => {
    const setting = (rules[tool] as Partial<Record<Kind, Right | true>>)[facts.kind];
    return !!setting && (setting === true || facts.isAllowed(setting)) && !hindrances[tool]?.(facts);
  });
}
