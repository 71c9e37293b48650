import { NgComponentOutlet } from '@angular/common';
import {
  afterRenderEffect,
  Component,
  computed,
  inject,
  input,
  linkedSignal,
  reflectComponentType,
  resource,
  Type,
} from '@angular/core';
import { BLOCKS } from './block-registry';
import { ContentService } from './content-service';
import { CmsBlock } from './page';
import { placeBlocks, PlacedBlock } from './page-blocks';

interface ShownBlock {
  readonly key: string;
  readonly id: unknown;
  readonly component: Type<unknown>;
  readonly inputs: Record<string, unknown>;
}

/** The blocks of a page, header or footer, one under the other. A block that can't be shown leaves its place out. */
@Component({
  selector: 'app-dynamic-content-renderer',
  imports: [NgComponentOutlet],
  template: `
    @for (block of shown(); track block.key) {
      <div [id]="block.id">
        <ng-container *ngComponentOutlet="block.component; inputs: block.inputs" />
      </div>
    }
  `,
  styles: `
    :host {
      display: block;
      /* Above and below each block. */
      --block-gap: clamp(1.75rem, 3.4vw, 4rem);
    }
  `,
})
export class DynamicContentRendererComponent {
  private readonly table = inject(BLOCKS);
  private readonly content = inject(ContentService);

  readonly blocks = input<readonly CmsBlock[] | null>();
  /** Parts the blocks of one page from those of another that have the same number. */
  readonly page = input('');
  /** Id of the block to begin with. */
  readonly scrollTo = input<string>();

  private readonly placed = computed(() => placeBlocks(this.blocks(), this.content.viewportDevice(), this.page()));
  private readonly loaded = resource({ params: this.placed, loader: ({ params }) => this.load(params) });
  /** The blocks before stay until those of the next page are there. */
  protected readonly shown = linkedSignal<ShownBlock[] | undefined, ShownBlock[]>({
    source: () => this.loaded.value(),
    computation: (blocks, before) => blocks ?? before?.value ?? [],
  });

  constructor() {
    afterRenderEffect(() => {
      const id = this.scrollTo();
      if (id && this.shown().length) document.getElementById(id)?.scrollIntoView();
    });
  }

  private async load(blocks: readonly PlacedBlock[]): Promise<ShownBlock[]> {
    const components = await Promise.all(blocks.map(({ template }) => this.componentOf(template)));
    const found = blocks.flatMap((block, index) => (components[index] ? { block, component: components[index] } : []));
    return found.map(({ block: { key, record }, component }, index) => {
      const inputs = { componentData: record, data: { sys: { id: record['id'] ?? key }, fields: record } };
      const known = new Set(reflectComponentType(component)?.inputs.map((each) => each.templateName));
      return {
        key,
        id: record['id'] ?? null,
        component,
        // What the visitor sees first loads its pictures first.
        inputs: Object.fromEntries(
          Object.entries({ ...inputs, priority: index < 2 }).filter(([name]) => known.has(name)),
        ),
      };
    });
  }

  private async componentOf(template: string | null): Promise<Type<unknown> | null> {
    const load = template && Object.hasOwn(this.table, template) ? this.table[template] : undefined;
    if (!load) console.warn(`[CMS] No component found for identifier: ${template}`);
    return (await load?.().catch(() => null)) ?? null;
  }
}
