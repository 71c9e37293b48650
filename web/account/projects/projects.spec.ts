/*
 * Checks the rules for projects without rendering anything: which state and actions a project
 * gets, what a search finds and in which order, and how times are shown. The tables vary a single
 * base record, so a row names just the fields that matter to it. The records pass through
 * `prepareProject` before they are searched, as the search works on prepared projects.
 */
import { expect, it } from 'vitest';
import type { ProjectListEntry } from '#web/api/records/projects';
import { allProjects, findProjects, searchFor } from './find-projects';
import { prepareProject, type ProjectView, shownTime } from './project-records';

/**
 * An owned, unshared project that is neither ordered nor in the cart, with every right for guests
 * set to `No`. Changing a value here changes the meaning of the rows below that don't override it.
 */
const book: ProjectListEntry = {
  ID: '1',
  albumCode: 'a',
  projectName: 'Norway',
  albumName: '',
  productCode: 'PB',
  productOnlineText: 'Book',
  preview: 'PHOTOBOOK',
  appVersion: 'VIREO-PRO_WEB',
  themeInfo: { themeName: '', themeCode: '' },
  isOwner: 'Yes',
  isShared: 'No',
  allowEdit: 'No',
  allowDuplicate: 'No',
  allowOrder: 'No',
  ordered: 'No',
  orderedDate: '',
  cartId: 0,
  existInCart: 0,
  projectCreationDate: '2026-03-05 09:07:00',
  lastUpdateDate: '2026-03-06 09:00:00',
  deletionDate: '',
  productStatus: 'Yes',
  pageCount: 24,
  photoCount: 3,
  totalPrints: 1,
  coverCode: '',
  conversionProduct: '',
  conversionGroup: '',
  productionChanged: '',
  uploadInProgress: 'No',
  email: [],
  displayEmail: '',
  textMessages: '',
};

// The columns are the name of the case, the changed fields, the view, and the expected state and
// actions. A `cartId` alone gives `held`, together with `existInCart` it gives `inCart`, and
// `ordered` wins over both. In the shared view, owners get `unshare` where guests get `leave`. An
// order takes `edit` away from a guest who may edit, but not from the owner.
it.each<[string, Partial<ProjectListEntry>, ProjectView, string, string]>([
  ['own', {}, 'own', 'open', 'edit preview rename copy share addToCart delete'],
  ['in the cart', { cartId: 4, existInCart: 1 }, 'own', 'inCart', 'edit preview rename copy share'],
  ['used by the cart', { cartId: 4 }, 'own', 'held', 'edit preview rename copy share'],
  ['ordered', { ordered: 'Yes', cartId: 4, existInCart: 1 }, 'own', 'ordered', 'edit preview rename copy share'],
  ['discontinued', { productStatus: 'discontinued' }, 'own', 'unavailable', 'edit preview rename copy share delete'],
  ['photos still uploading', { uploadInProgress: 'Yes' }, 'own', 'open', 'edit preview rename copy share delete'],
  ['a card can’t be shared', { preview: 'CARD-SINGLE' }, 'own', 'open', 'edit rename copy addToCart delete'],
  ['shared with others', { isShared: 'Yes' }, 'shared', 'open', 'edit preview rename copy share addToCart unshare'],
  ['shared for viewing', { isOwner: 'No' }, 'shared', 'open', 'preview share leave'],
  ['shared for ordering', { isOwner: 'No', allowOrder: 'Yes' }, 'shared', 'open', 'preview share addToCart leave'],
  ['shared for copying', { isOwner: 'No', allowDuplicate: 'Yes' }, 'shared', 'open', 'preview copy share leave'],
  ['shared for editing', { isOwner: 'No', allowEdit: 'Yes' }, 'shared', 'open', 'edit preview share leave'],
  [
    'shared for editing, then ordered',
    { isOwner: 'No', allowEdit: 'Yes', ordered: 'Yes' },
    'shared',
    'ordered',
    'preview share leave',
  ],
])('offers the actions for a project: %s', (_, fields, view, state, actions) => {
  // The actions are joined in their own order, so a changed order fails the test too.
  const project = prepareProject({ ...book, ...fields }, view);
  expect([project.state, [...project.actions].join(' ')]).toEqual([state, actions]);
});

// A `theme` of null means projects without a theme: Norway and Zoo are both a `Book`, but Zoo has
// the theme `Nordlys`, so Norway is left. Sorting by name compares capitals before small letters,
// which puts `apples` after `Zoo`.
it.each([
  ['order and filter', 'latest change first', { ...allProjects }, 'Zoo,Norway,apples'],
  ['order and filter', 'oldest first', { ...allProjects, order: 'creationDate' as const }, 'apples,Norway,Zoo'],
  [
    'order and filter',
    'newest first',
    { ...allProjects, order: 'creationDate' as const, isTurned: true },
    'Zoo,Norway,apples',
  ],
  [
    'order and filter',
    'names with capitals first',
    { ...allProjects, order: 'projectName' as const },
    'Norway,Zoo,apples',
  ],
  ['order and filter', 'a product without a theme', { ...allProjects, product: 'Book', theme: null }, 'Norway'],
  ['order and filter', 'a theme', { ...allProjects, theme: 'Nordlys' }, 'Zoo'],
  ['words', 'in the order of the shop', searchFor(''), 'Norway,apples,Zoo'],
  ['words', 'a name', searchFor(' NOR '), 'Norway'],
  ['words', 'a day in the displayed format', searchFor('05.03.2026'), 'Norway'],
  ['words', 'a state', searchFor('open'), 'Norway,apples,Zoo'],
])('finds by %s: %s', (_, __, search, expected) => {
  // The empty object stands for Norway, unchanged. The last updates are 6 March for Norway, 1
  // January for apples and 2 April for Zoo, so the latest change first gives Zoo, Norway, apples.
  // This input order is also the one expected from a search by words.
  const projects = [
    {},
    {
      projectName: 'apples',
      productOnlineText: 'Card',
      projectCreationDate: '2026-01-01',
      lastUpdateDate: '2026-01-01',
    },
    {
      projectName: 'Zoo',
      projectCreationDate: '2026-04-01',
      lastUpdateDate: '2026-04-02',
      themeInfo: { themeName: 'Nordlys', themeCode: '101' },
    },
  ].map((fields) => prepareProject({ ...book, ...fields }, 'own'));
  // Translation returns the keys themselves, so the expectations don't depend on a language.
  const found = findProjects(projects, search, (key) => key);
  expect(found.map(({ entry }) => entry.projectName).join()).toBe(expected);
});

// A date without a time is shown without one, even when minutes are wanted. The zero date counts
// as no date, just like an empty text.
it.each([
  ['2026-03-05 09:07:00', '05.03.2026 09:07', '05.03.2026'],
  ['2026-03-05', '05.03.2026', '05.03.2026'],
  ['0000-00-00 00:00:00', '', ''],
  ['', '', ''],
])('shows the time %s', (text, minute, day) =>
  expect([shownTime(text), shownTime(text, 'day')]).toEqual([minute, day]),
);
