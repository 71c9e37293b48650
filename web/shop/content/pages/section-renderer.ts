import { NgComponentOutlet } from '@angular/common';
import {
  Component,
  computed,
  effect,
  inject,
  input,
  linkedSignal,
  reflectComponentType,
  signal,
  type Type,
} from '@angular/core';
import { BLOCKS, firstBlocks } from '../block-registry';
import { scrollToAsked } from './asked-for';
import { ContentService } from './content-service';
import type { CmsBlock } from './page';
import { placeBlocks, type PlacedBlock } from './page-blocks';

type Ready = readonly {
  readonly key: string;
  readonly id: unknown;
  readonly component: Type<unknown>;
  readonly inputs: Record<string, unknown>;
}[];

/** Shows the blocks of a page, header or footer below each other. Leaves out blocks that can't be shown. */
@Component({
  selector: 'app-dynamic-content-renderer',
  imports: [NgComponentOutlet],
  template: `
    @for (block of shown(); track block.key) {
      <div [attr.id]="block.id">
        <ng-container *ngComponentOutlet="block.component; inputs: block.inputs" />
      </div>
    }
  `,
  styles: `
    :host {
      display: block;
      /* Space above and below each block. */
      --block-gap: clamp(1.75rem, 3.4vw, 4rem);
    }
    /* A sticky block stays below the header. */
    div:has(> .stays) {
      position: sticky;
      top: 4rem;
      z-index: 1010;
    }
  `,
  host: { 'data-focus': 'frame' },
})
export class SectionRenderer {
  private readonly table = inject(BLOCKS);
  private readonly content = inject(ContentService);

  readonly blocks = input<readonly CmsBlock[] | null>();
  /** Distinguishes blocks of different pages that have the same id. */
  readonly page = input('');
  /** Id of the block to scroll to. */
  readonly scrollTo = input<string>();

  private readonly placed = computed(() => placeBlocks(this.blocks(), this.content.viewportDevice(), this.page()));
  /** Components by template. `null` if a template has no component. */
  private readonly components = signal<ReadonlyMap<string | null, Type<unknown> | null>>(
    new Map(Object.entries(firstBlocks)),
  );
  private readonly ready = computed(() => {
    const components = this.components();
    // Blocks below one that is still loading aren't shown yet, because they would jump.
    const pending = this.placed().findIndex(({ template }) => !components.has(template));
    // Keeps the previous page until the first block is loaded, instead of showing an empty page.
    if (!pending) return undefined;
    return this.placed()
      .slice(0, pending < 0 ? undefined : pending)
      .flatMap((block) => ({ block, component: components.get(block.template) }))
      .filter((each): each is { block: PlacedBlock; component: Type<unknown> } => !!each.component)
      .map(({ block: { key, record }, component }, index) => ({
        key,
        id: record['id'] ?? record['documentId'] ?? null,
        component,
        // The blocks at the top load their pictures first.
        inputs: inputsFor(component, { componentData: record, priority: index < 2 }),
      }));
  });
  protected readonly shown = linkedSignal<Ready | undefined, Ready>({
    source: this.ready,
    computation: (ready, before) => ready ?? before?.value ?? [],
  });

  constructor() {
    effect(() => {
      const missing = new Set(this.placed().map(({ template }) => template));
      for (const template of missing) if (!this.components().has(template)) void this.load(template);
    });
    scrollToAsked(() => {
      const id = this.scrollTo();
      if (!id || !this.shown().length) return undefined;
      // If this page is in a dialog, the same page may also be open below it.
      return [...document.querySelectorAll(`[id="${CSS.escape(id)}"]`)].at(-1);
    });
  }

  private async load(template: string | null): Promise<void> {
    const load = template && Object.hasOwn(this.table, template) ? this.table[template] : undefined;
    if (!load) console.warn(`[CMS] No component found for identifier: ${template}`);
    const component = (await load?.().catch(() => null)) ?? null;
    this.components.update((components) => new Map(components).set(template, component));
  }
}

/** Returns the values for which the component has inputs. */
function inputsFor(component: Type<unknown>, values: Record<string, unknown>): Record<string, unknown> {
  const known = new Set(reflectComponentType(component)?.inputs.map(({ templateName }) => templateName));
  return Object.fromEntries(Object.entries(values).filter(([name]) => known.has(name)));
}
