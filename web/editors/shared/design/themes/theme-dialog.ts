import { ChangeDetectionStrategy, Component, computed, inject, linkedSignal, resource, signal } from '@angular/core';
import { NgbActiveModal } from '@ng-bootstrap/ng-bootstrap/modal';
import { TranslatePipe } from '@ngx-translate/core';
import { mending } from '#web/api/mend-when-back';
import type { IdeaPageRecord, Theme } from '#web/api/records/themes';
import { DialogHeader } from '#web/core/controls/dialog-header';
import { IconButton } from '#web/core/controls/icon-button';
import { productKind } from '#web/document/product-traits';
import { Awaited } from '../../awaited';
import { ProjectSession } from '../../project-session';
import { DesignPicture } from '../design-picture';
import { DesignStore } from '../design-store';

/** What the customer chose: a theme, and whether all pages are to wear it at once. */
export interface ChosenTheme {
  readonly theme: Theme;
  readonly isForPages: boolean;
  /** Missing where pages wear the theme's designs in turn. */
  readonly design?: IdeaPageRecord;
}

/**
 * The themes of the product, and the finished pages of each. Closed with the chosen one. Cards and wall pictures wear a
 * single design of their theme.
 */
@Component({
  selector: 'app-theme-dialog',
  imports: [Awaited, DesignPicture, DialogHeader, IconButton, TranslatePipe],
  templateUrl: './theme-dialog.html',
  styleUrl: './theme-dialog.css',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ThemeDialog {
  protected readonly modal = inject(NgbActiveModal);
  protected readonly store = inject(DesignStore);
  protected readonly themes = mending(resource({ loader: () => this.store.themes() }));
  /** The theme that is looked at. */
  protected readonly theme = signal<Theme | undefined>(undefined);
  protected readonly records = mending(
    resource({
      params: () => this.theme()?.id,
      loader: ({ params }) => this.store.suitableDesignsOf(params),
    }),
  );
  protected readonly designs = computed(() => this.records.value());
  protected readonly wearsOne = productKind(inject(ProjectSession).product().preview) === 'INPAGE';
  /** The design to wear, where pages wear a single one of the theme. */
  protected readonly design = linkedSignal(() => (this.wearsOne ? this.designs()?.[0] : undefined));
  /** The theme's description, which the shop sends with markup. */
  protected readonly description = computed(
    () => new DOMParser().parseFromString(this.theme()?.shortDescription ?? '', 'text/html').body.textContent,
  );

  protected choose(theme: Theme, isForPages: boolean): void {
    this.modal.close({ theme, isForPages, design: this.design() } satisfies ChosenTheme);
  }
}
