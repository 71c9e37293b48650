/*
 * Builds the route of an order's thank-you page, number last.
 */
import { pageRoute } from '#web/core/edition/globals';

export const thankYouRoute = (orderNumber: string): string[] => [pageRoute('THANKYOU_PREVIEW'), orderNumber];
