/*
 * Checks where textInLayout gets the style of a new text on a retro print: first from the layout's
 * own text element, then from the look that the customer has set in TextWork.
 */
import { expect, it } from 'vitest';
import type { LayoutElement } from '#web/api/records/layout';
import { type Layout, LayoutIndex } from '#web/document/layout/layout-index';
import { testProduct, testProject } from '#web/document/testing';
import { testSession } from '../testing';
import { textInLayout } from './add-text';
import { TextWork } from './text-work';

it('puts a text on a print where its layout has room for it, in the style of the layout', () => {
  const words: LayoutElement = { type: 'text', x: 1, y: 8, w: 6, h: 2, r: 0, zIndex: 1, fs: 14, fc: '336699' };
  const layout = {
    ID: '1',
    textCount: 1,
    page: { w: 21, h: 21, b: 0.3, s: 0 },
    elements: [words],
  } as unknown as Layout;
  const product = testProduct('RETRO');
  const project = testProject(product, []);
  const work = new TextWork();
  // The same TextWork is returned for every request, so the look set below is the one that
  // textInLayout reads.
  const session = testSession({
    layouts: () => new LayoutIndex([layout]),
    context: () => ({ newText: 'Text' }),
    product: () => product,
    get: () => work,
  });
  const begun = () => textInLayout(session, { project, product, page: project.pages[0]!, side: 'left' });
  expect(begun()).toMatchObject({ pt: 'Text', fontSize: 14, fill: '#336699' });
  // The customer's look is spread last and replaces only the fields it has: the fill changes, the
  // size stays 14.
  work.look.set({ fill: '#ff0000' });
  expect(begun()).toMatchObject({ fontSize: 14, fill: '#ff0000' });
});
