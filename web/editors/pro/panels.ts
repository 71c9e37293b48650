import type { Type } from '@angular/core';
import { getEditorType } from '#web/document/product-rules';
import type { ProjectSession } from '#web/editors/shared/project-session';

/** An entry of the rail at the left. */
export interface EditorPanel {
  readonly id: string;
  readonly icon: string;
  /** Key of its name in the texts. */
  readonly text: string;
  /** The panel's component. Its host is the panel itself: `host: { class: 'ed-panel' }`, with a header and `.scroll`. */
  readonly load: () => Promise<Type<unknown>>;
  /** Products that don't have it leave it out; all have it where this is missing. */
  readonly applies?: (session: ProjectSession) => boolean;
}

/** In the order of the rail. */
export const panels: readonly EditorPanel[] = [
  {
    id: 'photos',
    icon: 'photo',
    text: 'resources.menu_photos',
    load: async () => (await import('#web/editors/shared/photos/panel/photos-panel')).PhotosPanel,
  },
  {
    id: 'texts',
    icon: 'typography',
    text: 'resources.menu_text',
    load: async () => (await import('./texts/texts-panel')).TextsPanel,
    applies: ({ product }) => product().settings['isTextAllowed'] !== false,
  },
  {
    id: 'layouts',
    icon: 'layout-board',
    text: 'resources.menu_layout',
    load: async () => (await import('#web/editors/shared/layouts/layouts-panel')).LayoutsPanel,
  },
  {
    id: 'calendar',
    icon: 'calendar-month',
    text: 'lite.editor_editing_area.nav_calendar_options',
    load: async () => (await import('#web/editors/shared/calendar/calendar-panel')).CalendarPanel,
    applies: ({ product }) => getEditorType(product().preview) === 'CALENDAR',
  },
];
