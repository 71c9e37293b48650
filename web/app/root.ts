import { ChangeDetectionStrategy, Component, computed, effect, inject, signal } from '@angular/core';
import { Meta, Title } from '@angular/platform-browser';
import { RouterOutlet } from '@angular/router';
import { ToastList } from '#web/core/toasts';
import { ContentService } from '#web/shop/content/content-service';
import { Footer } from '#web/shop/content/frame/footer';
import { HeaderComponent } from '#web/shop/content/frame/header';
import { PageSkeleton } from './page-skeleton';

/** The frame of every page: header, the routed screen, footer. */
@Component({
  selector: 'app-nimbra',
  imports: [Footer, HeaderComponent, PageSkeleton, RouterOutlet, ToastList],
  templateUrl: './root.html',
  // Short pages have their footer at the end of the window.
  styles: ':host { display: flex; flex-direction: column; min-height: 100vh } main { flex: 1 }',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class NimbraComponent {
  private readonly content = inject(ContentService);
  /** No screen has been shown since the start. */
  protected readonly isStarting = signal(true);
  protected readonly page = computed(() => this.content.currentPageData());

  constructor() {
    const title = inject(Title);
    const meta = inject(Meta);
    effect(() => {
      const seo = this.page()?.seo_content;
      if (!seo) return;
      title.setTitle(seo.page_title ?? '');
      meta.updateTag({ name: 'description', content: seo.meta_description ?? '' });
    });
  }
}
