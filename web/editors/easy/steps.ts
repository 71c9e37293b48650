import { computed, inject, Injectable, linkedSignal } from '@angular/core';
import type { EditorStep } from '#web/editors/shared/editor-kind';
import { ProjectSession } from '#web/editors/shared/project-session';

/** The step that the customer is at. */
@Injectable()
export class Steps {
  private readonly session = inject(ProjectSession);
  /** Those that the open product has. */
  readonly all = computed(() => this.session.kind.steps.filter(({ applies }) => applies?.(this.session) ?? true));
  /** Another project begins with its photos again. */
  readonly open = linkedSignal<string, EditorStep['id']>({
    source: this.session.albumCode,
    computation: () => 'photos',
  });
  readonly index = computed(() => this.all().findIndex(({ id }) => id === this.open()));
}
