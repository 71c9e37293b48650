import { computed, inject, Injectable, resource, signal } from '@angular/core';
import { DataService } from '#web/api/data-service';
import { colorPalet } from '#web/core/edition/palette';
import { readPack, readPackCard } from '#web/document/designs/packs/read-pack';
import { ProjectSession } from '../project-session';

/** The design packs of the open project's product, and the one that it wears. */
@Injectable()
export class PackStore {
  private readonly shop = inject(DataService);
  private readonly session = inject(ProjectSession);
  private readonly group = computed(() =>
    // Nothing is asked for before the first page is there.
    this.session.hasShown() ? this.session.product().idpageGroupCode : undefined,
  );
  readonly code = computed(() => this.session.editor.project().design?.packCode);

  /** Somebody looks for another pack. */
  readonly isChoosing = signal(false);

  /** The packs, and the tags under which they stand. */
  readonly offered = resource({
    params: () => (this.isChoosing() ? this.group() : undefined),
    loader: async ({ params: idpageGroupCode }) => {
      const [tags, packs] = await Promise.all([
        this.shop.getPackTagList({ idpageGroupCode }),
        this.shop.getPackList({ tagCode: 'ALL', idpageGroupCode }),
      ]);
      const cards = packs.success ? packs.data.map(readPackCard) : [];
      const used = new Set(cards.map(({ tag }) => tag));
      return { cards, tags: tags.success ? tags.data.filter(({ tagCode }) => used.has(tagCode)) : [] };
    },
  });
  readonly pack = resource({
    params: () => (this.group() && this.code()) || undefined,
    loader: ({ params }) => this.load(params),
  });

  /** Colours that suit the project: those of its pack, or all. */
  readonly colours = computed(() => {
    const ofPack = this.pack.value()?.colours.map(({ fill }) => fill) ?? [];
    return ofPack.length ? [...new Set(ofPack)] : colorPalet;
  });

  async load(packCode: string): Promise<ReturnType<typeof readPack> | undefined> {
    const reply = await this.shop.getPackdetails({ packCode });
    return reply.success ? readPack(reply.data) : undefined;
  }
}
