/*
 * Describes side panels as plain data, with the component of a panel imported only when load is
 * called, which keeps its code out of the initial bundle. Where applies is given, it decides by
 * session whether the panel is offered.
 */
import { isAllowed } from '#web/editors/shared/objects/rights';
import { layoutsPanel as usualLayouts } from '#web/editors/shared/panel';
import type { EditorPanel } from '#web/editors/shared/panel-place';
import { isRetro } from './retro/prints-of-one';

export const packsPanel: EditorPanel = {
  id: 'packs',
  icon: 'palette',
  text: 'se.editor.desktop_theme_pack_open_modal_button',
  hint: 'se.editor.theme_pack_open_modal_tooltip_text',
  load: async () => (await import('#web/editors/shared/packs/packs-panel')).PacksPanel,
};

/**
 * Spreads the shared panel first, so the properties after it override its own.
 */
export const layoutsPanel: EditorPanel = {
  ...usualLayouts,
  text: 'se.editor.desktop_change_layout_open_modal_button',
  hint: 'se.editor.change_layout_open_modal_tooltip_text',
  applies: (session) => !isRetro(session),
};

export const masksPanel: EditorPanel = {
  id: 'masks',
  icon: 'mask',
  text: 'se.editor.mask_open_modal_button',
  hint: 'se.editor.mask_open_modal_tooltip_text',
  load: async () => (await import('#web/editors/shared/design/resource-panel')).ResourcePanel,
  inputs: { kind: 'mask' },
  applies: (session) => isAllowed(session, 'isMaskAllowed'),
};
