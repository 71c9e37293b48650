import {
  ChangeDetectionStrategy,
  Component,
  computed,
  DestroyRef,
  effect,
  inject,
  Injector,
  runInInjectionContext,
  signal,
  untracked,
} from '@angular/core';
import { Meta, Title } from '@angular/platform-browser';
import { ActivationStart, GuardsCheckEnd, NavigationEnd, Router, RouterOutlet } from '@angular/router';
import { NgbDropdownConfig } from '@ng-bootstrap/ng-bootstrap/dropdown';
import { NgbModal } from '@ng-bootstrap/ng-bootstrap/modal';
import { TranslatePipe } from '@ngx-translate/core';
import { filter } from 'rxjs';
import { UserSessionService } from '#web/api/session/user-session-service';
import { edition, services } from '#web/core/edition/environment';
import { beginPage, keepFocus } from '#web/core/focus';
import { staysOpen } from '#web/core/leaving';
import { OutsideService, scriptFor } from '#web/core/services/outside-service';
import { ToastList } from '#web/core/toasts';
import { Footer } from '#web/shop/content/frame/footer';
import { Header } from '#web/shop/content/frame/header';
import { ContentService } from '#web/shop/content/pages/content-service';
import { Leaving } from './leave-guard';
import { PatienceBar } from './patience-bar';
import { AppBanner } from './phone/app-banner';
import { UploadBar } from './upload-bar';

