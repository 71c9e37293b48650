/*
 * Shows the name and background colour of one page or page side below the stage, and lets the user
 * change the colour or open the panel with the pack's screens. The colour is read from the open
 * page for the side given as input. Both actions first make that side the current one in the
 * shared view, since neither the colour change nor the panel is told the side directly.
 */
import { ChangeDetectionStrategy, Component, computed, inject, input } from '@angular/core';
import { NgbDropdownModule } from '@ng-bootstrap/ng-bootstrap/dropdown';
import { TranslatePipe } from '@ngx-translate/core';
import { IconButton } from '#web/core/controls/icon-button';
import type { PageSide } from '#web/document/layout/sides';
import { PackStore } from '#web/editors/shared/packs/pack-store';
import { groundsOf, putColour } from '#web/editors/shared/packs/pack-tools';
import { ProjectSession } from '#web/editors/shared/project-session';
import { ColourPalette } from '#web/editors/shared/texts/colours/colour-palette';
import { packsPanel } from '../panels';

/** Shows a page's name below the page, with its background color and a button for the pack's screens. */
@Component({
  selector: 'app-page-ground',
  imports: [ColourPalette, IconButton, NgbDropdownModule, TranslatePipe],
  template: `
    {{ name() }}
    <div ngbDropdown placement="top" container="body" autoClose="outside" #menu="ngbDropdown">
      <button
        type="button"
        class="dot"
        ngbDropdownToggle
        [style.background]="colour() ?? '#ffffff'"
        [title]="'se.modal.show_background_colors_tooltip' | translate"
        [attr.aria-label]="('se.modal.show_background_colors_tooltip' | translate) + ' ' + name()"
      ></button>
      <div ngbDropdownMenu class="p-3">
        @if (menu.isOpen()) {
          <app-colour-palette
            [hasNone]="true"
            [colours]="packs.colours()"
            [chosen]="colour()"
            (picked)="choose($event); menu.close()"
          />
        }
      </div>
    </div>
    <button
      appIcon="layers-intersect"
      [hint]="'se.modal.show_screen_list_tooltip' | translate"
      [about]="name()"
      (click)="showScreens()"
    ></button>
  `,
  styles: `
    :host {
      display: inline-flex;
      align-items: center;
      gap: 0.5rem;
      pointer-events: auto;
    }
    .dot {
      display: block;
      width: 1.5rem;
      height: 1.5rem;
      padding: 0;
      border: 0;
      border-radius: 50%;
      box-shadow: inset 0 0 0 1px rgb(0 0 0 / 0.3);
      &::after {
        display: none;
      }
    }
    app-colour-palette {
      width: 15.5rem;
      max-height: 11rem;
      padding: 4px;
      margin: -4px;
      overflow-y: auto;
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class PageGround {
  private readonly session = inject(ProjectSession);
  protected readonly packs = inject(PackStore);
  readonly name = input.required<string>();
  readonly side = input.required<PageSide>();
  /**
   * Undefined means no open page or no colour. The button then shows white, while the palette gets
   * undefined as its chosen value.
   */
  protected readonly colour = computed(() => {
    const page = this.session.editor.page();
    // Only a page of kind spread is asked for this component's own side. Any other page has one
    // ground, which is looked up under 'spread' whatever the side input says.
    return page && groundsOf(page, page.kind === 'spread' ? this.side() : 'spread').colour?.fill;
  });

  protected choose(fill?: string): void {
    // Must come before putColour, which receives the session and the colour but no side.
    this.session.view.side.set(this.side());
    // A colour of the pack is handed over as the pack's own entry, so that its other properties
    // are kept. Any other fill becomes a new colour with opacity 1, and no fill at all, from the
    // palette's empty choice, passes undefined.
    const ofPack = this.packs.pack.value()?.colours.find((colour) => colour.fill === fill);
    putColour(this.session, ofPack ?? (fill ? { fill, opacity: 1 } : undefined));
  }

  protected showScreens(): void {
    const { panels, view } = this.session;
    // The side is set before the panel opens, so the panel starts with the side whose button was
    // clicked.
    view.side.set(this.side());
    panels.show(packsPanel.id);
  }
}
