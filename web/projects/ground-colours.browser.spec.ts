/*
 * Checks in a browser that a background picture yields its colour, while one that can't be used
 * leaves its page alone.
 */
import { expect, it } from 'vitest';
import { EnvironmentConfig } from '#web/core/edition/environment';
import { newProject } from '#web/document/new-project';
import { testBackground, testContext, testPhoto } from '#web/document/testing';
import { Pictures } from '#web/photos/pictures/pictures';
import { withBackgroundColours } from './ground-colours';

it('finds the colour of uploaded backgrounds in older projects, and skips missing ones', async () => {
  // A single fill covers the whole picture, so its average has to be exactly that colour.
  const dark = `<svg xmlns="http://www.w3.org/2000/svg" width="9" height="9"><rect width="9" height="9" fill="#102030"/></svg>`;
  const night = testPhoto('NIGHT', { localUrl: `data:image/svg+xml,${encodeURIComponent(dark)}` });
  // This photo has a record as well, so the lookup finds it, but no colour may come of it.
  const gone = testPhoto('GONE', { localUrl: 'data:image/png;base64,AAAA' });
  const context = {
    ...testContext('PHOTOBOOK'),
    photo: (image: string) => [night, gone].find(({ Image }) => Image === image),
  };
  const { pages, ...project } = newProject(context);
  const own = (page: (typeof pages)[number], currentImageName: string) =>
    testBackground(page, { owner: 'user', currentImageName });
  const old = pages.slice(0, 2).map((page, index) => ({ ...page, objects: [own(page, ['NIGHT', 'GONE'][index]!)] }));
  const known = await withBackgroundColours({ ...project, pages: old }, context, new Pictures(EnvironmentConfig));
  expect(known.pages.map(({ objects: [ground] }) => ground)).toMatchObject([{ pictureColour: '#102030' }, {}]);
  // `toBe` compares identity: a page that gains no colour must remain the same object, not become
  // an equal copy.
  expect(known.pages[1]).toBe(old[1]);
});
