/*
 * Checks the host's small rules by calling their functions directly and comparing what they
 * return, mostly in tables of input and expected result. The system, home folder and program name
 * are passed in as arguments, so the results don't depend on the machine's own values. The menu
 * tests go through one helper that fills in the callbacks.
 */
import { describe, expect, it, vi } from 'vitest';
import { editionOf } from '#editions/editions';
import { bootFlags, bootScript, stampPage } from './boot-flags';
import type { MenuItem } from './desktop';
import { formatBytes } from './updates/format-bytes';
import { applicationMenu } from './menu';
import { paymentReturn } from './payment-return';
import { leadsOutside, linkAmong, routeAddress, windowAddress } from './routes';
import { getUpdateCacheDir } from './updates/update-cache';
import { getCleanUserAgent } from './user-agent';

const app = 'http://127.0.0.1:4000';

describe('addresses', () => {
  it.each([
    [undefined, '/'],
    ['cart', '/cart'],
    ['#cart', '/cart'],
    ['/#/cart', '/cart'],
    ['/cart', '/cart'],
  ])('the route %s is loaded as %s', (route, expected) => expect(routeAddress(app, route)).toBe(`${app}/#${expected}`));

  // The check for local files ignores leading spaces and upper case, so " FILE:" is refused like
  // "file:".
  it.each([
    ['https://shop.example/a', 'https://shop.example/a'],
    ['cart', `${app}/#/cart`],
    ['httpless', `${app}/#/httpless`],
    ['file:///etc/passwd', undefined],
    [' FILE:///etc/passwd', undefined],
  ])('an extra window for %s', (wanted, expected) => expect(windowAddress(app, wanted)).toBe(expected));

  // The last two rows return undefined: one address has the application's own origin, and the
  // other has "redirectResult" as a value and not as a parameter name.
  it.each([
    ['NRA-FR', 'https://pay.example/x?redirectResult=a%2Bb%26c', '/app/panier?redirectResult=a%2Bb%26c'],
    ['QY-AT', 'https://pay.example/?y=1&redirectResult=z', '/app/warenkorb?redirectResult=z'],
    ['', 'https://pay.example/?redirectResult=z', '/app/warenkorb?redirectResult=z'],
    ['NRA-FR', `${app}/?redirectResult=z`, undefined],
    ['NRA-FR', 'https://pay.example/?to=redirectResult', undefined],
  ])('edition "%s" returning to %s', (edition, target, route) =>
    expect(paymentReturn(target, app, edition)).toBe(route && `${app}/#${route}`),
  );

  // The application's own address also starts with "http:", so it has to be excluded by its
  // prefix.
  it.each([
    ['https://parcel.example/4711', true],
    ['mailto:hallo@example.com', true],
    [`${app}/#/app/fotos`, false],
    ['file:///etc/passwd', false],
    ['vlkde://open', false],
  ])('%s leads outside: %s', (url, isOutside) => expect(leadsOutside(url, app)).toBe(isOutside));

  it.each([
    [['--flag', 'vlkde://open', 'vlkde://second'], 'vlkde://open'],
    [['nrauk://open', 'vlkdestage://open', 'see vlkde://x'], undefined],
  ])('links among %j', (args, link) => expect(linkAmong(args, 'vlkde')).toBe(link));
});

// The address contains a closing script tag. If it reached the page unescaped, the browser would
// end the script there and run the rest as a new one.
it('no flag can end the script that sets it', () => {
  const flags = bootFlags(editionOf('NRA-BE'), 'http://x</script><script>alert(1)');
  // The single match is the closing tag of the added script itself.
  expect(stampPage('<html><head><title>$&</title></head></html>', bootScript(flags)).match(/<\/script>/g)).toHaveLength(
    1,
  );
  expect(flags).toMatchObject({ environmentType: 'nbe', defaultLang: 'nl' });
});

// 1023 is still below the first step of 1024. For 0.5 the logarithm is negative, which would give
// step -1, so the step is raised to 0 and the unit stays "B".
it.each([
  [0, '0 B'],
  [1023, '1023 B'],
  [1024, '1 KB'],
  [1536, '1.5 KB'],
  [1048576, '1 MB'],
  [0.5, '0.5 B'],
])('%d bytes are written as %s', (bytes, text) => expect(formatBytes(bytes)).toBe(text));

it('finds the cache of each system under the cleaned name of the program', () => {
  // Lower case and hyphens give "velkor-dux4-(de)", then the brackets are dropped.
  expect(getUpdateCacheDir('velkor DUX4 (de)', 'win32', '/home')).toBe('/home/AppData/Local/velkor-dux4-de-updater');
  // Linux has no entry in the table of cache folders, so this covers the fallback ".cache".
  expect(getUpdateCacheDir('x', 'linux', '/home')).toBe('/home/.cache/x-updater');
});

it('shops see the browser engine and not this program', () => {
  const engine = 'Mozilla/5.0 (X11; Linux x86_64) AppleWebKit/537.36 (KHTML, like Gecko)';
  // Both the program's own name and the Electron entry have to disappear, while Chrome and Safari
  // stay.
  const whole = `${engine} velkor-dux4-de/1.0.0 Chrome/140.0.1.2 Electron/45.8.3 Safari/537.36`;
  expect(getCleanUserAgent(whole)).toBe(`${engine} Chrome/140.0.1.2 Safari/537.36`);
});

describe('menu', () => {
  // Shared by the tests of this block, unlike the other callbacks, which are created anew for each
  // menu.
  const openLink = vi.fn();
  // Takes `unknown`, so that the tests can also pass items of the wrong shape.
  const menuOf = (items: unknown, isMac = false, texts = {}) =>
    applicationMenu({
      productName: 'Photos',
      isMac,
      texts,
      items: items as never,
      showAbout: vi.fn(),
      checkForUpdate: vi.fn(),
      quit: vi.fn(),
      openLink,
    });
  const labels = (menu: readonly MenuItem[] | undefined) => menu?.map(({ label }) => label);

  it('starts with the program itself, on macOS followed by the clipboard', () => {
    const menu = menuOf([{ label: 'Legal', submenu: [] }], true, { desktopMenu_quitApp: 'Beenden' });
    // The empty label belongs to the clipboard menu, which is added for macOS.
    expect(labels(menu)).toEqual(['Photos', '', 'Legal']);
    // Only the text for quitting was passed in, so the other two entries fall back to English.
    expect(labels(menu?.[0]?.submenu)).toEqual(['About Photos', 'Check for Update', 'Beenden']);
  });

  it('hands back the link of a chosen item', () => {
    const menu = menuOf([{ label: 'Legal', submenu: [{ label: 'Terms', routerLink: '/terms' }] }]);
    // Without macOS there is no clipboard menu, so the page's first item directly follows the
    // program's menu at index 1.
    const terms = menu![1]!.submenu![0]!;
    terms.click!();
    expect(openLink).toHaveBeenCalledWith('/terms');
    expect(terms).not.toHaveProperty('routerLink');
  });

  // Each row is a list of arguments, so the first two pass an empty list and a list with one empty
  // item. Unusable items give undefined instead of a partial menu.
  it.each([[[]], [[{}]], [undefined], ['text']])('is left as it was by %j', (items) =>
    expect(menuOf(items)).toBeUndefined(),
  );
});
