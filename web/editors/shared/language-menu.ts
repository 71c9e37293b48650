/*
 * Offers the languages from the edition's configuration in a dropdown and shows nothing if there
 * is just one. A choice goes to `changeLanguage`, together with the router and the question about
 * unsaved work that the parent has to supply. The component keeps no state of its own about the
 * choice.
 */
import { ChangeDetectionStrategy, Component, inject, input } from '@angular/core';
import { Router } from '@angular/router';
import { NgbDropdownModule } from '@ng-bootstrap/ng-bootstrap/dropdown';
import { TranslatePipe } from '@ngx-translate/core';
import { Hint } from '#web/core/controls/hint';
import { Icon } from '#web/core/controls/icon';
import { EnvironmentConfig } from '#web/core/edition/environment';
import { AppGlobals } from '#web/core/edition/globals';
import { changeLanguage } from './ways-out';

/** Menu with the languages of the edition, if there are several. */
@Component({
  selector: 'app-language-menu',
  imports: [Hint, Icon, NgbDropdownModule, TranslatePipe],
  template: `
    @if (languages.length > 1) {
      <div ngbDropdown container="body" placement="bottom-end">
        <button
          type="button"
          class="btn btn-light"
          ngbDropdownToggle
          [appHint]="'topmenu.home_language_text' | translate"
        >
          {{ language }} <lib-icon name="chevron-down" />
        </button>
        <div ngbDropdownMenu>
          <div class="dropdown-header">{{ 'topmenu.home_editor_lang' | translate }}</div>
          @for (each of languages; track each.lang) {
            <button
              type="button"
              ngbDropdownItem
              [class.active]="each.lang === language"
              [lang]="each.lang.toLowerCase()"
              (click)="choose(each.lang)"
            >
              {{ each.langValue }}
            </button>
          }
        </div>
      </div>
    }
  `,
  styles: ':host { display: contents }',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class LanguageMenu {
  private readonly router = inject(Router);
  /** Asks about unsaved work, because the program reloads to change the language. */
  readonly mayLeave = input.required<() => Promise<boolean>>();
  protected readonly languages = EnvironmentConfig.arrLanguage;
  /**
   * In upper case, because the template compares it strictly with the `lang` of the entries to
   * mark the active one. An entry written in another case would not be marked.
   */
  protected readonly language = AppGlobals.lang.toUpperCase();

  /**
   * Reading the input yields the parent's function without calling it, so no question is asked
   * here; `changeLanguage` receives it. The current language isn't filtered out and takes the same
   * path. Nothing waits for the result.
   */
  protected choose(language: string): void {
    void changeLanguage(this.router, language, this.mayLeave());
  }
}
