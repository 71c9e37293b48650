import { calendarPanel, type EditorPanel, layoutsPanel, photosPanel } from '#web/editors/shared/panel';

const photosByDay: EditorPanel = {
  ...photosPanel,
  load: async () => (await import('#web/editors/shared/photos/panel/day-panel')).DayPanel,
};
const textsPanel: EditorPanel = {
  id: 'texts',
  icon: 'typography',
  text: 'lite.editor_editing_area.nav_item_text',
  load: async () => (await import('../texts/texts-panel')).SimpleTextsPanel,
};

/** In the order of the rail. */
export const panels: readonly EditorPanel[] = [photosByDay, layoutsPanel, textsPanel, calendarPanel];
