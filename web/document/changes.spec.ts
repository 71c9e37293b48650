import { expect, it } from 'vitest';
import { differences, photoUses, withObjects, withPage } from './changes';
import type { Page, PageObject, Project } from './project';

const object = (elementId: string, more = {}) => ({ elementId, elementType: 'image', ...more }) as PageObject;
const page = (id: string, ...objects: PageObject[]): Page => ({ id, kind: 'page', width: 1, height: 1, objects });
const project: Project = {
  orientation: 'square',
  photos: [],
  pages: [
    page('a', object('1', { currentImageName: 'x' }), object('2')),
    page('b', object('3', { currentImageName: 'x' })),
  ],
};

it('creates new records only for what a change touches', () => {
  expect(withObjects(project, ['1'], (each) => each)).toBe(project);
  const next = withObjects(project, ['2'], () => undefined);
  expect(next.pages[0]!.objects).toEqual([project.pages[0]!.objects[0]]);
  expect(next.pages[1]).toBe(project.pages[1]);
});

it.each([
  ['a moved object', withObjects(project, ['3'], (each) => ({ ...each, left: 2 })), { pageId: 'b', objectIds: ['3'] }],
  [
    'an added object',
    withPage(project, 'a', (a) => ({ ...a, objects: [...a.objects, object('4')] })),
    { pageId: 'a', objectIds: ['4'] },
  ],
  ['a deleted page', { ...project, pages: [project.pages[0]!] }, { pageId: 'a', objectIds: [] }],
  ['another paper', { ...project, paper: 'matt' }, { pageId: undefined, objectIds: [] }],
])('finds the differences: %s', (_, next, expected) => expect(differences(project, next)).toEqual(expected));

it('prefers the open page when several pages differ', () => {
  const next = withObjects(project, ['1', '3'], (each) => ({ ...each, left: 2 }));
  expect([undefined, 'b'].map((open) => differences(project, next, open).pageId)).toEqual(['a', 'b']);
});

it('counts every use of a photo, but no other background pictures', () => {
  const ground = (currentImageName: string) =>
    object('', { elementType: 'background', owner: 'user', currentImageName });
  const pages = [...project.pages, page('c', ground('PHOTO_1.jpg'), ground('1.jpg'))];
  expect([...photoUses({ pages })]).toEqual([
    ['x', 2],
    ['PHOTO_1.jpg', 1],
  ]);
});
