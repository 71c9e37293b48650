/*
 * Checks that adding a caption keeps a photo's position and tilt when the footer area is free.
 */
import { expect, it } from 'vitest';
import { LayoutIndex } from '#web/document/layout/layout-index';
import { testHolder, testProduct, testProject } from '#web/document/testing';
import { withCaption } from './put-caption';

it('leaves photos where the customer put them if there is room for a caption below them', () => {
  const product = testProduct('PHOTOBOOK');
  const tilted = testHolder({ currentImageName: 'PHOTO', left: 3, top: 3, width: 12, height: 9, angle: 5 });
  const project = testProject(product, [], [], [tilted], []);
  const place = { project, product, page: project.pages[2]!, side: 'left' } as const;
  const automatic = { layouts: new LayoutIndex([]), random: () => 0 };
  const { objects } = withCaption(place, { title: 'Bergen', body: 'Am Hafen.' }, 'Text', automatic);
  // The array must match in length too: exactly the untouched photo, followed by the new caption
  // with title and body joined by a line break.
  expect(objects).toMatchObject([tilted, { text: 'Bergen\nAm Hafen.' }]);
});
