import type { OutsideServices } from '#editions/outside-services';

/** Settings of an edition that uses every external service. The local shop simulates all of them. */
export const localServices = (shop: string): OutsideServices => ({
  hosts: shop,
  captions: { name: 'Local Captions', address: `${shop}/outside/captions`, key: 'local' },
  crashReports: { address: `${shop}/outside/crash`, key: '0123456789abcdef'.repeat(2) },
  tagManager: `${shop}/outside/tag-manager.js?id=local`,
  consentManager: `${shop}/outside/consent-manager.js`,
  affiliate: `${shop}/outside/affiliate.js`,
  rating: `${shop}/outside/rating.js`,
  badge: `${shop}/outside/badge.js`,
  chat: { DE: `${shop}/outside/chat.js`, EN: `${shop}/outside/chat.js` },
  phoneApps: { ios: '1000000001', android: `${shop}/site/` },
  help: { DE: `${shop}/outside/help.js`, EN: `${shop}/outside/help.js` },
  offers: { script: `${shop}/outside/offers.js`, sources: { DE: [1, 1], EN: [1, 2] } },
});
