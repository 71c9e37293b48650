import { expect, it } from 'vitest';
import { editorAddress, editorsFor } from './editor-choice';

const all = { 'VIREO-PRO': true, 'VIREO-LITE': true, 'VIREO-INSTANT': true };
const every = ['insta_editor', 'simple_editor', 'pro_editor'];

it.each([
  ['new project: what the shop offers', { ...all, 'VIREO-LITE': false }, '', ['insta_editor', 'pro_editor']],
  ['only a real yes counts', { 'VIREO-PRO': 'true', 'VIREO-LITE': true }, '', ['simple_editor']],
  ['stored by the pro editor', all, 'VIREO-PRO_DesktopWin 1.0', ['pro_editor']],
  ['stored by the instant editor', all, 'VIREO-INSTANT_WebDesktop', every],
  ['stored by the older web editor', all, 'ONL v 1.0.0', ['pro_editor']],
  ['short name of the pro editor', all, 'VIREO-P v 1.0.0', ['pro_editor']],
  ['short name of the simple editor', all, 'VIREO-L v 1.0.0', ['simple_editor', 'pro_editor']],
  ['phone', all, 'VIREO-iOS v 1.0.0', ['simple_editor', 'pro_editor']],
  ['unknown program', all, 'OTHER 2', []],
])('%s', (_, availableEditors, appVersion, expected) =>
  expect(editorsFor({ availableEditors, Preview: 'PHOTOBOOK' }, appVersion, 1440)).toEqual(expected),
);

it('stored prints open in the instant editor', () =>
  expect(editorsFor({ availableEditors: { 'VIREO-INSTANT': true }, Preview: 'PRINT' }, 'VIREO-LITE_x', 1440)).toEqual([
    'insta_editor',
  ]));

it.each([
  ['a book in a narrow window', 'PHOTOBOOK', '', 1022, true],
  ['a wide window has room for the others', 'PHOTOBOOK', '', 1023, false],
  ['wall pictures have no pages to go through', 'INPAGE', '', 1000, false],
  ['its own project', 'WALLCALENDAR', 'VIREO-EASY-EDITOR_DesktopWin', 1000, true],
  ["the pro editor's project", 'WALLCALENDAR', 'VIREO-PRO_DesktopWin', 1000, false],
])('easy editor: %s', (_, Preview, appVersion, width, isOffered) => {
  const offered = editorsFor({ availableEditors: all, Preview }, appVersion, width);
  expect(offered.includes('easy_editor')).toBe(isOffered);
  expect(offered).toContain('pro_editor');
});

it.each([
  ['a new book: the easy editor alone', '', ['easy_editor']],
  ["the instant editor's project: no pro editor", 'VIREO-INSTANT_WebMobile', ['insta_editor', 'simple_editor']],
  ["the pro editor's project: no other can open it", 'VIREO-PRO_DesktopWin', ['pro_editor']],
])('on a phone, %s', (_, appVersion, expected) =>
  expect(editorsFor({ availableEditors: all, Preview: 'PHOTOBOOK' }, appVersion, 390)).toEqual(expected),
);

const book = { productCode: 'PB', albumCode: 'a-1', themeId: '101', designId: '', preview: 'PHOTOBOOK' };
const prints = { productCode: 'PR', albumCode: 'a-1', preview: 'PRINT' };

it.each([
  ['pro_editor', book, ['/pro', 'PB', 'a-1'], { sessionId: 'code', themeId: '101' }],
  ['easy_editor', book, ['/create', 'easy', 'PB', 'a-1'], { sessionId: 'code', themeId: '101' }],
  ['insta_editor', prints, ['/lite', 'a-1'], { sessionId: 'code', previewType: 'PRINT', productId: 'PR' }],
  ['simple_editor', book, ['/editor'], { preview: 'PHOTOBOOK', productCode: 'PB', albumCode: 'a-1', themeId: '101' }],
] as const)('%s opens a project at its own address', (editor, project, route, query) =>
  expect(editorAddress(editor, project, 'code')).toEqual({ route, query }),
);
