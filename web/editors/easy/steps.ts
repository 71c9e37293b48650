import { computed, inject, Injectable, linkedSignal } from '@angular/core';
import type { EditorStep } from '#web/editors/shared/editor-kind';
import { ProjectSession } from '#web/editors/shared/project-session';

/** The step that the customer is at. */
@Injectable()
export class Steps {
  private readonly session = inject(ProjectSession);
  /** The steps that the open product has. */
  readonly all = computed(() => this.session.kind.steps.filter(({ applies }) => applies?.(this.session) ?? true));
  /** What is seen on its product, as the picture of a mug, has one page, which is there at once. */
  private readonly first = computed(() => (this.session.product().preview === 'MASKEDPAGE' ? 'pages' : 'photos'));
  /** The open step. Another project begins anew. */
  readonly open = linkedSignal<unknown, EditorStep['id']>({
    source: () => [this.session.albumCode(), this.first()],
    computation: () => this.first(),
  });
  readonly index = computed(() => this.all().findIndex(({ id }) => id === this.open()));
}
