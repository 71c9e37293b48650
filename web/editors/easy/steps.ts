import { computed, inject, Injectable, linkedSignal } from '@angular/core';
import { traitsOf } from '#web/document/product-traits';
import type { EditorStep } from '#web/editors/shared/editor-kind';
import { ProjectSession } from '#web/editors/shared/project-session';

/** The steps of the easy editor and the one that is open. */
@Injectable()
export class Steps {
  private readonly session = inject(ProjectSession);
  /** The steps that apply to the open product. */
  readonly all = computed(() => this.session.kind.steps.filter(({ applies }) => applies?.(this.session) ?? true));
  /** Products that are shown around their only page, such as mugs, start with it. */
  private readonly first = computed(() =>
    traitsOf(this.session.product().preview).isShownAround ? 'pages' : 'photos',
  );
  /** The open step. Resets when another project opens. */
  readonly open = linkedSignal<unknown, EditorStep['id']>({
    source: () => [this.session.albumCode(), this.first()],
    computation: () => this.first(),
  });
  readonly index = computed(() => this.all().findIndex(({ id }) => id === this.open()));
}
