/*
 * Describes side panels as plain objects, whose components are imported when `load` runs, so that
 * listing a panel doesn't load its code.
 */
import { productKind } from '#web/document/product-traits';
import { photosPanel } from '#web/editors/shared/panel';
import type { EditorPanel } from '#web/editors/shared/panel-place';

export const photosByDay: EditorPanel = {
  ...photosPanel,
  // Must stand after the spread, because the later key wins over a `load` that comes from
  // `photosPanel`.
  load: async () => (await import('#web/editors/shared/photos/panel/day-panel')).DayPanel,
};

export const textsPanel: EditorPanel = {
  id: 'texts',
  icon: 'typography',
  text: 'lite.editor_editing_area.nav_item_text',
  load: async () => (await import('./texts/texts-panel')).SimpleTextsPanel,
};

export const designPanel: EditorPanel = {
  id: 'design',
  icon: 'palette',
  text: 'lite.editor_editing_area.nav_design',
  load: async () => (await import('#web/editors/shared/packs/packs-panel')).PacksPanel,
  // Turns the code into a boolean, so a product with a missing or empty code gets false.
  applies: ({ product }) => !!product().idpageGroupCode,
};

/** For books only. Calendars have their own panel instead. */
export const assistantPanel: EditorPanel = {
  id: 'assistant',
  icon: 'sparkles',
  text: 'lite.editor_assistant.title',
  load: async () => (await import('./assistant/assistant')).Assistant,
  applies: ({ product }) => productKind(product().preview) === 'BOOK',
};
