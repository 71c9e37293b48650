import { ChangeDetectionStrategy, Component, computed, inject, resource, signal } from '@angular/core';
import { NgbActiveModal } from '@ng-bootstrap/ng-bootstrap/modal';
import { TranslatePipe } from '@ngx-translate/core';
import type { Theme } from '#web/api/records/themes';
import { DialogHeader } from '#web/core/controls/dialog-header';
import { LibIconComponent } from '#web/core/controls/icon';
import { DesignPicture } from '../design-picture';
import { DesignStore } from '../design-store';

/** What the customer chose: a theme, and whether all pages are to wear it at once. */
export interface ChosenTheme {
  readonly theme: Theme;
  readonly isForPages: boolean;
}

/** The themes of the product, and the finished pages of each. Closed with the chosen one. */
@Component({
  selector: 'app-theme-dialog',
  imports: [DesignPicture, DialogHeader, LibIconComponent, TranslatePipe],
  templateUrl: './theme-dialog.html',
  styleUrl: './theme-dialog.css',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ThemeDialog {
  protected readonly modal = inject(NgbActiveModal);
  protected readonly store = inject(DesignStore);
  protected readonly themes = resource({ loader: () => this.store.themes() });
  /** The theme that is looked at. */
  protected readonly theme = signal<Theme | undefined>(undefined);
  private readonly records = resource({
    params: () => this.theme()?.id,
    loader: ({ params }) => this.store.designsOf(params),
  });
  protected readonly designs = computed(() => this.records.value()?.filter(({ status }) => status === 'Active'));
  /** The shop sends it with markup. */
  protected readonly description = computed(
    () => new DOMParser().parseFromString(this.theme()?.shortDescription ?? '', 'text/html').body.textContent,
  );
  protected readonly isLoading = computed(() => this.themes.isLoading() || this.records.isLoading());

  protected choose(theme: Theme, isForPages: boolean): void {
    this.modal.close({ theme, isForPages } satisfies ChosenTheme);
  }
}
