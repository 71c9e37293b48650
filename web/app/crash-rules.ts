import { pageRoute } from '#web/core/edition/globals';

/** Messages of errors that do no harm, or that don't say where they occurred. */
const noise =
  /Cannot read properties of (undefined|null)|backdrop|elementType|Uncaught undefined|ResizeObserver|Script error/;
const strangers = /(bootstrap|polyfills|runtime|zone)[^/]*\.js/;

/** Only errors in designing and paying count. Minified names say too little, so the route counts as well. */
const important = /Payment|Config|Amount|Editor/;
const editors = /^\/(pro|lite|editor|create)\b/;

export const isReported = ({ message, stack = '' }: Error, route: string): boolean =>
  !noise.test(message) &&
  !strangers.test(stack) &&
  (important.test(message) || editors.test(route) || route.startsWith(pageRoute('CART_PREVIEW')));
