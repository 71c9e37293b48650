import { expect, it } from 'vitest';
import { photoOn, withPage } from '#web/document/changes';
import { LayoutIndex } from '#web/document/layout/layout-index';
import type { Background, PageObject, Project } from '#web/document/project';
import { testHolder, testPhoto, testProduct, testProject, testText } from '#web/document/testing';
import { testSession } from '../testing';
import { layOutFewPages } from './design-few-pages';
import { DesignMemory } from './design-memory';

const own = { currentImageName: 'PHOTO_own', owner: 'user' } as const;

it.each<[string, number, PageObject, string]>([
  ['beside the photo on the front, not under a greeting', 1, testText('Dear grandpa'), 'PHOTO_a PHOTO_b|||'],
  ['nowhere, if the customer has chosen the front', 0, testHolder(own), 'PHOTO_own|||'],
  ['nowhere, if a photo fills the front', 0, { ...own, elementType: 'background' } as Background, 'PHOTO_own|||'],
])('puts a later photo on a card: %s', async (_, index, object, expected) => {
  const product = testProduct('CARD-SINGLE', { pageRange: [4] });
  let project = testProject(product, [testHolder()], [], [], []);
  const photos = [testPhoto('PHOTO_a')];
  const memory = new DesignMemory();
  const session = testSession({
    editor: {
      project: () => project,
      change: (_step: string, change: (before: Project) => Project) => void (project = change(project)),
    },
    photos: { of: () => photos, uses: () => new Map() },
    product: () => product,
    layouts: () => new LayoutIndex([]),
    wish: () => ({ order: [] }),
    get: () => memory,
  });
  await layOutFewPages(session);
  project = withPage(project, project.pages[index]!.id, (page) => ({ ...page, objects: [object] }));
  photos.push(testPhoto('PHOTO_b'));
  await layOutFewPages(session, photos.slice(1));
  expect(project.pages.map(({ objects }) => objects.map(photoOn).join(' ').trim()).join('|')).toBe(expected);
});
