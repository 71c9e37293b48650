import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { LibIconComponent } from '#web/core/controls/icon';
import { EnvironmentConfig } from '#web/core/edition/environment';
import { blankTheme } from '#web/document/designs/theme-list';
import { ThemeStore } from './theme-store';

const { RESOURCE_URL_AMAZON_LAMDA, FIT_IN_300 } = EnvironmentConfig;

/** The themes of a product by occasion, and none at all. */
@Component({
  selector: 'app-theme-list',
  imports: [LibIconComponent, TranslatePipe],
  templateUrl: './theme-list.html',
  styleUrl: './theme-list.css',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ThemeListComponent {
  protected readonly store = inject(ThemeStore);
  protected readonly blankTheme = blankTheme;

  protected picture(folder: string): string {
    return `${RESOURCE_URL_AMAZON_LAMDA}${FIT_IN_300}filters:format(webp)/idpages/${folder}/${folder}-content.jpg`;
  }
}
