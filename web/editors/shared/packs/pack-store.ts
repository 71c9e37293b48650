import { computed, inject, Injectable, resource, signal } from '@angular/core';
import { DataService } from '#web/api/data-service';
import { reloadWhenBack } from '#web/api/mend-when-back';
import { colorPalette } from '#web/core/edition/palette';
import { withSign } from '#web/document/designs/packs/palette';
import { type Pack, type PackCard, readPack, readPackCard } from '#web/document/designs/packs/read-pack';
import { ProjectSession } from '../project-session';

/** The design packs for the open project's product, and the pack that the project uses. */
@Injectable()
export class PackStore {
  private readonly shop = inject(DataService);
  private readonly session = inject(ProjectSession);
  private readonly group = computed(() =>
    // Nothing is loaded before the first page is shown.
    this.session.view.hasShown() ? this.session.product().idpageGroupCode : undefined,
  );
  readonly code = computed(() => this.session.editor.project().design?.packCode);

  /** Set once the customer looks for another pack. */
  readonly isChoosing = signal(false);

  /** The packs, and the tags by which they can be filtered. */
  readonly offered = reloadWhenBack(
    resource({
      params: () => (this.isChoosing() ? this.group() : undefined),
      loader: async ({ params: idpageGroupCode }) => {
        const [tags, cards] = await Promise.all([
          this.shop.getPackTagList({ idpageGroupCode }),
          loadCards(this.shop, idpageGroupCode),
        ]);
        if (!cards) return undefined;
        const used = new Set(cards.map(({ tag }) => tag));
        return { cards, tags: tags.success ? tags.data.filter(({ tagCode }) => used.has(tagCode)) : [] };
      },
    }),
  );
  readonly pack = reloadWhenBack(
    resource({
      params: () => (this.group() && this.code()) || undefined,
      loader: ({ params }) => this.load(params),
    }),
  );

  private readonly ofEdition = reloadWhenBack(
    resource({
      params: () => (this.group() === undefined || this.code() ? undefined : 'colours'),
      loader: async () => {
        const reply = await this.shop.getGlobalResources();
        return reply.success ? (reply.data[0]?.colors ?? []).map(({ hexCode }) => withSign(hexCode)) : undefined;
      },
    }),
  );

  /** Colours that suit the project: those of its pack, or else of the edition, or all. */
  readonly colours = computed(() => {
    const ofPack = this.pack.value()?.colours.map(({ fill }) => fill) ?? [];
    const own = ofPack.length ? ofPack : (this.ofEdition.value() ?? []);
    return own.length ? [...new Set(own)] : colorPalette;
  });

  readonly load = (packCode: string): Promise<Pack | undefined> => loadPack(this.shop, packCode);
}

/** The packs that the shop offers for a group of designs. */
export async function loadCards(shop: DataService, idpageGroupCode: string): Promise<readonly PackCard[] | undefined> {
  const packs = await shop.getPackList({ tagCode: 'ALL', idpageGroupCode });
  return packs.success ? packs.data.map(readPackCard) : undefined;
}

export async function loadPack(shop: DataService, packCode: string): Promise<Pack | undefined> {
  const reply = await shop.getPackdetails({ packCode });
  return reply.success ? readPack(reply.data) : undefined;
}
