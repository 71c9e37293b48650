import { getEditorType } from '#web/document/product-rules';
import { isAllowed } from '#web/editors/shared/objects/rights';
import { calendarPanel, type EditorPanel, layoutsPanel } from '#web/editors/shared/panel';

export const packsPanel: EditorPanel = {
  id: 'packs',
  icon: 'palette',
  text: 'se.editor.desktop_theme_pack_open_modal_button',
  load: async () => (await import('#web/editors/shared/packs/packs-panel')).PacksPanel,
};

/** What the dock opens beside the page, in its order. */
export const panels: readonly EditorPanel[] = [
  packsPanel,
  {
    ...layoutsPanel,
    text: 'se.editor.desktop_change_layout_open_modal_button',
    applies: (session) => getEditorType(session.product().preview) !== 'RETRO',
  },
  {
    id: 'masks',
    icon: 'mask',
    text: 'se.editor.mask_open_modal_button',
    load: async () => (await import('#web/editors/shared/design/resource-panel')).ResourcePanel,
    inputs: { kind: 'mask' },
    applies: (session) => isAllowed(session, 'isMaskAllowed'),
  },
  calendarPanel,
];
