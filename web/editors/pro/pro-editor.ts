import { NgComponentOutlet } from '@angular/common';
import {
  ChangeDetectionStrategy,
  Component,
  computed,
  effect,
  inject,
  input,
  signal,
  Type,
  untracked,
} from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { PagePicture } from '#web/canvas/page-picture';
import { PageView } from '#web/canvas/page-view';
import { LibIconComponent } from '#web/core/controls/icon';
import { EditorPanel, panels } from './panels';
import { ProSession } from './pro-session';

/** The pro editor: every page can be designed freely. */
@Component({
  selector: 'app-pro-editor',
  imports: [LibIconComponent, NgComponentOutlet, PagePicture, PageView, TranslatePipe],
  providers: [ProSession],
  templateUrl: './pro-editor.html',
  styleUrl: './pro-editor.css',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ProEditorComponent {
  protected readonly session = inject(ProSession);
  readonly productCode = input.required<string>();
  readonly projectId = input.required<string>();

  protected readonly panels = computed(() => panels.filter(({ applies }) => applies?.(this.session) ?? true));
  protected readonly panel = signal<{ id: string; component: Type<unknown> } | undefined>(undefined);

  constructor() {
    effect(() => {
      const [productCode, projectId] = [this.productCode(), this.projectId()];
      untracked(() => void this.session.open(productCode, projectId));
    });
    effect(() => {
      const [first] = this.panels();
      if (this.session.state() === 'open' && first && !untracked(this.panel)) void this.show(first);
    });
  }

  /** Opens a panel, or closes it when it is open. */
  protected async show({ id, load }: EditorPanel): Promise<void> {
    if (this.panel()?.id === id) return this.panel.set(undefined);
    this.panel.set({ id, component: await load() });
  }
}
