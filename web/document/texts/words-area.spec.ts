/*
 * Checks where words end up on a page and how far a text may grow. The first table sends a new
 * text through applyRules and compares its distances from the page edges, bleed included. The
 * second calls roomForText directly and compares the lower end of the area it returns.
 */
import { expect, it } from 'vitest';
import { applyRules } from '../after-change';
import { withPage } from '../changes';
import { roleBox } from '../layout/add-role-text';
import type { Text } from '../project';
import { testContext, testHolder, testProduct, testProject, testText } from '../testing';
import { newCaption, newRoleText } from './text-roles';
import { roomForText } from './words-area';

/** The distances of a new text from the left, upper, right and lower edge of its page. */
function edges(preview: string, bleed: number, role: 'heading' | 'footer' | 'caption', side: 'left' | 'right') {
  const product = testProduct(preview, { bleed });
  const before = testProject(product, [], [], [], []);
  const page = before.pages[2]!;
  // The photo covers the whole page, bleed and fold included, so its own edges are no guide to
  // where its caption may stand.
  const whole = testHolder({ ...page, left: 0, top: 0, currentImageName: 'PHOTO_1' });
  const text =
    role === 'caption'
      ? newCaption(whole, 'Text', product)
      : newRoleText(role, roleBox({ project: before, product, page, side }, role), 'Text', product);
  // The former project lacks the text, so the rules see it as new. A heading that had merely been
  // moved would keep its box.
  const project = withPage(before, page.id, () => ({ ...page, objects: [whole, text] }));
  const { objects } = applyRules(project, before, testContext(preview, { product })).pages[2]!;
  const { left, top, width, height } = objects.find((object): object is Text => object.elementType === 'text')!;
  // Rounding removes floating-point remainders, which toEqual would not forgive.
  return [left, top, page.width - left - width, page.height - top - height].map((edge) => Number(edge.toFixed(2)));
}

it.each([
  ['the heading of a left page, beside the fold', 'PHOTOBOOK', 0.3, 'heading', 'left', [1.3, 0.6, 22.3, 18.6]],
  ['the footer of a right page, beside the rings', 'RINGBOOK', 0.3, 'footer', 'right', [22.3, 19.3, 1.3, 0.6]],
  ['a heading under the coil of a calendar', 'WALLCALENDAR', 0.3, 'heading', 'left', [1.3, 1.3, 1.3, 18.6]],
  ['a heading on the front of a canvas', 'CANVAS', 3, 'heading', 'left', [4, 3.3, 4, 21]],
  ['the caption of a photo that is folded around a canvas', 'CANVAS', 3, 'caption', 'left', [4, 22.2, 4, 3.3]],
  ['the caption of a photo across the fold, on one page', 'PHOTOBOOK', 0.3, 'caption', 'left', [1.3, 19.5, 22.3, 0.6]],
] as const)('keeps words clear of cut, fold and holes: %s', (_, preview, bleed, role, side, expected) => {
  expect(edges(preview, bleed, role, side)).toEqual(expected);
});

// The second text sets the limit only if it is printed and overlaps the first one sideways.
// Otherwise the area keeps its usual lower end.
it.each([
  ['a printed text', testText('2027'), 8],
  ['a sample that nobody has written', testText('', { pt: 'Datum' }), 21.3],
  ['words beside it', testText('2027', { left: 15 }), 21.3],
])('a text grows down to the next object below: %s', (_, below, end) => {
  const product = testProduct('CANVAS', { bleed: 0.3 });
  const text = testText('Sommer', { height: 1 });
  const project = testProject(product, [text, { ...below, top: 8, height: 0.5, fontSize: 20 }]);
  const { top, height } = roomForText(text, project.pages[0]!, project, product);
  // Precision 0 accepts a difference below 0.5, since the limit comes from the place of the words
  // and not from the top of their box.
  expect(top + height).toBeCloseTo(end, 0);
});
