/*
 * Describes the photo, layout and calendar panels as plain records. Calling `load` imports the
 * panel's module, so its code isn't fetched together with these records, and `applies` decides
 * from the current product whether the panel fits.
 */
import { productKind } from '#web/document/product-traits';
import type { LoadedPanel } from './panel-place';

/** Panels that several editors have. */

export const photosPanel: LoadedPanel = {
  id: 'photos',
  icon: 'photo',
  text: 'resources.menu_photos',
  load: async () => (await import('./photos/panel/photos-panel')).PhotosPanel,
  // A missing setting counts as allowed. Just an explicit `false` rules the panel out.
  applies: ({ product }) => product().settings['isPhotoAllowed'] !== false,
};
export const layoutsPanel: LoadedPanel = {
  id: 'layouts',
  icon: 'layout-board',
  text: 'resources.menu_layout',
  load: async () => (await import('./layouts/layouts-panel')).LayoutsPanel,
  applies: ({ product }) => product().settings['showLayoutBar'] !== false,
};
export const calendarPanel: LoadedPanel = {
  id: 'calendar',
  icon: 'calendar-month',
  text: 'lite.editor_editing_area.nav_calendar_options',
  load: async () => (await import('./calendar/calendar-panel')).CalendarPanel,
  applies: ({ product }) => productKind(product().preview) === 'CALENDAR',
};
