/*
 * Runs the focus management on small pages in a real document and checks where the focus goes when
 * elements are disabled, replaced or removed. Each test starts `keepFocus` anew and stops it
 * before the body is emptied, so that this restores nothing. Restoring takes a mutation callback
 * and an animation frame, so checks that wait for it poll the id of the focused element.
 */
import { afterEach, beforeEach, expect, test } from 'vitest';
import { keepFocus } from './focus';

let end: () => void;
beforeEach(() => (end = keepFocus()));
afterEach(() => {
  end();
  document.body.replaceChildren();
});

const put = (html: string): void => document.body.insertAdjacentHTML('beforeend', html);
const at = (selector: string): HTMLElement => document.querySelector<HTMLElement>(selector)!;
const focused = (): string | undefined => document.activeElement?.id;

test('returns the focus to a busy button, and moves it to the next row when its own is gone', async () => {
  const row = (name: string) => `<li><b>${name}</b><button>Open</button><button id="${name}">Delete</button></li>`;
  // The search for a neighbour stops at children of the body, so the list needs the `div` around
  // its `section`.
  put(`<div><section><button>Add</button><ul>${['a', 'b', 'c'].map(row).join('')}</ul></section></div>`);
  const button = at('#b') as HTMLButtonElement;
  button.focus();
  button.disabled = true;
  await expect.poll(focused).toBe('');
  button.disabled = false;
  await expect.poll(focused).toBe('b');
  // A short task ends while the focus is just leaving the button.
  button.addEventListener('focusout', () => (button.disabled = false), { once: true });
  // The capturing listener of `keepFocus` runs before the one above and still sees the button
  // disabled, so it marks the focus as lost.
  button.disabled = true;
  await expect.poll(() => button.disabled).toBe(false);
  await expect.poll(focused).toBe('b');
  at('li:has(#b)').remove();
  await expect.poll(focused).toBe('c');
  at('li:has(#c)').remove();
  await expect.poll(focused).toBe('a');
  // If nothing had the focus before a menu opened, nothing gets the focus after it. Otherwise the next key would press
  // a button.
  at('#a').blur();
  // Lets the timeout in `left` run, which forgets the remembered places after a deliberate blur.
  await new Promise((resolve) => setTimeout(resolve, 20));
  put('<div id="menu"><button id="entry">Copy</button></div>');
  at('#entry').focus();
  at('#menu').remove();
  // Polling would succeed at once, so a fixed wait gives an unwanted restore time to happen.
  await new Promise((resolve) => setTimeout(resolve, 100));
  expect(focused()).toBe('');
});

test('returns the focus from a menu or a large view to the button that opened it', async () => {
  put('<div><section><p><button id="move">Move</button></p><p><button id="last">Page 16</button></p></section></div>');
  at('#move').focus();
  at('section').insertAdjacentHTML(
    'beforeend',
    '<div id="menu" popover="manual"><button id="entry">Page 2</button></div>',
  );
  at('#menu').showPopover();
  at('#entry').focus();
  expect(focused()).toBe('entry');
  // The menu was child 2 of the section. A search by position would fall back to the last child
  // and focus `last`, so places in a popover are skipped.
  at('#menu').remove();
  await expect.poll(focused).toBe('move');
  at('section').insertAdjacentHTML(
    'beforeend',
    '<div id="large" data-focus="visit"><button id="close">×</button></div>',
  );
  at('#close').focus();
  at('#large').remove();
  await expect.poll(focused).toBe('move');
});

test('focuses a field that replaces its button, also the second time', async () => {
  const closed = '<b>Holidays</b><button id="rename">Rename</button>';
  put(`<div><section><div id="name">${closed}</div></section></div>`);
  for (const field of ['first', 'second']) {
    at('#rename').focus();
    // "Save" has the tag and the position (child 1) that "Rename" had. It would get the focus if
    // `findReplacement` didn't try the `autofocus` field first.
    at('#name').outerHTML = `<form id="open"><input id="${field}" autofocus><button>Save</button></form>`;
    await expect.poll(focused).toBe(field);
    at('#open').outerHTML = `<div id="name">${closed}</div>`;
  }
});

test('keeps the focus on a disabled button, and moves it to the start of the page when its place is gone', async () => {
  put('<main data-focus="page" id="page" tabindex="-1"><button id="step" aria-disabled="true">Undo</button></main>');
  let steps = 0;
  at('#step').addEventListener('click', () => steps++);
  at('#step').focus();
  at('#step').click();
  expect([steps, focused()]).toEqual([0, 'step']);
  at('#step').ariaDisabled = 'false';
  at('#step').click();
  expect(steps).toBe(1);
  put('<ngb-modal-window class="show"><button id="answer">Design it</button></ngb-modal-window>');
  at('#answer').focus();
  // Both removals happen before the mutation callback runs. The search from `step` stops at
  // `main`, which is marked `page`, and then `main` itself gets the focus as the last resort.
  at('#step').remove();
  at('ngb-modal-window').remove();
  await expect.poll(focused).toBe('page');
});

test('keeps the focus inside a dialog, and returns it when the last dialog closes', async () => {
  const dialog = (id: string) => `<ngb-modal-window class="show"><button id="${id}">Close</button></ngb-modal-window>`;
  put('<div><section><button id="opener">Sign in</button></section></div>');
  at('#opener').focus();
  put(dialog('first'));
  at('#first').focus();
  await expect.poll(() => at('#opener').closest('[inert]')).toBeTruthy();
  at('ngb-modal-window').classList.remove('show');
  put(dialog('second'));
  at('#second').focus();
  // Lets the mutation callback make everything behind the second dialog inert, including the
  // opener, so the call below can't focus it.
  await new Promise((resolve) => setTimeout(resolve));
  // The first dialog gives the focus back to its opener.
  at('#opener').focus();
  expect(focused()).toBe('second');
  // A dialog gets the focus even if it doesn't request it.
  put('<ngb-modal-window class="show" id="third" tabindex="-1"><button>Close</button></ngb-modal-window>');
  // The remembered places are all inert behind this dialog, so `find` falls back to the dialog
  // itself, which `tabindex` makes focusable.
  await expect.poll(focused).toBe('third');
  document.querySelectorAll('ngb-modal-window').forEach((each) => each.remove());
  await expect.poll(focused).toBe('opener');
});
