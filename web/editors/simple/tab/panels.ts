import { calendarPanel, type EditorPanel, layoutsPanel, photosPanel } from '#web/editors/shared/panel';

/** In the order of the rail. */
export const panels: readonly EditorPanel[] = [photosPanel, layoutsPanel, calendarPanel];
