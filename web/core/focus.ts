/**
 * Values of `data-focus`, for elements that the focus management can't recognize by their tag:
 * - `page`: gets the focus when there is no better place
 * - `frame`: holds unrelated content, so the focus doesn't move to a neighbour within it
 * - `visit`: when it is removed, the focus returns to where it was before
 * - `always`: can be reached while a dialog is open
 */
const page = '[data-focus="page"]';
const frame = '[data-focus="frame"]';
const visit = '[data-focus="visit"]';
const always = '[data-focus="always"]';

/**
 * Manages the keyboard focus of the whole program: keeps it out of the page behind a dialog, and restores it when it
 * gets lost. Returns a function that stops this.
 */
export function keepFocus(): () => void {
  const dialogs = new DialogsInFront();
  const places = new Places();
  const end = new AbortController();
  const options = { signal: end.signal, capture: true };
  document.addEventListener('focusin', ({ target }) => places.came(target as HTMLElement), options);
  document.addEventListener(
    'focusout',
    (event) => event.relatedTarget || places.left(event.target as HTMLElement),
    options,
  );
  document.addEventListener('click', focusMenuButton, options);
  document.addEventListener('click', ignoreDisabledClick, options);
  document.addEventListener('keydown', escapeFromDialog, { signal: end.signal });
  document.addEventListener('mousedown', keepInDialog, { signal: end.signal });
  const changes = new MutationObserver(() => {
    dialogs.follow();
    places.look();
  });
  const attributeFilter = ['aria-busy', 'disabled', 'hidden', 'inert'];
  changes.observe(document.body, { childList: true, subtree: true, attributeFilter });
  return () => {
    end.abort();
    changes.disconnect();
    dialogs.end();
  };
}

/** Moves the focus to the start of a new page, so that reading begins there. An open dialog keeps the focus. */
export function beginPage(): void {
  if (!document.querySelector('ngb-modal-window.show'))
    document.querySelector<HTMLElement>(page)?.focus({ preventScroll: true });
}

/** Ignores clicks on buttons with `aria-disabled`. Unlike `disabled`, this attribute lets a button keep the focus. */
function ignoreDisabledClick(event: Event): void {
  if (!(event.target as Element).closest('button[aria-disabled="true"]')) return;
  event.preventDefault();
  event.stopImmediatePropagation();
}

/**
 * Moves the focus from a chosen menu entry to the button of the menu. A dialog that the entry opens returns the focus
 * there, because the entry is gone by then.
 */
function focusMenuButton({ target }: Event): void {
  if (!(target as Element).closest('.dropdown-item')) return;
  const button = document.querySelector<HTMLElement>('.dropdown-toggle[aria-expanded="true"]');
  button?.focus();
  // If the entry moves the button within its list, the button loses the focus again.
  requestAnimationFrame(() => document.activeElement === document.body && button?.focus());
}

/**
 * Closes the top dialog on Escape even if nothing in the dialog has the focus. An open menu behind the dialog doesn't
 * get the key, because it would also take the focus.
 */
function escapeFromDialog(event: KeyboardEvent): void {
  const dialog = [...document.querySelectorAll('ngb-modal-window')].at(-1);
  if (event.key !== 'Escape' || !dialog) return;
  if (event.target === document.body) dialog.dispatchEvent(new KeyboardEvent('keydown', { key: 'Escape' }));
  const menu = document.querySelector('.dropdown-toggle[aria-expanded="true"]');
  if (menu && !dialog.contains(menu)) event.stopImmediatePropagation();
}

/**
 * The second press of a double click lands beside the dialog that the first press opened. Without this, it would take
 * the focus from the dialog's field and select the text there.
 */
function keepInDialog(event: Event): void {
  const target = event.target as Element;
  const taker = target.closest('a, button, input, label, select, textarea, .modal-body, [tabindex]');
  if (taker?.matches('ngb-modal-window')) event.preventDefault();
}

/** Makes everything behind the top dialog inert, so that the focus can't get there in any way. */
class DialogsInFront {
  private readonly shown = new Set<Element>();
  private readonly held = new Set<HTMLElement>();
  /** Notices when a dialog starts to fade out, which gives the focus back at once. */
  private readonly fading = new MutationObserver(() => this.follow());

  follow(): void {
    const windows = [...document.querySelectorAll('body > ngb-modal-window')];
    for (const each of windows) {
      if (!each.classList.contains('show') || this.shown.has(each)) continue;
      this.shown.add(each);
      this.fading.observe(each, { attributeFilter: ['class'] });
    }
    const top = windows.findLast((each) => !this.shown.has(each) || each.classList.contains('show'));
    const behind = new Set(top ? elementsBehind(top) : []);
    for (const each of this.held) if (!behind.has(each)) this.free(each);
    for (const each of behind) {
      if (each.inert) continue;
      each.inert = true;
      this.held.add(each);
    }
    for (const each of this.shown) if (!each.isConnected) this.shown.delete(each);
  }

  end(): void {
    this.fading.disconnect();
    for (const each of this.held) this.free(each);
  }

  private free(element: HTMLElement): void {
    element.inert = false;
    this.held.delete(element);
  }
}

