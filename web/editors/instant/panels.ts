import { getEditorType } from '#web/document/product-rules';
import { type EditorPanel, layoutsPanel } from '#web/editors/shared/panel';

/** What the dock opens beside the page, in its order. */
export const panels: readonly EditorPanel[] = [
  { ...layoutsPanel, applies: (session) => getEditorType(session.product().preview) !== 'RETRO' },
];
