import { ChangeDetectionStrategy, Component, computed, inject, linkedSignal, resource, signal } from '@angular/core';
import { NgbActiveModal } from '@ng-bootstrap/ng-bootstrap/modal';
import { TranslatePipe } from '@ngx-translate/core';
import { reloadWhenBack } from '#web/api/mend-when-back';
import type { IdeaPageRecord, Theme } from '#web/api/records/themes';
import { DialogHeader } from '#web/core/controls/dialog-header';
import { IconButton } from '#web/core/controls/icon-button';
import { productKind } from '#web/document/product-traits';
import { LoadingNotice } from '../../loading-notice';
import { ProjectSession } from '../../project-session';
import { DesignPicture } from '../design-picture';
import { DesignStore } from '../design-store';

/** The chosen theme, and whether to apply it to all pages at once. */
export interface ChosenTheme {
  readonly theme: Theme;
  readonly isForPages: boolean;
  /** A single design for all pages. If it is missing, the pages get the theme's designs in turn. */
  readonly design?: IdeaPageRecord;
}

/**
 * Shows the themes of the product and their designs. Closes with the chosen theme. Cards and wall pictures use a single
 * design of a theme.
 */
@Component({
  selector: 'app-theme-dialog',
  imports: [LoadingNotice, DesignPicture, DialogHeader, IconButton, TranslatePipe],
  templateUrl: './theme-dialog.html',
  styleUrl: './theme-dialog.css',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ThemeDialog {
  protected readonly modal = inject(NgbActiveModal);
  protected readonly store = inject(DesignStore);
  protected readonly themes = reloadWhenBack(resource({ loader: () => this.store.themes() }));
  /** The theme whose designs are shown. */
  protected readonly theme = signal<Theme | undefined>(undefined);
  protected readonly records = reloadWhenBack(
    resource({
      params: () => this.theme()?.id,
      loader: ({ params }) => this.store.suitableDesignsOf(params),
    }),
  );
  protected readonly designs = computed(() => this.records.value());
  protected readonly wearsOne = productKind(inject(ProjectSession).product().preview) === 'INPAGE';
  /** The chosen design, for products that use a single design of a theme. */
  protected readonly design = linkedSignal(() => (this.wearsOne ? this.designs()?.[0] : undefined));
  /** The theme's description as plain text. The shop sends it with markup. */
  protected readonly description = computed(
    () => new DOMParser().parseFromString(this.theme()?.shortDescription ?? '', 'text/html').body.textContent,
  );

  protected choose(theme: Theme, isForPages: boolean): void {
    this.modal.close({ theme, isForPages, design: this.design() } satisfies ChosenTheme);
  }
}
