/*
 * Shows a menu of the languages, if there are several, and loads the program again at the matching
 * address when another one is chosen. `changeLanguage` has `pageInLanguage` find the counterpart
 * of the current page and hands the result to `reloadAt`.
 */
import { Component, inject } from '@angular/core';
import { Router } from '@angular/router';
import { NgbDropdownModule } from '@ng-bootstrap/ng-bootstrap/dropdown';
import { Icon } from '#web/core/controls/icon';
import { EnvironmentConfig } from '#web/core/edition/environment';
import { AppGlobals, reloadAt } from '#web/core/edition/globals';
import { ContentService } from '../pages/content-service';
import { pageInLanguage } from './page-in-language';

/**
 * Switches the language. Each language has its own address, so the program is loaded again with its texts and pages.
 */
@Component({
  selector: 'app-language-switch',
  imports: [Icon, NgbDropdownModule],
  template: `
    @if (languages.length > 1) {
      <div ngbDropdown #menu="ngbDropdown" display="dynamic" placement="bottom-end" (window:popstate)="menu.close()">
        <button type="button" ngbDropdownToggle class="btn btn-light btn-sm px-2 ms-1">
          {{ current.toUpperCase() }} <lib-icon name="chevron-down" />
        </button>
        <div ngbDropdownMenu>
          @for (language of languages; track language.lang) {
            <button
              type="button"
              ngbDropdownItem
              [class.active]="language.lang.toLowerCase() === current"
              [lang]="language.lang.toLowerCase()"
              (click)="changeLanguage(language.lang)"
            >
              {{ language.langValue }}
            </button>
          }
        </div>
      </div>
    }
  `,
})
export class LanguageSwitch {
  private readonly page = inject(ContentService).currentPageData;
  private readonly router = inject(Router);
  protected readonly languages = EnvironmentConfig.arrLanguage;
  /**
   * The template and `changeLanguage` compare this with codes in lower case, so it must be in
   * lower case itself.
   */
  protected readonly current = AppGlobals.lang;

  protected changeLanguage(language: string): void {
    // The codes in the list may have capitals, so `FR` has to match `fr`. Choosing the current
    // language ends here without a reload.
    if (language.toLowerCase() === this.current) return;
    // Page and route are read at the moment of the click. The new address thus keeps the order,
    // category or query that the visitor has reached by then.
    reloadAt(pageInLanguage(this.page(), this.router.url, language));
  }
}
