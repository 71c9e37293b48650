import { computed, signal, type Type } from '@angular/core';
import { getEditorType } from '#web/document/product-rules';
import type { ProjectSession } from './project-session';

/** An entry of the rail beside the page. */
export interface EditorPanel {
  readonly id: string;
  readonly icon: string;
  /** Key of its name in the texts. */
  readonly text: string;
  /** The panel's component. Its host is the panel itself: `host: { class: 'ed-panel' }`, with a header and `.scroll`. */
  readonly load: () => Promise<Type<unknown>>;
  /** Where one component is several panels. */
  readonly inputs?: Readonly<Record<string, unknown>>;
  /** Products that don't have it leave it out; all have it where this is missing. */
  readonly applies?: (session: ProjectSession) => boolean;
}

export const photosPanel: EditorPanel = {
  id: 'photos',
  icon: 'photo',
  text: 'resources.menu_photos',
  load: async () => (await import('./photos/panel/photos-panel')).PhotosPanel,
  applies: ({ product }) => product().settings['isPhotoAllowed'] !== false,
};
export const layoutsPanel: EditorPanel = {
  id: 'layouts',
  icon: 'layout-board',
  text: 'resources.menu_layout',
  load: async () => (await import('./layouts/layouts-panel')).LayoutsPanel,
  applies: ({ product }) => product().settings['showLayoutBar'] !== false,
};
export const calendarPanel: EditorPanel = {
  id: 'calendar',
  icon: 'calendar-month',
  text: 'lite.editor_editing_area.nav_calendar_options',
  load: async () => (await import('./calendar/calendar-panel')).CalendarPanel,
  applies: ({ product }) => getEditorType(product().preview) === 'CALENDAR',
};

interface OpenPanel extends Pick<EditorPanel, 'id' | 'inputs'> {
  readonly component?: Type<unknown>;
}

/** The place of the panel that is open: it is there before the panel has come, so that the page doesn't jump. */
export class PanelPlace {
  private readonly chosen;
  /** What another product, or another project in the same editor, doesn't have is closed there. */
  readonly open = computed(() => {
    const chosen = this.chosen();
    return this.offered().some(({ id }) => id === chosen?.id) ? chosen : undefined;
  });

  /** `first` is there from the beginning, and comes once the first page has. */
  constructor(
    private readonly offered: () => readonly Pick<EditorPanel, 'id'>[],
    private readonly first?: OpenPanel,
  ) {
    this.chosen = signal(first);
  }

  /** The first panel hasn't come yet, and the customer wasn't quicker and has chosen another one. */
  isWaiting(): boolean {
    return this.chosen() === this.first;
  }

  /** Opens a panel, or closes it when it is open. */
  async toggle({ id, load, inputs }: Pick<EditorPanel, 'id' | 'load' | 'inputs'>): Promise<void> {
    const open = this.open();
    if (open?.id === id && open.component) return this.chosen.set(undefined);
    const place = { id };
    this.chosen.set(place);
    const component = await load();
    if (this.chosen() === place) this.chosen.set({ id, component, inputs });
  }
}
