import { computed, signal, type Type } from '@angular/core';
import type { ProjectSession } from './project-session';
import { isSmallWindow } from './small-window';

interface Entry {
  readonly id: string;
  readonly icon: string;
  /** Key of its name in the texts. */
  readonly text: string;
  /** Key of what it is for, where the name alone doesn't tell. */
  readonly hint?: string;
  /** Products that don't have it leave it out; all have it where this is missing. */
  readonly applies?: (session: ProjectSession) => boolean;
  /** Stands beside its name. */
  readonly count?: (session: ProjectSession) => number;
}

export interface LoadedPanel extends Entry {
  /** The panel's component. Its host is the panel itself: `host: { class: 'ed-panel' }`, with a header and `.scroll`. */
  readonly load: () => Promise<Type<unknown>>;
  /** Where one component is several panels. */
  readonly inputs?: Readonly<Record<string, unknown>>;
}

/** A button beside the page. It opens a panel, or does something of its own. */
export type EditorPanel = LoadedPanel | (Entry & { readonly run: (session: ProjectSession) => unknown });

interface OpenPanel extends Pick<LoadedPanel, 'id' | 'inputs'> {
  readonly component?: Type<unknown>;
}

/** The place of the panel that is open: it is there before the panel has come, so that the page doesn't jump. */
export class PanelPlace {
  /** The panels that the open product has. */
  readonly offered = computed(() => this.session.kind.panels.filter(({ applies }) => applies?.(this.session) ?? true));
  private readonly first: OpenPanel | undefined;
  private readonly chosen;
  /** The open panel. One that another product, or another project in the same editor, doesn't have is closed there. */
  readonly open = computed(() => {
    const chosen = this.chosen();
    return this.offered().some(({ id }) => id === chosen?.id) ? chosen : undefined;
  });

  constructor(private readonly session: ProjectSession) {
    const { beginsWithPanel, panels } = session.kind;
    this.first = beginsWithPanel && !isSmallWindow() ? { id: panels[0]!.id } : undefined;
    this.chosen = signal(this.first);
  }

  /** The first panel comes once the first page has, unless the customer was quicker and has chosen another one. */
  begin(): void {
    const [first] = this.offered();
    if (first && this.first && this.chosen() === this.first) this.choose(first);
  }

  /** Opens a panel, or closes it when it is open. */
  choose(panel: EditorPanel): void {
    if ('load' in panel) void this.toggle(panel);
    else void panel.run(this.session);
  }

  show(id: string): void {
    const panel = this.offered().find((each) => each.id === id);
    if (panel && this.open()?.id !== id) this.choose(panel);
  }

  private async toggle({ id, load, inputs }: LoadedPanel): Promise<void> {
    const open = this.open();
    if (open?.id === id && open.component) return this.chosen.set(undefined);
    const place = { id };
    this.chosen.set(place);
    const component = await load();
    if (this.chosen() === place) this.chosen.set({ id, component, inputs });
  }
}
