import { describe, expect, it, vi } from 'vitest';
import type { MenuItem } from './desktop';
import { applicationMenu } from './menu';

describe('menu', () => {
  const openLink = vi.fn();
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

  it("starts with the program's own menu, on macOS followed by the clipboard menu", () => {
    const menu = menuOf([{ label: 'Legal', submenu: [] }], true, { desktopMenu_quitApp: 'Beenden' });
    expect(labels(menu)).toEqual(['Photos', '', 'Legal']);
    expect(labels(menu?.[0]?.submenu)).toEqual(['About Photos', 'Check for Update', 'Beenden']);
  });

  it('opens the link of a chosen item', () => {
    const menu = menuOf([{ label: 'Legal', submenu: [{ label: 'Terms', routerLink: '/terms' }] }]);
    const terms = menu![1]!.submenu![0]!;
    terms.click!();
    expect(openLink).toHaveBeenCalledWith('/terms', undefined);
    expect(terms).not.toHaveProperty('routerLink');
  });

  it.each([[[]], [[{}]], [undefined], ['text']])('ignores the invalid items %j', (items) =>
    expect(menuOf(items)).toBeUndefined(),
  );
});
