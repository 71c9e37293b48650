import { ChangeDetectionStrategy, Component, computed, inject } from '@angular/core';
import { NgbDropdownModule } from '@ng-bootstrap/ng-bootstrap/dropdown';
import { TranslatePipe } from '@ngx-translate/core';
import { Hint } from '#web/core/controls/hint';
import { IconButton } from '#web/core/controls/icon-button';
import { ProjectSession } from '../project-session';
import { selectedLook, setFontSize, sizesFor, stepFontSize } from './text-tools';

/** The font size in points. It can be changed in steps, typed, or chosen from a list if the product has one. */
@Component({
  selector: 'app-font-size-tool',
  imports: [Hint, IconButton, NgbDropdownModule, TranslatePipe],
  templateUrl: './font-size-tool.html',
  styles: `
    :host {
      display: flex;
      align-items: center;
    }
    input {
      width: 2.5rem;
    }
    .dropdown-menu {
      --bs-dropdown-min-width: 4.5rem;
      max-height: 60vh;
      overflow-y: auto;
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class FontSizeTool {
  private readonly session = inject(ProjectSession);
  protected readonly size = computed(() => Math.round(selectedLook(this.session)?.fontSize ?? 0));
  protected readonly sizes = computed(() => sizesFor(this.session));
  protected readonly isListed = computed(() => !!this.session.product().settings['fontSizeValues']);

  protected readonly step = (step: 1 | -1): Promise<void> => stepFontSize(this.session, step);

  protected async set(size: number, field?: HTMLInputElement): Promise<void> {
    await setFontSize(this.session, size);
    // Restores the current size if the typed one isn't possible.
    if (field) field.value = String(this.size());
  }
}