/** The frame of every page: header, the routed screen, footer. */
@Component({
  selector: 'app-nimbra',
  imports: [AppBanner, Footer, Header, OutsideService, PatienceBar, RouterOutlet, ToastList, TranslatePipe, UploadBar],
  templateUrl: './root.html',
  // The footer begins below the window, so that it doesn't jump while a page fills.
  styles: `
    main {
      min-height: calc(100vh - 4rem);
    }
    /* It has the focus only as the place from which one goes on. */
    main:focus-visible {
      outline: 0 !important;
      box-shadow: none !important;
    }
    .skip {
      position: absolute;
      top: 0.5rem;
      left: 0.5rem;
      z-index: 1040;
      background: var(--paper);
    }
    .skip:not(:focus) {
      translate: 0 -200%;
    }
    :host(.fills-window) {
      display: flex;
      flex-direction: column;
      height: 100dvh;
    }
    :host(.fills-window) main {
      flex: 1;
      min-height: 0;
    }
    /* Shows only when the next page takes its time. */
    .on-the-way {
      position: fixed;
      inset: 0 0 auto;
      z-index: 1031;
      height: 3px;
      background: var(--brand-accent);
      transform-origin: left;
      animation: on-the-way 8s 0.3s cubic-bezier(0, 0.7, 0.3, 1) both;
    }
    @keyframes on-the-way {
      from {
        transform: scaleX(0);
      }
      to {
        transform: scaleX(0.95);
      }
    }
  `,
  host: {
    '[class.fills-window]': 'hasFrame() && fillsWindow()',
  },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class Root {
  /** Not before a screen is shown, and not with those that take the whole window. */
  protected readonly hasFrame = signal(false);
  /** The screen scrolls inside itself, below the header; there is no footer under it. */
  protected readonly fillsWindow = signal(false);
  /** They lie over the pages of the shop, never over a design. */
  protected readonly badge = { script: services.badge };
  protected readonly chat = scriptFor(services.chat);
  private readonly router = inject(Router);
  private readonly modals = inject(NgbModal);
  protected readonly navigation = this.router.currentNavigation;
  /** The navigation that the open screen has agreed to. */
  private readonly agreed = signal(0);
  /** An editor is on its way out: nobody would ask about what is changed there now. */
  protected readonly isLeaving = computed(() => !this.hasFrame() && this.navigation()?.id === this.agreed());

  constructor() {
    inject(Leaving);
    this.followLeaving();
    this.describePages();
    this.followSession();
    this.followSessionEnd();
    this.followDialogs();
    this.followFocus();
    this.keepMenusInWindow();
  }

  /** In a low window a menu that fits neither below nor above its button lies over it. */
  private keepMenusInWindow(): void {
    inject(NgbDropdownConfig).popperOptions = (options) => ({
      ...options,
      modifiers: [...(options.modifiers ?? []), { name: 'preventOverflow', options: { altAxis: true, tether: false } }],
    });
  }

  private followLeaving(): void {
    this.router.events.subscribe((event) => {
      const { router } = this;
      const navigation = router.currentNavigation();
      if (event instanceof ActivationStart && router.navigated && navigation && !staysOpen(router))
        this.agreed.set(navigation.id);
    });
  }

  /** Title and description of the page on screen. Screens without the frame aren't called after the page before them. */
  private describePages(): void {
    const { currentPageData } = inject(ContentService);
    const title = inject(Title);
    const meta = inject(Meta);
    effect(() => {
      const seo = currentPageData()?.seo_content;
      if (!seo) return;
      const name = seo.page_title;
      if (name && this.hasFrame()) title.setTitle(name);
      else if (name === title.getTitle()) title.setTitle(edition.brand);
      meta.updateTag({ name: 'description', content: seo.meta_description ?? '' });
    });
  }

  /** Takes away what stood in the window until now. */
  protected showScreen(): void {
    const data = this.router.routerState.snapshot.root.firstChild?.data ?? {};
    this.hasFrame.set(!data['takesWindow']);
    this.fillsWindow.set(!!data['fillsWindow']);
    document.getElementById('start')?.remove();
  }

  /** Whoever leaves may be asked first. Editors keep their dialogs until they have ended, so that none follows them. */
  private followDialogs(): void {
    this.router.events.subscribe((event) => {
      if (this.hasFrame() ? event instanceof GuardsCheckEnd && event.shouldActivate : event instanceof NavigationEnd)
        this.closeDialogs();
    });
  }
  protected hideScreen(): void {
    if (!this.hasFrame()) this.closeDialogs();
  }

  /** Who goes back, or on by a link, leaves the page's dialogs as well. Offline nothing is closed. */
  private closeDialogs(): void {
    const isByLink = this.router.currentNavigation()?.trigger !== 'imperative';
    if (isByLink && navigator.onLine) this.modals.dismissAll();
  }

  private followFocus(): void {
    inject(DestroyRef).onDestroy(keepFocus());
    const pathOf = (url: string) => url.split(/[?#]/)[0];
    let path: string | undefined;
    this.router.events.pipe(filter((event) => event instanceof NavigationEnd)).subscribe(({ urlAfterRedirects }) => {
      const before = path;
      path = pathOf(urlAfterRedirects);
      if (before !== undefined && before !== path) beginPage();
    });
  }

  /** The home page is another one for customers than for visitors. */
  private followSession(): void {
    const { user } = inject(UserSessionService);
    const { router } = this;
    let wasSignedIn = user() !== null;
    effect(() => {
      const isSignedIn = user() !== null;
      if (isSignedIn === wasSignedIn) return;
      wasSignedIn = isSignedIn;
      // On the way to another page the session may begin as well: an editor gives visitors one.
      if (router.url.split('?')[0] === '/' && !untracked(router.currentNavigation))
        untracked(() => void router.navigateByUrl(router.url, { onSameUrlNavigation: 'reload' }));
    });
  }

  /** A session that ended by itself can be gone on with, on any page. */
  private followSessionEnd(): void {
    const { sessionEnd } = inject(UserSessionService);
    const injector = inject(Injector);
    effect(async () => {
      const end = sessionEnd();
      if (!end) return;
      const { askAfterSessionEnd } = await import('#web/account/session/ask-after-session-end');
      await runInInjectionContext(injector, () => askAfterSessionEnd(end));
    });
  }
}
