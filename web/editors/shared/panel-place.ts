import { computed, signal, type Type } from '@angular/core';
import type { ProjectSession } from './project-session';
import { isSmallWindow } from './small-window';

interface Entry {
  readonly id: string;
  readonly icon: string;
  /** Text key of the name. */
  readonly text: string;
  /** Text key of an explanation, if the name alone isn't enough. */
  readonly hint?: string;
  /** Whether the open product has this panel. Missing if all products have it. */
  readonly applies?: (session: ProjectSession) => boolean;
  /** Number beside the name. */
  readonly count?: (session: ProjectSession) => number;
}

export interface LoadedPanel extends Entry {
  /**
   * The panel's component. Its host is the panel itself: `host: { class: 'ed-panel' }`, with a header and `.scroll`.
   */
  readonly load: () => Promise<Type<unknown>>;
  /** Inputs of a component that is used for several panels. */
  readonly inputs?: Readonly<Record<string, unknown>>;
}

/** A button beside the page that opens a panel or runs an action. */
export type EditorPanel = LoadedPanel | (Entry & { readonly run: (session: ProjectSession) => unknown });

interface OpenPanel extends Pick<LoadedPanel, 'id' | 'inputs'> {
  readonly component?: Type<unknown>;
}

/** The place for the open panel. It exists before the panel is loaded, so that the page doesn't jump. */
export class PanelPlace {
  /** The panels that the open product has. */
  readonly offered = computed(() => this.session.kind.panels.filter(({ applies }) => applies?.(this.session) ?? true));
  private readonly first: OpenPanel | undefined;
  private readonly chosen;
  /** The open panel. It closes if another product, or another project in the same editor, doesn't have it. */
  readonly open = computed(() => {
    const chosen = this.chosen();
    return this.offered().some(({ id }) => id === chosen?.id) ? chosen : undefined;
  });

  constructor(private readonly session: ProjectSession) {
    const { beginsWithPanel, panels } = session.kind;
    this.first = beginsWithPanel && !isSmallWindow() ? { id: panels[0]!.id } : undefined;
    this.chosen = signal(this.first);
  }

  /** Loads the first panel after the first page is shown, unless the customer has already chosen another one. */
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
