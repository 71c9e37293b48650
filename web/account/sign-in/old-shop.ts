/** What customers are asked whose account may still lie in an older shop; `key` begins the texts of the answer. */
export const oldShopChoices = {
  moving: [
    { key: 'web.prelogin_newuser', moves: false },
    { key: 'web.prelogin_alreadytransfered', moves: false },
    { key: 'web.prelogin_gototransfer', moves: true },
  ],
  'old-shop': [
    { key: 'web.register_existinguser', moves: true },
    { key: 'web.register_newuser', moves: false },
  ],
} as const;

/** Opens the older shop's pages, where the account is moved, in a window of their own. */
export function openOldShop(address: string): void {
  if (window.desktopBridge) window.desktopBridge.openMigrationWindow(address);
  else if (window.phoneShell)
    void import('#web/core/phone/app-web-view-service').then(({ openWebView }) =>
      openWebView({ url: address, isTransfer: true }),
    );
  else window.open(address, '_blank', 'noopener');
}

/** The older shop sends customers back with this mark: they have been there and needn't be asked. */
const movedMark = /([?&])isMigratedFromOld=[^&#]*(&?)/;

export const hasMovedMark = (address: string): boolean => movedMark.test(address);

export const withoutMovedMark = (address: string): string =>
  address.replace(movedMark, (_mark, before: string, after: string) => (after ? before : ''));
