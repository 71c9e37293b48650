import { ChangeDetectionStrategy, Component, computed, inject, input, output, signal } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import type { PackCard } from '#web/document/designs/packs/read-pack';
import type { Align } from '#web/document/placement/placement';
import { LoadingNotice } from '../loading-notice';
import { ProjectSession } from '../project-session';
import { PackStore } from './pack-store';

const edges: Readonly<Record<Align, string>> = { start: '0%', middle: '50%', end: '100%' };

/** CSS position of a picture that covers a box with another aspect ratio. */
export const anchor = ({ across, down }: Pick<PackCard, 'across' | 'down'>): string =>
  `${edges[across]} ${edges[down]}`;

/** The design packs for the product, filtered by tag. */
@Component({
  selector: 'app-pack-cards',
  imports: [LoadingNotice, TranslatePipe],
  templateUrl: './pack-cards.html',
  styleUrl: './pack-cards.css',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class PackCards {
  private readonly session = inject(ProjectSession);
  protected readonly store = inject(PackStore);
  /** Code of the highlighted pack. */
  readonly worn = input<string>();
  /** Code of the pack that is being loaded. */
  readonly busy = input('');
  readonly chosen = output<PackCard>();

  protected readonly tag = signal('');
  protected readonly cards = computed(() => {
    const tag = this.tag();
    return this.store.offered.value()?.cards.filter((card) => !tag || card.tag === tag) ?? [];
  });
  /** The colour on a card that the customer points at. */
  protected readonly hovered = signal<{ readonly code: string; readonly colour: string } | undefined>(undefined);

  protected readonly picture = (name: string, pixels: number): string =>
    this.session.pictures.address({ kind: 'ornament', name }, pixels);
  protected readonly anchor = anchor;

  constructor() {
    this.store.isChoosing.set(true);
  }
}
