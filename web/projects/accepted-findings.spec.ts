/*
 * Takes one page through a series of checks and acceptances and looks at whether its flaw counts
 * as new. The accepted keys pass from one call to the next through a map that replaces the
 * browser's session storage, so the order of the expectations matters.
 */
import { afterAll, beforeAll, expect, it, vi } from 'vitest';
import { checkOrder } from '#web/document/order-check';
import type { PageObject } from '#web/document/project';
import { testContext, testHolder, testProject } from '#web/document/testing';
import { acceptFindings, withoutAccepted } from './accepted-findings';

const kept = new Map<string, string>();
beforeAll(() =>
  vi.stubGlobal('sessionStorage', {
    getItem: (key: string) => kept.get(key) ?? null,
    setItem: (key: string, value: string) => kept.set(key, value),
  }),
);
afterAll(() => vi.unstubAllGlobals());

it('asks only about flaws that the customer has not accepted on the same page', () => {
  const context = testContext('CANVAS');
  const { id } = testProject(context.product, []).pages[0]!;
  const coarse = (image: string) => [testHolder({ currentImageName: image, imageWidth: 60, imageHeight: 40 })];
  /** Whether the customer is asked about a picture, which is accepted then. */
  const isAsked = (objects: readonly PageObject[]) => {
    const made = testProject(context.product, objects);
    // The page id is part of a finding's key. With another id, the second page with PHOTO_1 would
    // be asked about again.
    const album = { project: { ...made, pages: made.pages.map((page) => ({ ...page, id })) }, context };
    const findings = checkOrder([album]);
    const news = withoutAccepted(album, findings);
    acceptFindings(album, findings);
    return news.length > 0;
  };
  expect(isAsked(coarse('PHOTO_1'))).toBe(true);
  expect(isAsked(coarse('PHOTO_1'))).toBe(false);
  expect(isAsked(coarse('PHOTO_2'))).toBe(true);
  // Nothing is found at this size, so an empty list replaces the accepted key of PHOTO_2. That is
  // why the same coarse picture is new again below.
  expect(isAsked([testHolder({ currentImageName: 'PHOTO_2', imageWidth: 6, imageHeight: 4 })])).toBe(false);
  expect(isAsked(coarse('PHOTO_2'))).toBe(true);
});
