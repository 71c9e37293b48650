/*
 * Puts together the ordered list of panels from shared ones, an adapted copy and two defined here,
 * whose components are imported when `load` is called.
 */
import { calendarPanel, type EditorPanel, layoutsPanel, photosPanel } from '#web/editors/shared/panel';

const photosByDay: EditorPanel = {
  ...photosPanel,
  // Has to follow the spread, because the later property wins. Everything else stays as in
  // `photosPanel`.
  load: async () => (await import('#web/editors/shared/photos/panel/day-panel')).DayPanel,
};
const textsPanel: EditorPanel = {
  id: 'texts',
  icon: 'typography',
  text: 'lite.editor_editing_area.nav_item_text',
  load: async () => (await import('../texts/texts-panel')).SimpleTextsPanel,
};

const designPanel: EditorPanel = {
  id: 'design',
  icon: 'palette',
  text: 'lite.editor_editing_area.nav_design',
  load: async () => (await import('#web/editors/shared/packs/packs-panel')).PacksPanel,
  // A missing or empty group code gives false.
  applies: ({ product }) => !!product().idpageGroupCode,
};

/** In the order of the rail. */
export const panels: readonly EditorPanel[] = [photosByDay, designPanel, layoutsPanel, textsPanel, calendarPanel];
