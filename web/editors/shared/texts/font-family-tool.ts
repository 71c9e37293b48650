/*
 * Lists the font families by name and sets the chosen one through setFamily. The button and the
 * marked entry both follow the look of the selected text, so they change once that look does. The
 * fonts for the entries are requested when the menu opens.
 */
import { ChangeDetectionStrategy, Component, computed, ElementRef, inject } from '@angular/core';
import { NgbDropdownModule } from '@ng-bootstrap/ng-bootstrap/dropdown';
import { TranslatePipe } from '@ngx-translate/core';
import { loadFaceSheet } from '#web/canvas/texts/faces';
import { Icon } from '#web/core/controls/icon';
import { fontFace, fontFamilies } from '#web/document/texts/fonts';
import { ProjectSession } from '../project-session';
import { selectedLook, setFamily } from './text-tools';

/** Menu of font families, each written in its own font. */
@Component({
  selector: 'app-font-family-tool',
  imports: [Icon, NgbDropdownModule, TranslatePipe],
  template: `
    <div ngbDropdown (openChange)="$event && opened()">
      <button
        type="button"
        class="btn btn-light"
        ngbDropdownToggle
        [title]="'topmenu.text_font_family_tooltip' | translate"
      >
        <span class="text-truncate">{{ family() }}</span>
        <lib-icon name="chevron-down" />
      </button>
      <div ngbDropdownMenu>
        @for (entry of families; track entry.name) {
          <button
            type="button"
            ngbDropdownItem
            [class.active]="entry.name === family()"
            [style.font-family]="entry.face"
            (click)="choose(entry.name)"
          >
            {{ entry.name }}
          </button>
        }
      </div>
    </div>
  `,
  styles: `
    .text-truncate {
      max-width: 8.5rem;
    }
    @media (max-width: 1199.98px) {
      .text-truncate {
        max-width: 6.5rem;
      }
    }
    .dropdown-menu {
      max-height: 60vh;
      overflow-y: auto;
    }
    .dropdown-item {
      font-size: 1.125rem;
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class FontFamilyTool {
  private readonly session = inject(ProjectSession);
  private readonly host = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  /**
   * Undefined while there is no look to read. The button is then blank and no entry is marked.
   */
  protected readonly family = computed(() => selectedLook(this.session)?.fontFamily);
  /**
   * Sorted by the rules of the browser's language. The face gets quotation marks because a CSS
   * family name with, say, a part that starts with a digit is invalid without them.
   */
  protected readonly families = Object.keys(fontFamilies)
    .toSorted((a, b) => a.localeCompare(b))
    .map((name) => ({ name, face: `"${fontFace({ fontFamily: name })}"` }));

  /**
   * Runs only on opening, as the template drops the event for closing.
   */
  protected opened(): void {
    void loadFaceSheet();
    // Waits for the next frame, because an entry can be scrolled to only once the menu is
    // displayed. If no entry is marked, nothing scrolls.
    requestAnimationFrame(() => this.host.querySelector('.active')?.scrollIntoView({ block: 'nearest' }));
  }

  protected readonly choose = (family: string): Promise<void> => setFamily(this.session, family);
}
