/**
 * What an element is to the keyboard where its kind doesn't tell; it says so itself by `data-focus`:
 * - `page`: one goes on from its beginning when there is no other place
 * - `frame`: what it holds belongs to different things, of which none takes the focus of another
 * - `visit`: when it goes, one goes on where one came from
 * - `always`: can be reached beside every dialog
 */
const page = '[data-focus="page"]';
const frame = '[data-focus="frame"]';
const visit = '[data-focus="visit"]';
const always = '[data-focus="always"]';

/** One owner of the keyboard's focus: it is never behind a dialog, and never nowhere while somebody uses it. */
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
  document.addEventListener('click', leaveMenu, options);
  document.addEventListener('click', keepIdle, options);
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

/** Another page is read from its beginning, not from where its link was. A dialog that is open there keeps the focus. */
export function beginPage(): void {
  if (!document.querySelector('ngb-modal-window.show'))
    document.querySelector<HTMLElement>(page)?.focus({ preventScroll: true });
}

/** What can do nothing now keeps the focus all the same: `aria-disabled` in place of `disabled` holds for every button. */
function keepIdle(event: Event): void {
  if (!(event.target as Element).closest('button[aria-disabled="true"]')) return;
  event.preventDefault();
  event.stopImmediatePropagation();
}

/** A dialog gives the focus back to where it came from. Of a menu that is its button: the entry is gone by then. */
function leaveMenu({ target }: Event): void {
  if (!(target as Element).closest('.dropdown-item')) return;
  const button = document.querySelector<HTMLElement>('.dropdown-toggle[aria-expanded="true"]');
  button?.focus();
  // What the entry moves within its list loses the focus on its way.
  requestAnimationFrame(() => document.activeElement === document.body && button?.focus());
}

/**
 * A dialog hears its keys only while something in it has the focus, which may be gone. A menu that has stayed open behind
 * it would take the key for itself, and the focus with it.
 */
function escapeFromDialog(event: KeyboardEvent): void {
  const dialog = [...document.querySelectorAll('ngb-modal-window')].at(-1);
  if (event.key !== 'Escape' || !dialog) return;
  if (event.target === document.body) dialog.dispatchEvent(new KeyboardEvent('keydown', { key: 'Escape' }));
  const menu = document.querySelector('.dropdown-toggle[aria-expanded="true"]');
  if (menu && !dialog.contains(menu)) event.stopImmediatePropagation();
}

/**
 * The second press of a double click lands beside the dialog that the first one opened. It would take the focus from its
 * field, and mark all its words.
 */
function keepInDialog(event: Event): void {
  const target = event.target as Element;
  const taker = target.closest('a, button, input, label, select, textarea, .modal-body, [tabindex]');
  if (taker?.matches('ngb-modal-window')) event.preventDefault();
}

/** What lies behind the topmost dialog can't be reached, by whatever way the focus would get there. */
class DialogsInFront {
  private readonly shown = new Set<Element>();
  private readonly held = new Set<HTMLElement>();
  /** A dialog that fades gives the focus back at once. */
  private readonly fading = new MutationObserver(() => this.follow());

