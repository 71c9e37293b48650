/*
 * Draws dialogs and an application menu into the current page. Both get a host element with its
 * own shadow root from `shadow`, which is removed again after the answer or when the menu hides.
 * `showQuestion` resolves with the index of a button, while `showMenuOnAlt` listens to keys and
 * clicks, asks `menuNow` for the current menus and passes the ID of the chosen item to `choose`.
 */
import type { Question } from '../desktop';

/** A menu as the page shows it. The host recognizes an item by its `id`. */
export interface ShownMenu {
  label: string;
  items: readonly { label: string; id: number; shortcut: string }[];
}

/**
 * `all: initial` stops styles that the host element would otherwise inherit from the page and pass
 * on into the shadow tree. The menus open by CSS alone, on hover or focus.
 */
const look = `
  :host { all: initial; font: 14px system-ui, sans-serif; color: #1c1c1c }
  dialog { border: 0; border-radius: 8px; padding: 24px; max-width: 440px; box-shadow: 0 12px 40px #0005; color: inherit }
  dialog:focus { outline: 0 } dialog::backdrop { background: #0006 }
  h1 { font-size: 17px; margin: 0 0 8px } p { margin: 0 0 20px; line-height: 1.5; white-space: pre-line }
  footer { display: flex; justify-content: flex-end; gap: 8px }
  button { font: inherit; color: inherit; border: 1px solid #bbb; border-radius: 6px; background: #fff; padding: 6px 14px }
  button:hover, button:focus-visible { background: #ececec; outline: 0 }
  nav { position: fixed; inset: 0 0 auto; z-index: 2147483647; display: flex; background: #f6f6f6; border-bottom: 1px solid #ccc }
  nav button { border: 0; border-radius: 0; background: none; width: 100%; text-align: start; white-space: nowrap }
  nav section { position: relative }
  nav section > div { display: none; position: absolute; background: #fff; box-shadow: 0 4px 16px #0004 }
  nav section:hover > div, nav section:focus-within > div { display: block }
`;

/**
 * The host is attached to the root element, so it survives when a script replaces the content of
 * the body.
 */
function shadow(): { host: HTMLElement; root: ShadowRoot } {
  const host = document.createElement('div');
  const root = host.attachShadow({ mode: 'open' });
  const style = document.createElement('style');
  style.textContent = look;
  root.append(style);
  document.documentElement.append(host);
  return { host, root };
}

/**
 * Strings are set as text, so markup in a label or message is displayed and not parsed.
 */
function element<Tag extends keyof HTMLElementTagNameMap>(tag: Tag, content: string | readonly Node[]) {
  const made = document.createElement(tag);
  if (typeof content === 'string') made.textContent = content;
  else made.append(...content);
  return made;
}

/** Shows a dialog over the page, in place of the native dialog of a desktop runtime. */
export function showQuestion(question: Question): Promise<number> {
  const { title, message, detail, buttons, defaultButton, cancelButton } = question;
  const { host, root } = shadow();
  return new Promise((resolve) => {
    // Uses `box`, which is declared further down. This works because it only runs on events that
    // come later.
    const answer = (index: number): void => {
      // Returns the focus to the field in which the customer was typing.
      box.close();
      host.remove();
      resolve(index);
    };
    const choices = buttons.map((label, index) => {
      const button = element('button', label);
      // `showModal` puts the focus on the button that has this set.
      button.autofocus = index === defaultButton;
      button.addEventListener('click', () => answer(index));
      return button;
    });
    const box = element('dialog', [
      element('h1', title),
      element('p', message),
      ...(detail ? [element('p', detail)] : []),
      element('footer', choices),
    ]);
    // Escape triggers this event. Its default action would close the dialog and leave the promise
    // pending.
    box.addEventListener('cancel', (event) => {
      event.preventDefault();
      // Compared with undefined because 0 is a valid index.
      if (cancelButton !== undefined) answer(cancelButton);
    });
    root.append(box);
    // Throws if the dialog isn't in the document yet, so it must follow the `append`.
    box.showModal();
    // Without a default button, the dialog itself gets the focus. The browser would choose the first button.
    box.tabIndex = -1;
    if (defaultButton === undefined) box.focus();
  });
}

/** Shows and hides the application menu when Alt is pressed, and runs the shortcuts of its items. */
export function showMenuOnAlt(menuNow: () => Promise<readonly ShownMenu[]>, choose: (id: number) => void): void {
  let bar: HTMLElement | undefined;
  // Becomes false when another key or a pointer is pressed after Alt, so that releasing Alt after
  // a combination such as Alt+F doesn't toggle the menu.
  let isAltAlone = false;
  const hide = (): void => {
    bar?.remove();
    bar = undefined;
  };
  const show = async (): Promise<void> => {
    const menus = await menuNow();
    // Without this, `sections[0]` below would be undefined.
    if (!menus.length) return;
    const { host, root } = shadow();
    const sections = menus.map(({ label, items }) => {
      const entries = items.map((item) => {
        const entry = element('button', item.label);
        entry.addEventListener('click', () => {
          hide();
          choose(item.id);
        });
        return entry;
      });
      return element('section', [element('button', label), element('div', entries)]);
    });
    root.append(element('nav', sections));
    bar = host;
    // The focus also opens the first menu, through the `:focus-within` rule in `look`.
    sections[0]!.querySelector('button')!.focus();
  };
  const chooseByKeys = async (keys: string): Promise<void> => {
    const items = (await menuNow()).flatMap((menu) => menu.items);
    // Shortcuts must have the form "Ctrl+S" or "Command+S", in any case. An empty one never
    // matches.
    const item = items.find(({ shortcut }) => shortcut.toLowerCase() === keys);
    if (item) choose(item.id);
  };
  addEventListener('keydown', ({ key, ctrlKey, metaKey, altKey, shiftKey, repeat }) => {
    isAltAlone = key === 'Alt';
    if (key === 'Escape') hide();
    // Requires exactly one of Ctrl and Command. The length excludes named keys such as "Enter",
    // and `repeat` keeps a held key from running the item again.
    if (ctrlKey !== metaKey && key.length === 1 && !altKey && !shiftKey && !repeat)
      void chooseByKeys(`${ctrlKey ? 'ctrl' : 'command'}+${key.toLowerCase()}`);
  });
  addEventListener('keyup', ({ key }) => {
    if (key !== 'Alt' || !isAltAlone) return;
    if (bar) hide();
    else void show();
  });
  addEventListener('pointerdown', ({ target }) => {
    // Alt with a click is a command of the page.
    isAltAlone = false;
    // For a listener on the window, a press inside the shadow tree has the host as its target. The
    // menu therefore stays until the click reaches its item.
    if (target !== bar) hide();
  });
}
