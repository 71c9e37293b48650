import type { PageMenuItem } from './bridge-contract';
import type { MenuItem } from './desktop';

export interface MenuParts {
  productName: string;
  isMac: boolean;
  /** The page's texts, as far as it sent any. */
  texts: Readonly<Record<string, string>>;
  items: readonly PageMenuItem[];
  showAbout: () => void;
  checkForUpdate: () => void;
  quit: () => void;
  openLink: (link: string) => void;
}

/** The application's menu: the program's own first, then what the page adds. Undefined when the page adds nothing. */
export function applicationMenu(parts: MenuParts): readonly MenuItem[] | undefined {
  const items = Array.isArray(parts.items) ? parts.items.filter((item) => item.label || item.role || item.type) : [];
  if (items.length === 0) return undefined;
  return [...ownMenus(parts), ...items.map((item) => attachClickHandlers(item, parts.openLink))];
}

/** The program's own menus, with English words until the page has sent others. */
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
    ],
  };
  // Without an edit menu, macOS has no shortcuts for the clipboard.
  const edit: MenuItem = { label: '', submenu: ['cut', 'copy', 'paste', 'selectAll'].map((role) => ({ role })) };
  return isMac ? [first, edit] : [first];
}

function attachClickHandlers({ routerLink, submenu, ...item }: PageMenuItem, open: (link: string) => void): MenuItem {
  if (submenu) return { ...item, submenu: submenu.map((each) => attachClickHandlers(each, open)) };
  return routerLink ? { ...item, click: () => open(routerLink) } : item;
}
