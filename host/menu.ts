import type { PageMenuItem } from './bridge-contract';
import type { DesktopWindow, MenuItem } from './desktop';

type Click = NonNullable<MenuItem['click']>;

export interface MenuParts {
  productName: string;
  isMac: boolean;
  /** The texts that the page has sent so far. */
  texts: Readonly<Record<string, string>>;
  items: readonly PageMenuItem[];
  showAbout: Click;
  /** Undefined if the program can't look for updates itself. */
  checkForUpdate: Click | undefined;
  quit: () => void;
  openLink: (link: string, from?: DesktopWindow) => void;
}

/**
 * Returns the application menu: the program's own menus, then those of the page. Returns undefined if the page adds
 * none.
 */
export function applicationMenu(parts: MenuParts): readonly MenuItem[] | undefined {
  const items = Array.isArray(parts.items) ? parts.items.filter((item) => item.label || item.role || item.type) : [];
  if (items.length === 0) return undefined;
  return [...ownMenus(parts), ...items.map((item) => attachClickHandlers(item, parts.openLink))];
}

/** Returns the program's own menus. Their labels are in English until the page has sent its texts. */
export function ownMenus({ productName, isMac, texts, ...parts }: Omit<MenuParts, 'items'>): readonly MenuItem[] {
  const first: MenuItem = {
    label: productName,
    submenu: [
      { label: texts['desktopMenu_aboutUs'] || `About ${productName}`, click: parts.showAbout },
      { label: texts['desktopMenu_userCheckForUpdateMenuLabel'] || 'Check for Update', click: parts.checkForUpdate },
      {
        label: texts['desktopMenu_quitApp'] || 'Quit',
        accelerator: isMac ? 'Command+Q' : 'Ctrl+Q',
        click: parts.quit,
      },
    ].filter(({ click }) => click),
  };
  // Without an edit menu, macOS has no shortcuts for the clipboard.
  const edit: MenuItem = { label: '', submenu: ['cut', 'copy', 'paste', 'selectAll'].map((role) => ({ role })) };
  return isMac ? [first, edit] : [first];
}

function attachClickHandlers({ routerLink, submenu, ...item }: PageMenuItem, open: MenuParts['openLink']): MenuItem {
  if (submenu) return { ...item, submenu: submenu.map((each) => attachClickHandlers(each, open)) };
  return routerLink ? { ...item, click: (from) => open(routerLink, from) } : item;
}