  follow(): void {
    const windows = [...document.querySelectorAll('body > ngb-modal-window')];
    for (const each of windows) {
      if (!each.classList.contains('show') || this.shown.has(each)) continue;
      this.shown.add(each);
      this.fading.observe(each, { attributeFilter: ['class'] });
    }
    const top = windows.findLast((each) => !this.shown.has(each) || each.classList.contains('show'));
    const behind = new Set(top ? behindOf(top) : []);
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

/** Menus of the dialog are put after it. What the program has to tell is told beside every dialog. */
function behindOf(dialog: Element): HTMLElement[] {
  const all = [...document.body.children] as HTMLElement[];
  return all.slice(0, all.indexOf(dialog as HTMLElement)).flatMap((each) => {
    if (!each.querySelector(`:scope > ${always}`)) return each.matches('script, style') ? [] : each;
    each.removeAttribute('aria-hidden');
    return ([...each.children] as HTMLElement[]).filter((child) => !child.matches(always));
  });
}

/** An element and those around it, each with its place among its neighbours. */
type Place = readonly { readonly element: HTMLElement; readonly index: number }[];

const REMEMBERED = 30;
const reachable = 'button, a[href], [tabindex="0"]';

/**
 * Where the focus was. Chrome drops it when its element vanishes or is disabled: it comes back to what works again, or goes to
 * what stands there now.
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

  /** Who clicks beside everything, or ends typing on a page, has left on purpose: nothing there is gone back to. */
  left(element: HTMLElement): void {
    setTimeout(() => {
      if (document.activeElement !== document.body) return;
      this.isLost = !canHave(element) && !element.dataset['fabric'];
      if (!this.isLost) this.trail = [];
    });
  }

  /** Something has changed: once it is drawn, the focus may be nowhere. */
  look(): void {
    if (!isNowhere() || this.isLooking) return;
    const [last] = this.trail.at(-1) ?? [];
    if (last && !canHave(last.element) && !last.element.dataset['fabric']) this.isLost = true;
    if (!this.isLost) return;
    this.isLooking = true;
    requestAnimationFrame(() => {
      this.isLooking = false;
      if (this.isLost && isNowhere()) this.find()?.focus({ preventScroll: true });
    });
  }

  private find(): HTMLElement | undefined {
    for (const place of this.trail.toReversed()) {
      const [own] = place;
      if (canHave(own!.element)) return own!.element;
      // A menu that lay above everything has no neighbours: one goes on where it was opened.
      if (own!.element.closest('[inert], [popover]') || own!.element.closest(visit)?.isConnected === false) continue;
      // The element is still there, and only busy: the focus waits for it.
      if (own!.element.isConnected && own!.element.checkVisibility()) return undefined;
      const there = place.findIndex(({ element }) => element.isConnected && element.checkVisibility());
      for (let level = there; level > 0 && !isFrame(place[level]!.element); level++) {
        const around = place[level]!.element;
        if (around.closest('[aria-busy="true"]')) return undefined;
        const next = standsThere(around, place.slice(0, level));
        if (next) return next;
        if (level + 1 >= place.length) break;
      }
    }
    // A dialog that has followed another one.
    const dialogs = document.querySelectorAll<HTMLElement>('body > ngb-modal-window.show');
    // Nothing is left of where the focus was: one goes on from the beginning of the page.
    return [...document.querySelectorAll<HTMLElement>(page), ...dialogs].findLast(canHave);
  }
}

/** Whether the focus is nowhere. Chrome takes it from what has become inert only with the next drawing. */
const isNowhere = (): boolean =>
  document.activeElement === document.body || !!document.activeElement?.closest('[inert]');

const canHave = (element: HTMLElement): boolean =>
  element.isConnected && !element.matches(':disabled') && !element.closest('[inert]') && element.checkVisibility();

/** Whole pages and dialogs are no neighbourhood: who waits for one to come would press something else there. */
const isFrame = (element: HTMLElement): boolean =>
  element.matches(`${page}, ${frame}, ngb-modal-window, body > *`) || !!element.querySelector('h1');

/** What stands now where the focus was, as the same button of the next row after a row of a list has gone. */
function standsThere(around: HTMLElement, place: Place): HTMLElement | undefined {
  const { index } = place.at(-1)!;
  const now = (around.children[index] ?? around.lastElementChild) as HTMLElement | null;
  if (!now) return undefined;
  // A field in place of the button that opened it. Chrome minds the attribute only the first time on a page.
  const field = now.querySelector<HTMLElement>('[autofocus]');
  if (field && canHave(field)) return field;
  const same = place.slice(0, -1).reduceRight<Element | undefined>((at, step) => at?.children[step.index], now);
  if (same?.tagName === place[0]!.element.tagName && canHave(same as HTMLElement)) return same as HTMLElement;
  const all = [now, ...now.querySelectorAll<HTMLElement>(reachable)].filter((each) => each.matches(reachable));
  return all.find(canHave) ?? [...around.querySelectorAll<HTMLElement>(reachable)].find(canHave);
}
