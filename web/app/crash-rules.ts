import { pageRoute } from '#web/core/edition/globals';

/** What browsers say without harm done, or without telling where. */
const noise =
  /Cannot read properties of (undefined|null)|backdrop|elementType|Uncaught undefined|ResizeObserver|Script error/;
const strangers = /(bootstrap|polyfills|runtime|zone)[^/]*\.js/;

/** What matters most: designing and paying. Names in the code are too short to tell, so the route does as well. */
const important = /Payment|Config|Amount|Editor/;
const editors = /^\/(pro|lite|editor|create)\b/;

export const isReported = ({ message, stack = '' }: Error, route: string): boolean =>
  !noise.test(message) &&
  !strangers.test(stack) &&
  (important.test(message) || editors.test(route) || route.startsWith(pageRoute('CART_PREVIEW')));
