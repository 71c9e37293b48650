import { NgTemplateOutlet } from '@angular/common';
import { afterNextRender, Component, computed, ElementRef, inject, Injector, linkedSignal } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { NavigationStart, Router, RouterLink } from '@angular/router';
import { TranslatePipe } from '@ngx-translate/core';
import { filter, map } from 'rxjs';
import { menuCategories } from '#web/api/menu-categories';
import { Hint } from '#web/core/controls/hint';
import { Icon } from '#web/core/controls/icon';
import { pageRoute } from '#web/core/edition/globals';
import { GlobalService } from '#web/core/global-service';
import { OwnScreens } from '../own-screens';
import { ContentService } from '../pages/content-service';
import type { HeaderContent } from '../pages/page';
import { Link } from '../parts/link';
import { Media } from '../parts/media';
import { AccountMenu } from './account-menu';
import { categoriesOf, isSamePage, type ShownCategory } from './categories';
import { LanguageSwitch } from './language-switch';
import { WidgetStrips } from './widget-strips';

/** The header of every shop page: offers, categories, photos, cart and account. */
@Component({
  selector: 'app-header',
  imports: [
    AccountMenu,
    Hint,
    LanguageSwitch,
    Icon,
    Link,
    Media,
    NgTemplateOutlet,
    RouterLink,
    TranslatePipe,
    WidgetStrips,
  ],
  templateUrl: './header.html',
  styleUrl: './header.css',
  host: { '(keydown.escape)': 'open.set(null); isFolded.set(true)', '(document:click)': 'fold($event)' },
})
export class Header {
  private readonly page = inject(ContentService).currentPageData;
  private readonly router = inject(Router);
  private readonly screens = inject(OwnScreens);
  private readonly element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private readonly injector = inject(Injector);
  private readonly menu = menuCategories();

  /** A page without its own header keeps the previous one. */
  protected readonly header = linkedSignal<HeaderContent | undefined, HeaderContent>({
    source: () => this.page()?.header_content,
    computation: (header, before) => header ?? before?.value ?? {},
  });
  /**
   * Whether the header shows the categories. Pages that shouldn't distract from their purpose have a smaller header.
   */
  protected readonly hasCategories = computed(
    () => !['Header-2', 'Header-3', 'Header-6'].includes(this.header().design_type ?? ''),
  );
  protected readonly categories = computed(() => categoriesOf(this.header().header_dropdowns, this.menu() ?? []));
  protected readonly cartLength = inject(GlobalService).cartLength;
  protected readonly photos = this.screens.has('PHOTOS_PREVIEW') && pageRoute('PHOTOS_PREVIEW');
  protected readonly cart = this.screens.has('CART_PREVIEW') && pageRoute('CART_PREVIEW');

  private readonly path = toSignal(
    this.router.events.pipe(
      filter((event) => event instanceof NavigationStart),
      map(({ url }) => url),
    ),
    { initialValue: this.router.url },
  );
  /** The category whose links are shown, until the visitor follows one. */
  protected readonly open = linkedSignal<string, ShownCategory | null>({ source: this.path, computation: () => null });
  /** The link whose picture is shown beside several columns. */
  protected readonly pointedAt = linkedSignal(() =>
    this.open()
      ?.columns.flat()
      .find(({ image }) => image),
  );
  protected readonly isFolded = linkedSignal({ source: this.path, computation: () => true });

  /** Any click closes the menu of narrow windows, even a click on a link to the current page. */
  protected fold({ target }: Event): void {
    if (!(target as Element).closest('.menu-toggle')) this.isFolded.set(true);
  }

  /** Moves the keyboard focus from a category to its links. */
  protected enter(event: Event, category: ShownCategory): void {
    if (!category.columns.length) return;
    event.preventDefault();
    this.open.set(category);
    afterNextRender(() => this.element.querySelector<HTMLElement>('.panel a')?.focus(), { injector: this.injector });
  }

  protected leave({ relatedTarget }: FocusEvent): void {
    if (relatedTarget && !this.element.contains(relatedTarget as Node)) this.open.set(null);
  }

  protected isCurrent(link: string): boolean {
    return isSamePage(link, this.path().split('?')[0]);
  }
}