/** The elements behind a dialog, except those marked `always`. Menus of the dialog come after it in the body. */
function elementsBehind(dialog: Element): HTMLElement[] {
  const all = [...document.body.children] as HTMLElement[];
  return all.slice(0, all.indexOf(dialog as HTMLElement)).flatMap((each) => {
    if (!each.querySelector(`:scope > ${always}`)) return each.matches('script, style') ? [] : each;
    each.removeAttribute('aria-hidden');
    return ([...each.children] as HTMLElement[]).filter((child) => !child.matches(always));
  });
}

/** An element and its ancestors, each with its index among its siblings. */
type Place = readonly { readonly element: HTMLElement; readonly index: number }[];

const REMEMBERED = 30;
const reachable = 'button, a[href], [tabindex="0"]';

/**
 * Remembers where the focus was, because Chrome drops it when the element vanishes or is disabled. The focus then
 * returns to the last element that works, or to the one that took its place.
 */
class Places {
  private trail: Place[] = [];
  private isLost = false;
  private isLooking = false;

  came(element: HTMLElement): void {
    this.isLost = false;
    const place: { element: HTMLElement; index: number }[] = [];
    for (let each: HTMLElement | null = element; each && each !== document.body; each = each.parentElement)
      place.push({ element: each, index: [...(each.parentElement?.children ?? [])].indexOf(each) });
    this.trail = [...this.trail.filter(([last]) => last?.element !== element), place].slice(-REMEMBERED);
  }

  /** After a click on an empty area or text input on the canvas, the focus is lost on purpose and isn't restored. */
  left(element: HTMLElement): void {
    // A busy button may work again before the timeout below.
    if (element.matches(':disabled')) {
      this.isLost = true;
      return;
    }
    setTimeout(() => {
      if (document.activeElement !== document.body) return;
      this.isLost = !canFocus(element) && !element.dataset['fabric'];
      if (!this.isLost) this.trail = [];
    });
  }

  /** Checks after a change in the page whether the focus was lost, and restores it in the next frame. */
  look(): void {
    if (!isFocusLost() || this.isLooking) return;
    const [last] = this.trail.at(-1) ?? [];
    if (last && !canFocus(last.element) && !last.element.dataset['fabric']) this.isLost = true;
    if (!this.isLost) return;
    this.isLooking = true;
    requestAnimationFrame(() => {
      this.isLooking = false;
      if (this.isLost && isFocusLost()) this.find()?.focus({ preventScroll: true });
    });
  }

  private find(): HTMLElement | undefined {
    for (const place of this.trail.toReversed()) {
      const [own] = place;
      if (canFocus(own!.element)) return own!.element;
      // A menu in a popover has no neighbours to go to: the focus returns to where the menu was opened.
      if (own!.element.closest('[inert], [popover]') || own!.element.closest(visit)?.isConnected === false) continue;
      // The element is still visible and only busy, so the focus waits for it.
      if (own!.element.isConnected && own!.element.checkVisibility()) return undefined;
      const there = place.findIndex(({ element }) => element.isConnected && element.checkVisibility());
      for (let level = there; level > 0 && !isFrame(place[level]!.element); level++) {
        const around = place[level]!.element;
        if (around.closest('[aria-busy="true"]')) return undefined;
        const next = findReplacement(around, place.slice(0, level));
        if (next) return next;
        if (level + 1 >= place.length) break;
      }
    }
    const dialogs = document.querySelectorAll<HTMLElement>('body > ngb-modal-window.show');
    // Nothing near the remembered places is left. The focus goes to the open dialog, which may have replaced another
    // one, or to the start of the page.
    return [...document.querySelectorAll<HTMLElement>(page), ...dialogs].findLast(canFocus);
  }
}

/** Whether the focus is lost. Chrome removes it from an inert element only in the next frame. */
const isFocusLost = (): boolean =>
  document.activeElement === document.body || !!document.activeElement?.closest('[inert]');

const canFocus = (element: HTMLElement): boolean =>
  element.isConnected && !element.matches(':disabled') && !element.closest('[inert]') && element.checkVisibility();

/**
 * Whether the search for a neighbour stops at this element. Beyond it, the focus would land on an unrelated button,
 * which a customer who waits for a page or dialog might press.
 */
const isFrame = (element: HTMLElement): boolean =>
  element.matches(`${page}, ${frame}, ngb-modal-window, body > *`) || !!element.querySelector('h1');

/** The element that took the place of the focused one, such as the same button in the next row of a list. */
function findReplacement(around: HTMLElement, place: Place): HTMLElement | undefined {
  const { index } = place.at(-1)!;
  const now = (around.children[index] ?? around.lastElementChild) as HTMLElement | null;
  if (!now) return undefined;
  // A field may replace the button that opened it. Chrome applies `autofocus` only once per page.
  const field = now.querySelector<HTMLElement>('[autofocus]');
  if (field && canFocus(field)) return field;
  const same = place.slice(0, -1).reduceRight<Element | undefined>((at, step) => at?.children[step.index], now);
  if (same?.tagName === place[0]!.element.tagName && canFocus(same as HTMLElement)) return same as HTMLElement;
  const all = [now, ...now.querySelectorAll<HTMLElement>(reachable)].filter((each) => each.matches(reachable));
  return all.find(canFocus) ?? [...around.querySelectorAll<HTMLElement>(reachable)].find(canFocus);
}
