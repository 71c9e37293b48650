/** The answers of customers whose account may still be in an older shop. `key` is the beginning of the text keys. */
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

/** Opens the pages of the older shop for moving the account, in a separate window. */
export function openOldShop(address: string): void {
  if (window.desktopBridge) window.desktopBridge.openMigrationWindow(address);
  else if (window.phoneShell)
    void import('#web/core/phone/app-web-view-service').then(({ openWebView }) =>
      openWebView({ url: address, isTransfer: true }),
    );
  else window.open(address, '_blank', 'noopener');
}

/** The older shop adds this mark to the address when it sends customers back, so that they aren't asked again. */
const movedMark = /([?&])isMigratedFromOld=[^&#]*(&?)/;

export const hasMovedMark = (address: string): boolean => movedMark.test(address);

export const withoutMovedMark = (address: string): string =>
  address.replace(movedMark, (_mark, before: string, after: string) => (after ? before : ''));
