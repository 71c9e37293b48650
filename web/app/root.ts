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
import { isSameUser } from '#web/api/session/user-info';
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
  // The footer starts below the window, so that it doesn't jump while a page loads.
  styles: `
    main {
      min-height: calc(100vh - 4rem);
    }
    /* Only gets the focus as the starting point of a page, so it needs no outline. */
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
    /* Only appears if the next page takes long. */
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
  /** Whether header and footer are shown: not before the first screen, and not if a screen takes the whole window. */
  protected readonly hasFrame = signal(false);
  /** Whether the screen scrolls inside itself below the header, without a footer. */
  protected readonly fillsWindow = signal(false);
  /** The badge and the chat lie over the pages of the shop, never over a design. */
  protected readonly badge = { script: services.badge };
  protected readonly chat = scriptFor(services.chat);
  private readonly router = inject(Router);
  private readonly modals = inject(NgbModal);
  protected readonly navigation = this.router.currentNavigation;
  /** ID of the navigation that the open screen has allowed. */
  private readonly agreed = signal(0);
  /** Whether an editor is closing. It is inert then, because nobody would ask about further changes. */
  protected readonly isLeaving = computed(() => !this.hasFrame() && this.navigation()?.id === this.agreed());

  constructor() {
    inject(Leaving);
    this.followLeaving();
    this.describePages();
    this.followSession();
    this.followSessionEnd();
    this.followEmail();
    this.followDialogs();
    this.followFocus();
    this.keepMenusInWindow();
  }

  /** In a low window, a menu that fits neither below nor above its button covers the button. */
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

  /** Sets the title and description of the page. Screens without header and footer don't keep the former title. */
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

  /** Arranges the window for a new screen, and removes the placeholder of the first page. */
  protected showScreen(): void {
    const data = this.router.routerState.snapshot.root.firstChild?.data ?? {};
    this.hasFrame.set(!data['takesWindow']);
    this.fillsWindow.set(!!data['fillsWindow']);
    document.getElementById('start')?.remove();
  }

  /**
   * Closes dialogs when the customer leaves, after the guards have asked. Editors keep their dialogs until they are
   * closed, so that none stays open after them.
   */
  private followDialogs(): void {
    this.router.events.subscribe((event) => {
      if (this.hasFrame() ? event instanceof GuardsCheckEnd && event.shouldActivate : event instanceof NavigationEnd)
        this.closeDialogs();
    });
  }
  protected hideScreen(): void {
    if (!this.hasFrame()) this.closeDialogs();
  }

  /** Closes the dialogs of a page when the customer goes back or follows a link. */
  private closeDialogs(): void {
    if (this.router.currentNavigation()?.trigger !== 'imperative') this.modals.dismissAll();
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

  /** Reloads the home page after signing in or out, because customers and visitors have different ones. */
  private followSession(): void {
    const customer = inject(UserSessionService);
    const { router } = this;
    const { user } = customer;
    // Another window has signed the customer out. An open order, for example, still shows their address.
    addEventListener('storage', ({ key }) => {
      if (key === 'userInfo' && !user() && !customer.endedUser()) this.modals.dismissAll();
    });
    let wasSignedIn = user() !== null;
    effect(() => {
      const isSignedIn = user() !== null;
      if (isSignedIn === wasSignedIn) return;
      wasSignedIn = isSignedIn;
      // A session may also start on the way to another page, because editors start one for visitors.
      if (router.url.split('?')[0] === '/' && !untracked(router.currentNavigation))
        untracked(() => void router.navigateByUrl(router.url, { onSameUrlNavigation: 'reload' }));
    });
  }

  /** Takes over a customer's new e-mail address to the saved addresses, wherever it was confirmed. */
  private followEmail(): void {
    const { owner } = inject(UserSessionService);
    const injector = inject(Injector);
    let known = owner();
    effect(async () => {
      const [former, customer] = [known, owner()];
      known = customer;
      if (!former?.Email || !customer?.Email || former.Email === customer.Email || !isSameUser(former, customer))
        return;
      const { AddressBook } = await import('#web/account/addresses/address-book');
      await injector.get(AddressBook).replaceEmail(former.Email, customer.Email);
    });
  }

  /** On any page, offers to continue a session that has ended by itself. */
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
